#include "Platform/scene/Object.h"

#include <algorithm>
#include <limits>

#include "Base/Errors.h"
#include "Platform/scene/Lifecycle.h"
#include "Platform/scene/SceneList.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/UiRect.h"
#include "Platform/scene/templates/Template.h"
#include "Platform/scene/templates/TemplateFaults.h"

namespace Korrin::Platform {

// ---- creation and end ----

Object::Object(std::string name) : m_name(std::move(name)) {}

Object::~Object() {
    EndLife();
    // Children first and from the last on: a component may still look at its object while it goes.
    while (!m_children.empty()) m_children.pop_back();
    while (!m_components.empty()) m_components.pop_back();
}

Object* Object::Create(std::string name, Object* parent) {
    return Enter(std::unique_ptr<Object>(new Object(std::move(name))), parent);
}

Object* Object::Create(const std::shared_ptr<const Template>& from, Object* parent) {
    return Enter(Build(from), parent);
}

std::unique_ptr<Object> Object::Build(const std::shared_ptr<const Template>& from) {
    return from ? from->Build() : nullptr;
}

void Object::ReportMissingComponent(const Template& from) {
    ReportTemplateFault(from.Path(), "", "with", "lacks the component for which it was asked");
}

void Object::RaiseIncomplete() const {
    throw InvalidOperation("The object lacks the component for which it was asked: " + Path());
}

Object* Object::Enter(std::unique_ptr<Object> made, Object* parent) {
    Object* const object = made.get();
    if (!object) return nullptr;
    object->AttachTo(parent, std::move(made));
    Lifecycle::Current().ActivityChanged(*object);
    return object;
}

void Object::Destroy() { Lifecycle::Current().Destroy(*this); }

void Object::DestroyChildren() {
    while (!m_children.empty()) m_children.back()->Destroy();
}

void Object::EndLives() {
    EndLife();
    for (const auto& component : m_components) component->EndLife();
    for (const auto& child : m_children) child->EndLives();
}

std::string Object::Path() const { return (m_parent ? m_parent->Path() : std::string()) + "/" + m_name; }

void Object::SetActive(bool active) {
    if (m_active == active) return;
    m_active = active;
    if (IsAlive()) Lifecycle::Current().ActivityChanged(*this);
}

// ---- hierarchy ----

std::vector<std::unique_ptr<Object>>& Object::Siblings() const {
    return m_parent ? m_parent->m_children : m_scene->m_roots;
}

std::unique_ptr<Object> Object::Detach() {
    auto& siblings = Siblings();
    const auto place = siblings.begin() + SiblingIndex();
    std::unique_ptr<Object> self = std::move(*place);
    siblings.erase(place);
    m_parent = nullptr;
    m_scene = nullptr;
    PlaceChanged();
    Stage::Current().PictureChanged();
    return self;
}

void Object::AttachTo(Object* parent, std::unique_ptr<Object> self) {
    m_parent = parent;
    m_scene = parent ? nullptr : &Stage::Current().Scenes().Active();
    Siblings().push_back(std::move(self));
    Stage::Current().PictureChanged();
}

void Object::SetParent(Object* parent, Keep keep) {
    if (parent == m_parent || !IsAlive()) return;
    if (parent && parent->IsBelow(*this)) throw ArgumentError("An object cannot be placed below itself.", "parent");
    const Vector3 position = Position(), scale = WorldScale();
    const Rotation rotation = WorldRotation();
    AttachTo(parent, Detach());
    if (keep == Keep::World) {
        const Vector3 above = parent ? parent->WorldScale() : Vector3(1, 1, 1);
        const auto part = [](float whole, float of) { return of == 0 ? 0 : whole / of; };
        SetLocalScale({part(scale.x, above.x), part(scale.y, above.y), part(scale.z, above.z)});
        SetWorldRotation(rotation);
        SetPosition(position);
    }
    Lifecycle::Current().ActivityChanged(*this);
}

Object* Object::Child(std::string_view name) const {
    const auto found = std::ranges::find(m_children, name, [](const auto& child) { return child->Name(); });
    return found == m_children.end() ? nullptr : found->get();
}

int Object::SiblingIndex() const {
    if (!m_parent && !m_scene) return -1;
    // From the end: whoever takes many away begins with the newest.
    const auto& siblings = Siblings();
    const auto behind =
        std::find_if(siblings.rbegin(), siblings.rend(), [this](const auto& o) { return o.get() == this; });
    return static_cast<int>(siblings.rend() - behind) - 1;
}

void Object::SetSiblingIndex(int index) {
    if (!IsAlive()) return;
    auto& siblings = Siblings();
    const auto from = siblings.begin() + SiblingIndex();
    const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else if (to < from)
        std::rotate(to, from, from + 1);
    Stage::Current().PictureChanged();
}

void Object::MoveToLast() { SetSiblingIndex(std::numeric_limits<int>::max()); }

bool Object::IsBelow(const Object& other) const {
    for (const Object* object = this; object; object = object->m_parent)
        if (object == &other) return true;
    return false;
}

Scene* Object::OwnScene() const {
    const Object* top = this;
    while (top->m_parent) top = top->m_parent;
    return top->m_scene && top->m_scene->IsLasting() ? nullptr : top->m_scene;
}

void Object::SurviveSceneLoads() {
    if (!IsAlive()) return;
    SetParent(nullptr);
    std::unique_ptr<Object> self = Detach();
    m_scene = Stage::Current().Scenes().m_lasting.get();
    Siblings().push_back(std::move(self));
}

// ---- components ----

Component* Object::Add(const ComponentType& type) { return Attach(type.Make(), type); }

Component* Object::Attach(std::unique_ptr<Component> component, const ComponentType& type) {
    Component* const added = component.get();
    added->m_owner = this;
    added->m_type = &type;
    if (auto* rect = dynamic_cast<UiRect*>(added)) m_rect = rect;
    m_components.push_back(std::move(component));
    if (m_activeInHierarchy) Lifecycle::Current().EnabledChanged(*added);
    return added;
}

// ---- place ----

void Object::PlaceChanged() {
    if (!m_placeKnown) return;  // then the same holds for all below
    m_placeKnown = false;
    for (const auto& child : m_children) child->PlaceChanged();
    Stage::Current().PictureChanged();
}

void Object::WorkOutPlace() const {
    if (m_placeKnown) return;
    if (m_parent) m_parent->WorkOutPlace();
    if (m_rect) m_rect->WorkOut();
    const Matrix4 local = Matrix4::Placed(m_localPosition, m_localRotation, m_localScale);
    m_localToWorld = m_parent ? m_parent->m_localToWorld * local : local;
    m_placeKnown = true;
}

const Matrix4& Object::LocalToWorld() const {
    WorkOutPlace();
    return m_localToWorld;
}

const Vector3& Object::LocalPosition() const {
    if (m_rect) WorkOutPlace();
    return m_localPosition;
}

void Object::SetLocalPosition(const Vector3& position) {
    if (LocalPosition() == position) return;
    if (m_rect) m_rect->MoveBy(position.XY() - m_localPosition.XY());
    m_localPosition = position;
    PlaceChanged();
}

void Object::SetPosition(const Vector3& world) { SetLocalPosition(m_parent ? m_parent->ToLocal(world) : world); }

Vector3 Object::ToLocal(const Vector3& world) const {
    if (m_rect) return Vector3(m_rect->ScreenToLocal(world.XY()), world.z - Position().z);  // UI is often flat in z
    return LocalToWorld().Inverse().TransformPoint(world);
}

Rotation Object::WorldRotation() const {
    return m_parent ? m_parent->WorldRotation() * m_localRotation : m_localRotation;
}

void Object::SetWorldRotation(const Rotation& world) {
    SetLocalRotation(m_parent ? m_parent->WorldRotation().Inverse() * world : world);
}

void Object::SetLocalRotation(const Rotation& rotation) {
    if (m_localRotation == rotation) return;
    m_localRotation = rotation;
    PlaceChanged();
}

void Object::SetLocalScale(const Vector3& scale) {
    if (m_localScale == scale) return;
    m_localScale = scale;
    PlaceChanged();
}

Vector3 Object::WorldScale() const { return m_parent ? m_parent->WorldScale() * m_localScale : m_localScale; }

}  // namespace Korrin::Platform
