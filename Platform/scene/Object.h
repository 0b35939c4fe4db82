// An object of a scene: a name, a place, components and children. A UI object has a UiRect among its components, which
// decides its place on the plane of its canvas.
//
//     Object* row = Object::Create(rowTemplate, &list);   // awake when the call returns
//     row->Find<Label>()->SetText("Stone");
//     row->Destroy();
//
// A plain Object* or component pointer from here is good until the end of the frame. Keep a Ref for longer.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Platform/scene/ComponentType.h"
#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

class Scene;
class Template;
class UiRect;

enum class Keep { World, Local };  // which placement stays when the parent changes
enum class Among { Active, All };  // whether objects that are inactive in the hierarchy count

class Object final : public Living {
public:
    // At the origin, unrotated, as the last child of the parent, or at the top of the active scene.
    static Object* Create(std::string name, Object* parent = nullptr);
    // With the placement of the template's root, relative to the parent. None without a template.
    static Object* Create(const std::shared_ptr<const Template>& from, Object* parent = nullptr);
    // As the component on its root. None, and nothing is created, without a template, or when it has no such component,
    // which is told. `prepare` gets it before anything of it wakes.
    template <class T>
    static T* Create(const std::shared_ptr<const Template>& from, Object* parent = nullptr,
                     const std::function<void(T&)>& prepare = {});

    // Gone for every Ref at once, with all below it, and out of its parent's children; taken apart at the end of the
    // frame.
    void Destroy();
    void DestroyChildren();

    const std::string& Name() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    std::string Path() const;                         // "/Top/Middle/Name"
    const std::string& Tag() const { return m_tag; }  // a word of the template's author; empty for most

    bool IsActive() const { return m_active; }  // its own flag
    void SetActive(bool active);
    bool IsActiveInHierarchy() const { return m_activeInHierarchy; }

    // ---- hierarchy ----
    Object* Parent() const { return m_parent; }
    void SetParent(Object* parent, Keep keep = Keep::World);  // becomes the last child; none = top of the active scene
    const std::vector<std::unique_ptr<Object>>& Children() const { return m_children; }  // in order; a live list
    Object* Child(std::string_view name) const;  // the first of that name, or none
    int SiblingIndex() const;                    // -1 once it is gone
    void SetSiblingIndex(int index);
    void MoveToLast();
    bool IsBelow(const Object& other) const;  // true for the object itself
    Scene* OwnScene() const;                  // none for what survives scene loads
    void SurviveSceneLoads();                 // with its children; it goes to the top

    // ---- components ----
    // T is a component or an interface of one. Searches go in hierarchy order: an object, then its children's trees.
    template <class T>
    T* Add();
    template <class T>
    T* Find() const;
    template <class T>
    T& Get() const;  // the one that has to be there: raises InvalidOperation when it isn't
    template <class T>
    T* FindBelow(Among among = Among::Active) const;  // on the object itself or below
    template <class T>
    T* FindAbove() const;  // on the object itself or the nearest above
    template <class T>
    std::vector<T*> FindAll() const;
    template <class T>
    std::vector<T*> FindAllBelow(Among among = Among::Active) const;
    const std::vector<std::unique_ptr<Component>>& Components() const { return m_components; }
    Component* Add(const ComponentType& type);
    UiRect* Rect() const { return m_rect; }  // none for an object of the 3D world

    // ---- place ----
    Vector3 Position() const { return LocalToWorld().Position(); }
    void SetPosition(const Vector3& world);
    const Vector3& LocalPosition() const;
    void SetLocalPosition(const Vector3& position);  // relative to the parent's origin: in the UI, its pivot
    Rotation WorldRotation() const;
    void SetWorldRotation(const Rotation& world);
    const Rotation& LocalRotation() const { return m_localRotation; }
    void SetLocalRotation(const Rotation& rotation);
    const Vector3& LocalScale() const { return m_localScale; }
    void SetLocalScale(const Vector3& scale);
    Vector3 WorldScale() const;
    Vector3 Forward() const { return WorldRotation() * Vector3(0, 0, 1); }
    Vector3 Right() const { return WorldRotation() * Vector3(1, 0, 0); }
    Vector3 Up() const { return WorldRotation() * Vector3(0, 1, 0); }
    const Matrix4& LocalToWorld() const;
    Vector3 ToWorld(const Vector3& local) const { return LocalToWorld().TransformPoint(local); }
    Vector3 ToLocal(const Vector3& world) const;

