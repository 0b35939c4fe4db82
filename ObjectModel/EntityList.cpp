/*
 * Keeps three things in step: the elements, the tokens that repeat their positions, and one mark
 * for each position. A change sets a mark and notifies the owner; writing and cleaning then visit
 * the marked positions and zero the marks at the end. Whatever shifts elements must shift the
 * marks too and renumber from the first place that moved.
 */
#include "ObjectModel/EntityList.h"

#include <algorithm>

#include "Base/Errors.h"

namespace Korrin::ObjectModel {
namespace {

void RefuseNone(const std::shared_ptr<Entity>& value, const char* parameter) {
    if (!value) throw ArgumentError("ChildEntityList does not support null elements", parameter);
}

}  // namespace

EntityListBase::~EntityListBase() {
    // Elements that someone still shares would otherwise point to a dead container.
    for (const auto& value : m_values) Orphan(*value);
}

void EntityListBase::Renumber(std::int32_t from) {
    for (std::int32_t i = from; i < Count(); ++i) SetToken(ValueAt(i), i);
}

void EntityListBase::InsertValue(std::int32_t index, std::shared_ptr<Entity> value) {
    RefuseNone(value, "item");
    VerifyIsDetached(*value);
    // The last check before the first change, so a refused insert leaves list and entity as they
    // were.
    PlaceToInsert(m_values.size(), index);
    Adopt(*value, index);
    m_values.insert(m_values.begin() + index, std::move(value));
    m_dirty.Insert(index, true);
    Renumber(index + 1);
    NotifyModification();
}

void EntityListBase::ReplaceValue(std::int32_t index, const std::shared_ptr<Entity>& value) {
    RefuseNone(value, "value");
    auto& held = m_values[PlaceIn(m_values.size(), index)];
    // Dismissing it here would queue for deletion the very entity that stays.
    if (value == held) {
        value->Modify();
        return;
    }
    VerifyIsDetached(*value);
    Dismiss(std::exchange(held, value));
    Adopt(*value, index);
    m_dirty.Set(index);
    NotifyModification();
}

void EntityListBase::RemoveAt(std::int32_t index) {
    PlaceIn(m_values.size(), index);
    RemoveValues({index});
}

void EntityListBase::RemoveValues(std::vector<std::int32_t> positions) {
    if (positions.empty()) return;
    std::vector<std::shared_ptr<Entity>> removed;  // goes last: an entity's end may look at this list
    // From the back, so that the positions still to come remain valid for m_dirty. The slots
    // emptied here are closed in one pass below.
    for (auto position = positions.rbegin(); position != positions.rend(); ++position) {
        removed.push_back(std::move(m_values[static_cast<std::size_t>(*position)]));
        Dismiss(removed.back());
        m_dirty.RemoveAt(*position);
    }
    std::erase(m_values, nullptr);
    Renumber(positions.front());
    NotifyModification();
}

void EntityListBase::Clear() {
    if (m_values.empty()) return;
    const auto removed = std::exchange(m_values, {});
    for (const auto& value : removed) Dismiss(value);
    m_dirty.Clear();
    NotifyModification();
}

std::vector<std::shared_ptr<Entity>> EntityListBase::DetachValues() {
    if (std::ranges::any_of(m_values, [](const auto& value) { return value->State() != EntityState::New; }))
        throw InvalidOperation("Only entities in the New state can be detached");
    m_dirty.Clear();
    for (const auto& value : m_values) Orphan(*value);
    return std::exchange(m_values, {});
}

void EntityListBase::TakeValues(EntityListBase& other) {
    if (this == &other) return;
    Clear();
    if (other.Empty()) return;
    m_values.swap(other.m_values);
    // Taken over for its length; the next line then marks all, since each element has a new owner
    // to record.
    m_dirty = std::exchange(other.m_dirty, BitSet());
    m_dirty.SetPattern64(~std::uint64_t{0});
    for (std::int32_t i = 0; i < Count(); ++i) {
        // Orphaned, not dismissed: a stored element gets an update instead of a delete.
        Orphan(ValueAt(i));
        Adopt(ValueAt(i), i);
    }
    other.NotifyModification();
    NotifyModification();
}

void EntityListBase::ElementChanged(std::int32_t token) {
    // A set mark means that the owner has been told already.
    if (m_dirty.IsSet(token)) return;
    m_dirty.Set(token);
    NotifyModification();
}

void EntityListBase::Renew() {
    ForgetQueued();
    m_dirty.SetPattern64(~std::uint64_t{0});
    for (const auto& value : m_values) RenewEntity(*value);
}

void EntityListBase::Persist(Database& database) {
    DeleteQueued(database);
    m_dirty.ForEachSet([&](std::int32_t index) { ValueAt(index).Persist(database); });
    // Reached when nothing has thrown. After a failure the marks stay, and the next call visits
    // those elements again.
    m_dirty.SetZero();
}

void EntityListBase::SetClean() {
    ForgetQueued();
    m_dirty.ForEachSet([&](std::int32_t index) { ValueAt(index).SetClean(); });
    m_dirty.SetZero();
}

}  // namespace Korrin::ObjectModel
