#include "ObjectModel/EntityList.h"

#include <algorithm>

#include "Base/Errors.h"
#include "Base/Text.h"

namespace Korrin::ObjectModel {
namespace {

void RefuseNone(const std::shared_ptr<Entity>& value, const char* parameter) {
    if (!value) throw ArgumentError("ChildEntityList does not support null elements", parameter);
}

void CheckIndex(std::int32_t index, std::int32_t end) {
    if (index < 0 || index >= end) throw OutOfRange(FormatText("No element {0} in a list of {1}", index, end), "index");
}

}  // namespace

EntityListBase::~EntityListBase() {
    for (const auto& value : m_values) Orphan(*value);
}

const std::shared_ptr<Entity>& EntityListBase::ValueAt(std::int32_t index) const {
    CheckIndex(index, Count());
    return m_values[static_cast<std::size_t>(index)];
}

void EntityListBase::Renumber(std::int32_t from) {
    for (std::int32_t i = from; i < Count(); ++i) SetToken(*m_values[static_cast<std::size_t>(i)], i);
}

void EntityListBase::InsertValue(std::int32_t index, std::shared_ptr<Entity> value) {
    RefuseNone(value, "item");
    VerifyIsDetached(*value);
    CheckIndex(index, Count() + 1);
    Adopt(*value, index);
    m_values.insert(m_values.begin() + index, std::move(value));
    m_dirty.Insert(index, true);
    Renumber(index + 1);
    NotifyModification();
}

void EntityListBase::ReplaceValue(std::int32_t index, std::shared_ptr<Entity> value) {
    RefuseNone(value, "value");
    if (value == ValueAt(index)) {
        value->Modify();
        return;
    }
    VerifyIsDetached(*value);
    auto& place = m_values[static_cast<std::size_t>(index)];
    Dismiss(std::exchange(place, value));
    Adopt(*value, index);
    m_dirty.Set(index);
    NotifyModification();
}

void EntityListBase::RemoveAt(std::int32_t index) {
    CheckIndex(index, Count());
    RemoveValues({index});
}

void EntityListBase::RemoveValues(std::vector<std::int32_t> positions) {
    if (positions.empty()) return;
    std::vector<std::shared_ptr<Entity>> removed;  // goes last: an entity's end may look at this list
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
    for (const auto& value : m_values) Release(*value);
    return std::exchange(m_values, {});
}

void EntityListBase::TakeValues(EntityListBase& other) {
    if (this == &other) return;
    Clear();
    auto taken = std::exchange(other.m_values, {});
    other.m_dirty.Clear();
    if (!taken.empty()) other.NotifyModification();
    for (auto& value : taken) {
        Release(*value);
        InsertValue(Count(), std::move(value));
    }
}

void EntityListBase::ElementChanged(std::int32_t token) {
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
    m_dirty.ForEachSet([&](std::int32_t index) { m_values[static_cast<std::size_t>(index)]->Persist(database); });
    m_dirty.SetZero();
}

void EntityListBase::SetClean() {
    ForgetQueued();
    m_dirty.ForEachSet([&](std::int32_t index) { m_values[static_cast<std::size_t>(index)]->SetClean(); });
    m_dirty.SetZero();
}

}  // namespace Korrin::ObjectModel
