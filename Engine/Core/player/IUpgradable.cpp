/*
 * Holds the level id, record and times of an upgradable entity, and converts the times to and from
 * UpgradeState. The getters at the end visit whichever kind of record is held and dereference it,
 * so they need a resolved one.
 */
#include "Engine/Core/player/IUpgradable.h"

#include "Base/Errors.h"
#include "Engine/Core/config/ConfigRecords.h"

namespace Korrin::Engine::Core {

IUpgradable::IUpgradable(std::string configId, UpgradableRecord record, const UpgradeTimes& times)
    : m_configId(std::move(configId)), m_record(std::move(record)), m_times(times) {}

std::optional<UpgradeState> IUpgradable::GetUpgradeState() const {
    if (!IsUpgradeInProgress()) return std::nullopt;
    return UpgradeState{.OriginalDuration = Duration(static_cast<std::uint64_t>(UpgradeTime())),
                        .EffortRemaining = Duration(static_cast<std::uint64_t>(UpgradeEffort())),
                        .StartedAt = TimePoint::FromVal(UpgradeStart()),
                        .EndedAt = TimePoint::FromVal(UpgradeFinishedAt())};
}

void IUpgradable::SetUpgradeState(const std::optional<UpgradeState>& state) {
    if (!state) {
        // Zeroing UpgradeFinishedAt is what ends the upgrade for IsUpgradeInProgress.
        SetTimes({});
        return;
    }
    // A state whose EndedAt is 0 reads back as no upgrade, whatever its other times are.
    SetTimes({.UpgradeTime = static_cast<std::int64_t>(state->OriginalDuration.Value),
              .UpgradeEffort = static_cast<std::int64_t>(state->EffortRemaining.Value),
              .UpgradeStart = static_cast<std::int64_t>(state->StartedAt.Value),
              .UpgradeFinishedAt = static_cast<std::int64_t>(state->EndedAt.Value)});
}

void IUpgradable::SetConfig(std::string configId, UpgradableRecord record) {
    // Compares only the kind, so a null record of the same kind passes and leaves the entity
    // unresolved. It comes first so that a refusal changes nothing.
    if (record.index() != m_record.index()) throw ArgumentError("The record is of another kind", "record");
    m_record = std::move(record);
    SetField(m_configId, std::move(configId));
}

std::int32_t IUpgradable::Level() const {
    return std::visit([](const auto& record) { return record->Level(); }, m_record);
}
std::pair<std::int32_t, std::int32_t> IUpgradable::ConfigIndexRange() const {
    return std::visit([](const auto& record) { return record->IndexRange(); }, m_record);
}
const std::string& IUpgradable::Prereqs() const {
    // The return type is spelled out because a deduced one would be a copy, and the reference
    // returned here would dangle.
    return std::visit([](const auto& record) -> const std::string& { return record->Prereqs; }, m_record);
}
ImmutableItemCollection IUpgradable::DefaultUpgradeCost() const {
    return std::visit([](const auto& record) { return ImmutableItemCollection(record->UpgradeCost); }, m_record);
}
std::int64_t IUpgradable::DefaultUpgradeTime() const {
    return std::visit([](const auto& record) { return record->UpgradeTime; }, m_record);
}

void IUpgradable::UpdateUpgradable(const IUpgradable& newer) {
    // Goes before the times: a record of another kind throws here while the old times are still
    // intact.
    SetConfig(newer.m_configId, newer.m_record);
    SetTimes(newer.m_times);
}

}  // namespace Korrin::Engine::Core