    ~Object() override;

private:
    friend class Lifecycle;
    friend class SceneList;
    friend class TemplateLoading;
    friend class UiRect;
    explicit Object(std::string name);
    Component* Attach(std::unique_ptr<Component> component, const ComponentType& type);
    static std::unique_ptr<Object> Build(const std::shared_ptr<const Template>& from);
    static void ReportMissingComponent(const Template& from);
    [[noreturn]] void RaiseIncomplete() const;
    static Object* Enter(std::unique_ptr<Object> made, Object* parent);  // and wakes it

    void EndLives();                   // of the object and all below
    std::unique_ptr<Object> Detach();  // from its parent or scene
    void AttachTo(Object* parent, std::unique_ptr<Object> self);
    std::vector<std::unique_ptr<Object>>& Siblings() const;
    void PlaceChanged();  // this and all below have to work out their place again when asked
    void WorkOutPlace() const;

    std::string m_name;
    std::string m_tag;
    Object* m_parent = nullptr;
    Scene* m_scene = nullptr;  // of a top object
    std::vector<std::unique_ptr<Object>> m_children;
    std::vector<std::unique_ptr<Component>> m_components;
    UiRect* m_rect = nullptr;
    bool m_active = true;
    bool m_activeInHierarchy = false;

    mutable bool m_placeKnown = false;  // when true, so it is for every object above
    mutable Vector3 m_localPosition;
    Rotation m_localRotation;
    Vector3 m_localScale{1, 1, 1};
    mutable Matrix4 m_localToWorld;
};

template <class T>
T* Object::Add() {
    return static_cast<T*>(Attach(std::make_unique<T>(), ComponentType::Of<T>()));
}

template <class T>
T* Object::Find() const {
    for (const auto& component : m_components)
        if (auto* found = component->Type().Cast<T>(*component); found && component->IsAlive()) return found;
    return nullptr;
}

template <class T>
T& Object::Get() const {
    if (T* const found = Find<T>()) return *found;
    RaiseIncomplete();
}

template <class T>
T* Object::FindBelow(Among among) const {
    if (among == Among::Active && !m_activeInHierarchy) return nullptr;
    if (auto* found = Find<T>()) return found;
    for (const auto& child : m_children)
        if (auto* found = child->template FindBelow<T>(among)) return found;
    return nullptr;
}

template <class T>
T* Object::FindAbove() const {
    for (const Object* object = this; object; object = object->m_parent)
        if (auto* found = object->Find<T>()) return found;
    return nullptr;
}

template <class T>
std::vector<T*> Object::FindAll() const {
    std::vector<T*> all;
    for (const auto& component : m_components)
        if (auto* found = component->Type().Cast<T>(*component); found && component->IsAlive()) all.push_back(found);
    return all;
}

template <class T>
std::vector<T*> Object::FindAllBelow(Among among) const {
    std::vector<T*> all;
    if (among == Among::Active && !m_activeInHierarchy) return all;
    all = FindAll<T>();
    for (const auto& child : m_children) {
        const auto below = child->template FindAllBelow<T>(among);
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}

template <class T>
T* Object::Create(const std::shared_ptr<const Template>& from, Object* parent, const std::function<void(T&)>& prepare) {
    std::unique_ptr<Object> built = Build(from);
    T* const component = built ? built->Find<T>() : nullptr;
    if (component && prepare) prepare(*component);
    if (component)
        Enter(std::move(built), parent);
    else if (built)
        ReportMissingComponent(*from);
    return component;
}

// A reference in a template: "#path" of an object there, on which the first component of that type is taken.
template <class T>
void ReadField(const FieldValue& value, Ref<T>& field) {
    const Object& object = value.ReferredObject();
    field = object.Find<T>();
    if (!field) RaiseMissingComponent(object);
}

}  // namespace Korrin::Platform
