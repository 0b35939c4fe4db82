// A component of which there is one at a time: in the open scenes, or for the whole run.
//
//     class MainUI : public SingletonPersistentBehaviour<MainUI> { ... };
//     if (MainUI* ui = MainUI::Instance()) ui->Init();
//
// The first one to wake is the instance; the whole object of any later one is destroyed. A derived class with an OnWake
// or OnDestroy of its own calls the one here first.
#pragma once
#include <string_view>

#include "Utils/scenes/SceneSearch.h"

namespace Brellow::Utils {

// Destroys the newcomer's object, and reports the mistake of putting two on one object.
void DestroyDuplicate(const Component& newcomer, const Component& registered, std::string_view base);

template <class T>
class SingletonPersistentBehaviour;

template <class T>
class SingletonBehaviour : public Component {
public:
    // When none has woken yet, the first one in the loaded scenes becomes the instance, even if it is inactive.
    static T* Instance() {
        if (!sm_instance) sm_instance = FindInScenes<T>();
        return sm_instance.Get();
    }
    // For a type whose newest component counts: it registers itself after waking.
    static void SetInstance(T* instance) { sm_instance = instance; }
    static bool Created() { return static_cast<bool>(sm_instance); }  // without a search

    void OnWake() override { TryRegister(); }
    void OnDestroy() override {
        if (sm_instance.Id() == Id()) sm_instance = nullptr;
    }

protected:
    // False when there is another one: this component's object is then destroyed.
    bool TryRegister() { return TryRegister(sm_instance.Get(), "SingletonBehaviour"); }
    bool TryRegister(const T* registered, std::string_view base) {
        if (registered && registered != this) {
            DestroyDuplicate(*this, *registered, base);
            return false;
        }
        sm_instance = static_cast<T*>(this);
        return true;
    }

private:
    // Nobody but T derives from it.
    friend T;
    friend SingletonPersistentBehaviour<T>;
    SingletonBehaviour() = default;

    static inline Ref<T> sm_instance;
};

// Survives scene loads, with all below its object.
template <class T>
class SingletonPersistentBehaviour : public SingletonBehaviour<T> {
public:
    static void SetInstance(T*) = delete;

    void OnWake() override { TryRegister(); }

protected:
    bool TryRegister() {
        if (!SingletonBehaviour<T>::TryRegister(this->Instance(), "SingletonPersistentBehaviour")) return false;
        this->Owner().SurviveSceneLoads();
        return true;
    }

private:
    friend T;
    SingletonPersistentBehaviour() = default;
};

}  // namespace Brellow::Utils
