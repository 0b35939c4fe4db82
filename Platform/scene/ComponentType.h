// What the scene knows of a component type: its name, fields, order, and which steps it has.
#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "Platform/scene/Component.h"

namespace Korrin::Platform {

enum class Phase : std::uint8_t { Fixed, Frame, Late, Overlay };
inline constexpr int PhaseCount = 4;

class ComponentType {
public:
    // The one description of a type, made at the first call.
    template <class T>
    static const ComponentType& Of();

    const std::string& Name() const { return m_name; }  // as registered; else empty
    const FieldTable& Fields() const { return *m_fields; }
    int Order() const { return m_order; }
    bool Has(Phase phase) const { return m_phases[static_cast<int>(phase)]; }
    std::unique_ptr<Component> Make() const { return m_make(); }
    void* SelfOf(Component& component) const { return m_self(component); }  // for the functions of Fields()
    // The type under which Stage::Running lists its components; none when nobody asks for them.
    const ComponentType* ListedAs() const { return m_listedAs ? &m_listedAs() : nullptr; }

    // dynamic_cast for a component of this type, worked out once for each T: searches ask this thousands of times a
    // frame.
    template <class T>
    T* Cast(Component& component) const;

    // Whether components of this type are of type T, or implement it.
    template <class T>
    bool Is() const {
        return dynamic_cast<const T*>(Make().get()) != nullptr;
    }

    void SetName(std::string_view name) const { m_name = name; }  // Registry does

private:
    static constexpr std::ptrdiff_t Unknown = -1, NotThis = -2;  // real distances are multiples of a pointer
    static std::size_t NextCast();

    mutable std::string m_name;
    mutable std::vector<std::ptrdiff_t> m_casts;  // for each T: how far from the component it lies
    const FieldTable* m_fields = nullptr;
    int m_order = 0;
    std::array<bool, PhaseCount> m_phases{};
    std::unique_ptr<Component> (*m_make)() = nullptr;
    void* (*m_self)(Component&) = nullptr;
    const ComponentType& (*m_listedAs)() = nullptr;
};

template <class T>
T* ComponentType::Cast(Component& component) const {
    static const std::size_t index = NextCast();
    if (index >= m_casts.size()) m_casts.resize(index + 1, Unknown);
    std::ptrdiff_t& distance = m_casts[index];
    auto* const start = reinterpret_cast<std::byte*>(&component);
    if (distance == Unknown) {
        T* const found = dynamic_cast<T*>(&component);
        distance = found ? reinterpret_cast<std::byte*>(found) - start : NotThis;
    }
    return distance == NotThis ? nullptr : reinterpret_cast<T*>(start + distance);
}

// A type that leaves a step as Component has it is not called for that step. One that hides its own step from others
// overrides it.
template <class T>
concept LeavesFixedStep = requires {
    requires std::is_same_v<decltype(&T::OnFixedStep), void (Component::*)()>;
};
template <class T>
concept LeavesFrame = requires {
    requires std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>;
};
template <class T>
concept LeavesLateFrame = requires {
    requires std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()>;
};
template <class T>
concept LeavesOverlay = requires {
    requires std::is_same_v<decltype(&T::OnOverlay), void (Component::*)()>;
};

template <class T>
const ComponentType& ComponentType::Of() {
    static const ComponentType type = [] {
        ComponentType made;
        made.m_fields = &FieldTable::Of<T>();
        made.m_order = T::Order;
        made.m_phases = {!LeavesFixedStep<T>, !LeavesFrame<T>, !LeavesLateFrame<T>, !LeavesOverlay<T>};
        if constexpr (!std::is_abstract_v<T>)
            made.m_make = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
        made.m_self = [](Component& component) -> void* { return &static_cast<T&>(component); };
        if constexpr (requires { typename T::Listed; }) made.m_listedAs = &ComponentType::Of<typename T::Listed>;
        return made;
    }();
    return type;
}

}  // namespace Korrin::Platform
