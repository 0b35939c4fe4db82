/*
 * Moves components through waking, enabling, starting, stepping and taking apart. Enabling gives a
 * component a fresh turn number and queues it in m_new; StartNew() starts it and enters it into
 * the step lists, which Step() runs by order and then by turn. Destroy() ends lives at once but
 * parks the memory until FinishDestroying(). Since callbacks may change the hierarchy at any
 * point, the methods set their flags before calling out and check them again afterwards.
 */
#include "Platform/scene/Lifecycle.h"

#include <algorithm>

#include "Base/Errors.h"
#include "Platform/scene/Routines.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/UiRect.h"

namespace Korrin::Platform {

// ---- the order of steps ----

StepList::Place StepList::PlaceOf(const Component& component) {
    // The key uses the present turn, so a component has to leave the lists before it gets a new
    // one.
    return {component.Type().Order(), component.m_turn, const_cast<Component*>(&component)};
}

// Waits in m_added, since inserting into m_components during Run() would shift the places under
// its index.
void StepList::Add(Component& component) { m_added.push_back(PlaceOf(component)); }

void StepList::Remove(const Component& component) {
    const auto place = std::lower_bound(m_components.begin(), m_components.end(), PlaceOf(component));
    if (place != m_components.end() && place->component == &component) {
        // Left as a gap rather than erased: Run() may be in the middle of this list. The order and
        // turn that remain keep it sorted for the next binary search.
        place->component = nullptr;
        m_hasGaps = true;
        return;
    }
    const auto isIt = [&](const Place& added) { return added.component == &component; };
    const auto added = std::find_if(m_added.rbegin(), m_added.rend(), isIt);
    // A reverse iterator's base() lies one element behind it, so next() comes first to hit the
    // element itself.
    if (added != m_added.rend()) m_added.erase(std::next(added).base());
}

void StepList::TakeAdded() {
    if (m_hasGaps) std::erase_if(m_components, [](const Place& place) { return !place.component; });
    m_hasGaps = false;
    if (m_added.empty()) return;
    // Sorting the few new places and merging them avoids sorting the whole list again. A new one
    // with order -5 still lands before older ones with order 0.
    std::sort(m_added.begin(), m_added.end());
    const auto middle = m_components.insert(m_components.end(), m_added.begin(), m_added.end());
    std::inplace_merge(m_components.begin(), middle, m_components.end());
    m_added.clear();
}

// ---- waking and enabling ----

void Lifecycle::Call(Component& component, Callback callback, std::string_view name) noexcept {
    // An exception ends here, so the loops that call components go on with the next one.
    try {
        (component.*callback)();
    } catch (...) {
        LogEscaped(component.Owner().Path() + " " + component.Type().Name() + "::" + std::string(name),
                   std::current_exception());
    }
}

// Sets the flags and collects the components of the whole branch, parents first, before any
// callback runs. A child that is switched off itself is skipped with all below it, as its activity
// doesn't change.
void Lifecycle::SetActivity(Object& object, bool active, std::vector<Component*>& concerned) {
    object.m_activeInHierarchy = active;
    for (const auto& component : object.m_components) concerned.push_back(component.get());
    for (const auto& child : object.m_children)
        if (child->m_active) SetActivity(*child, active, concerned);
}

void Lifecycle::ActivityChanged(Object& object) {
    const bool active = object.m_active && (!object.m_parent || object.m_parent->m_activeInHierarchy);
    if (active == object.m_activeInHierarchy) return;
    std::vector<Component*> concerned;
    SetActivity(object, active, concerned);
    object.PlaceChanged();
    // All wake before the first is enabled, so that OnEnable finds its neighbours ready. Any of them may change the
    // hierarchy meanwhile; each step looks anew whether it is still due.
    if (active) {
        // The plain pointers outlast a Destroy() in a callback, which only parks the object or
        // marks the component.
        for (Component* component : concerned) Wake(*component);
        for (Component* component : concerned) Enable(*component);
    } else {
        for (Component* component : concerned) Disable(*component);
    }
}

void Lifecycle::EnabledChanged(Component& component) {
    if (!component.m_enabled) return Disable(component);
    Wake(component);
    Enable(component);
}

// Doesn't ask for m_enabled: a disabled component wakes too when its object becomes active. The
// flag is set before the call, so that OnWake can't wake it a second time.
void Lifecycle::Wake(Component& component) {
    if (component.m_awake || !component.IsAlive() || !component.Owner().IsActiveInHierarchy()) return;
    component.m_awake = true;
    Call(component, &Component::OnWake, "OnWake");
}

void Lifecycle::Enable(Component& component) {
    if (component.m_running || !component.m_enabled || !component.m_awake || !component.IsAlive()) return;
    if (!component.Owner().IsActiveInHierarchy()) return;
    component.m_running = true;
    component.m_turn = ++m_turns;
    m_new.push_back({component.Type().Order(), component.m_turn, &component});
    // Turns only rise, so appending keeps this list sorted, which the search in Disable() relies
    // on.
    if (const ComponentType* listedAs = component.Type().ListedAs()) m_running[listedAs].push_back(&component);
    Call(component, &Component::OnEnable, "OnEnable");
}

void Lifecycle::Disable(Component& component) {
    // An earlier callback in the same pass may have switched it on again.
    if (component.IsAlive() && component.m_enabled && component.Owner().IsActiveInHierarchy()) return;  // no longer due
    component.StopAllRoutines();
    // Gives one OnDisable for each time it was enabled, however often this is called.
    if (!std::exchange(component.m_running, false)) return;
    // One that was enabled but not yet started is in none of these lists, and Remove() then finds
    // nothing.
    for (int phase = 0; phase < PhaseCount; ++phase)
        if (component.Type().Has(static_cast<Phase>(phase))) m_steps[phase].Remove(component);
    if (const ComponentType* listedAs = component.Type().ListedAs()) {
        auto& running = m_running[listedAs];
        running.erase(
            std::ranges::lower_bound(running, component.m_turn, {}, [](auto* other) { return other->m_turn; }));
    }
    Call(component, &Component::OnDisable, "OnDisable");
}

// The reference leads to the live list, which Enable() and Disable() change.
const std::vector<Component*>& Lifecycle::RunningOf(const ComponentType& type) const {
    static const std::vector<Component*> none;
    const auto found = m_running.find(&type);
    return found == m_running.end() ? none : found->second;
}

// ---- steps ----

void Lifecycle::StartNew() {
    while (!m_new.empty()) {  // those that start may bring more
        std::vector<New> next = std::exchange(m_new, {});
        // Stable, so that equal orders keep the sequence of their turns.
        std::ranges::stable_sort(next, {}, &New::order);
        for (const auto& [order, turn, component] : next)
            if (component && component->m_running && component->m_turn == turn) Start(*component);
    }
}

void Lifecycle::Start(Component& component) {
    const std::uint64_t turn = component.m_turn;
    if (!std::exchange(component.m_started, true)) Call(component, &Component::OnStart, "OnStart");
    // If it was enabled again as well, its new entry in m_new will add it to the steps; going on
    // here would list it twice.
    if (!component.m_running || component.m_turn != turn) return;  // its start disabled it
    for (int phase = 0; phase < PhaseCount; ++phase)
        if (component.Type().Has(static_cast<Phase>(phase))) m_steps[phase].Add(component);
}

void Lifecycle::Step(Phase phase) {
    // Indexed by Phase, so the rows have to follow the order of that enumeration.
    static constexpr std::pair<Callback, std::string_view> Steps[PhaseCount] = {
        {&Component::OnFixedStep, "OnFixedStep"},
        {&Component::OnFrame, "OnFrame"},
        {&Component::OnLateFrame, "OnLateFrame"},
        {&Component::OnOverlay, "OnOverlay"}};
    const auto [callback, name] = Steps[static_cast<int>(phase)];
    m_steps[static_cast<int>(phase)].Run([&](Component& component) { Call(component, callback, name); });
}

// ---- taking apart ----

void Lifecycle::Destroy(Object& object) {
    if (!object.IsAlive()) return;
    object.EndLives();
    // Detached at once, yet owned here, so plain pointers to it hold until FinishDestroying().
    m_goneObjects.push_back(object.Detach());
}

void Lifecycle::Destroy(Component& component) {
    if (!component.IsAlive()) return;
    component.EndLife();
    m_withGoneComponents.emplace_back(&component.Owner());
}

void Lifecycle::FinishDestroying() {
    // What is taken apart may destroy more.
    while (!m_goneObjects.empty() || !m_withGoneComponents.empty()) {
        // Callbacks may append to the member lists, hence the loops run over lists taken out of
        // them. An owner that is gone itself is passed over, as its components are taken apart
        // with it.
        for (const Ref<Object>& object : std::exchange(m_withGoneComponents, {}))
            if (object) RemoveGone(*object);
        for (const auto& object : std::exchange(m_goneObjects, {})) {
            std::vector<Component*> components;
            Retire(*object, components);
            TakeApart(components);
        }
    }
}

// Unlike SetActivity(), this enters inactive children too: what woke there earlier is still owed
// its OnDestroy.
void Lifecycle::Retire(Object& object, std::vector<Component*>& components) {
    object.m_activeInHierarchy = false;
    for (const auto& component : object.m_components) components.push_back(component.get());
    for (const auto& child : object.m_children) Retire(*child, components);
}

void Lifecycle::RemoveGone(Object& object) {
    const auto isAlive = [](const auto& component) { return component->IsAlive(); };
    const auto gone = std::ranges::stable_partition(object.m_components, isAlive);
    // Out of the object before any callback, but owned until this method returns, so OnDisable and
    // OnDestroy run on memory that still exists.
    std::vector<std::unique_ptr<Component>> removed(std::make_move_iterator(gone.begin()),
                                                    std::make_move_iterator(gone.end()));
    object.m_components.erase(gone.begin(), gone.end());
    // Otherwise m_rect could point to a UiRect that is about to be freed.
    if (!object.Find<UiRect>()) object.m_rect = nullptr;
    std::vector<Component*> components;
    for (const auto& component : removed) components.push_back(component.get());
    TakeApart(components);
}

void Lifecycle::TakeApart(const std::vector<Component*>& components) {
    // All are disabled before the first OnDestroy, so that none is still running when a neighbour
    // goes.
    for (Component* component : components) Disable(*component);
    for (Component* component : components)
        if (component->m_awake) Call(*component, &Component::OnDestroy, "OnDestroy");
}

}  // namespace Korrin::Platform
