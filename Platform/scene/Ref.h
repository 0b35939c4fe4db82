// How whoever keeps an object or a component of a scene for longer than one call holds it:
//
//     Ref<Label> m_title;
//     if (m_title) m_title->SetText("Home");
//
// The reference is false from the moment in which the object is destroyed; the object itself goes at the end of the
// frame. So a plain pointer is good within a call, and a Ref everywhere else: in fields, lists, maps, statics,
// routines.
#pragma once
#include <cstddef>
#include <cstdint>
#include <functional>
#include <type_traits>

namespace Korrin::Platform {

// Names one object or component for ever: never used again, not even after a reload. 0 is none.
using LifeId = std::uint64_t;

// What has an identity and a life: the base of Object and Component. Main thread only.
class Living {
public:
    Living(const Living&) = delete;
    Living& operator=(const Living&) = delete;
    virtual ~Living() { EndLife(); }

    LifeId Id() const { return m_id; }
    bool IsAlive() const { return IsAlive(m_id); }
    static bool IsAlive(LifeId id);

protected:
    Living();
    void EndLife();  // all references turn false

private:
    LifeId m_id;
};

// T is Object, a component or an interface that a component implements; it may be incomplete where the Ref is declared.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(U* object) : m_object(object), m_id(object ? IdOf(*object) : 0) {}
    template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other) : Ref(other.Get()) {}

    T* Get() const { return Living::IsAlive(m_id) ? m_object : nullptr; }
    explicit operator bool() const { return Living::IsAlive(m_id); }
    T* operator->() const { return &Alive(); }  // raises InvalidOperation when there is none
    T& operator*() const { return Alive(); }

    // Also of an object that is gone: this is what tables are keyed by.
    LifeId Id() const { return m_id; }

    // Whether both name the same object, dead or alive. Compare with nullptr to ask whether it lives.
    friend bool operator==(const Ref& a, const Ref& b) { return a.m_id == b.m_id; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

private:
    template <class U>
    static LifeId IdOf(const U& object) {
        if constexpr (std::is_base_of_v<Living, U>)
            return object.Id();
        else  // an interface: the component behind it has the identity
            return dynamic_cast<const Living&>(object).Id();
    }
    T& Alive() const;

    T* m_object = nullptr;
    LifeId m_id = 0;
};

[[noreturn]] void RaiseDestroyed();

template <class T>
T& Ref<T>::Alive() const {
    if (!Living::IsAlive(m_id)) RaiseDestroyed();
    return *m_object;
}

}  // namespace Korrin::Platform

template <class T>
struct std::hash<Korrin::Platform::Ref<T>> {
    std::size_t operator()(const Korrin::Platform::Ref<T>& ref) const { return std::hash<std::uint64_t>()(ref.Id()); }
};
