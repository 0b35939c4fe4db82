/*
 * Holds the state of one point on the map and derives answers from it, such as whether it is
 * contested or what a mine still holds. Changes to the plain values go through SetField, while
 * contest entries live in a child list that is searched by guild. Update replaces both parts from
 * a newer copy, which makes it the bulk counterpart of the single setters.
 */
#include "Engine/Core/world/POI.h"

#include <algorithm>

#include "Base/Errors.h"
#include "Base/Text.h"
#include "Engine/Core/values/KUtil.h"

namespace Korrin::Engine::Core {
namespace {

constexpr std::int32_t Bits(POI::POIEffect effect) { return static_cast<std::int32_t>(effect); }

// Two empty optionals compare equal, so asking for no guild finds the entry that was stored
// without one.
auto IsOf(std::optional<std::int64_t> guildId) {
    return [guildId](const POI::ContestStatus& contest) { return contest.GuildId() == guildId; };
}

std::string IdToText(std::optional<std::int64_t> id) { return id ? NumberToText(*id) : std::string(); }

}  // namespace

POI::POI(Values values) : m_values(std::move(values)) {
    // Reads m_values because `values` has already been moved from. A guild without a player
    // passes.
    if (m_values.PlayerId && !m_values.GuildId) throw ArgumentError("POI can not be owned by player without guild");
}

void POI::SetPlayerAndGuild(std::optional<std::int64_t> playerId, std::optional<std::int64_t> guildId) {
    SetPlayerId(playerId);
    SetGuildId(guildId);
}

void POI::SetCombat(std::optional<Guid> combatId) {
    // The old id must be saved before the next line overwrites it. Each call shifts the pair, so
    // clearing twice in a row empties PrevCombatId as well.
    SetField(m_values.PrevCombatId, m_values.CombatId);
    SetField(m_values.CombatId, combatId);
}

// Comparing with the whole mask demands all its bits. For None this is 0 == 0, so it holds for any
// point.
bool POI::HasEffect(POIEffect effect) const { return (Bits(Effects()) & Bits(effect)) == Bits(effect); }
void POI::EnableEffect(POIEffect effect) {
    SetField(m_values.Effects, static_cast<POIEffect>(Bits(Effects()) | Bits(effect)));
}
void POI::DisableEffect(POIEffect effect) {
    SetField(m_values.Effects, static_cast<POIEffect>(Bits(Effects()) & ~Bits(effect)));
}

const POI::ContestStatus* POI::TryGetContestProgress(std::optional<std::int64_t> forGuild) const {
    return m_contestProgress.Find(IsOf(forGuild));
}

void POI::UpdateContestProgress(std::optional<std::int64_t> forGuild, std::optional<TimePoint> startedAt,
                                Duration remaining) {
    // Changing a found entry in place keeps the list at one entry for each guild.
    ContestStatus* const contest = m_contestProgress.Find(IsOf(forGuild));
    if (!contest) {
        m_contestProgress.Emplace(forGuild, startedAt, remaining);
        return;
    }
    contest->SetStartedAt(startedAt);
    contest->SetRemaining(remaining);
}

// Tests whether an id is present, not its value, so a contester with id 0 would count.
bool POI::IsContested() const { return ContesterId() || !m_contestProgress.Empty(); }
bool POI::IsContestActive() const {
    return m_contestProgress.Find([](const ContestStatus& contest) { return contest.StartedAt().has_value(); });
}

bool POI::IsValidArmyTarget() const {
    return Type() == POIType::PlayerBase || Type() == POIType::MiningSpot || Type() == POIType::Outpost;
}
bool POI::IsBaseOf(std::int64_t playerId) const { return Type() == POIType::PlayerBase && PlayerId() == playerId; }
bool POI::IsInteractable() const {
    return Type() != POIType::Empty && Type() != POIType::Reserved && Type() != POIType::Destroyed &&
           Type() != POIType::Invalid;
}

std::uint32_t POI::MineResourcesLeft(TimePoint now) const {
    if (Type() != POIType::MiningSpot) return 0;
    std::int64_t left = Reserves();
    if (PlayerId() && ReservesTime() < now) {
        // Multiplies before dividing, to lose less than one unit: 3 seconds at 1900 an hour give
        // 5700 / 3600 = 1, where a rate per second would round to 0. The check above keeps the
        // elapsed time positive.
        const std::uint64_t mined = (now - ReservesTime()).Value * MinedPerHour() / 3600;
        left -= static_cast<std::int64_t>(mined);
    }
    // `left` is signed and wide so that it can drop below 0 before it is clamped; cast directly,
    // -1 would become a huge amount.
    return static_cast<std::uint32_t>(std::max<std::int64_t>(0, left));
}

void POI::Update(const POI& newer) {
    if (this == &newer) return;
    KUtil::DebugCheck(newer.HexPos() == HexPos(), "POI HexPos mismatch.");
    Values values = newer.m_values;
    // The hex is what the point is found by, so it keeps its own whatever the copy holds.
    values.HexPos = HexPos();
    SetField(m_values, std::move(values));
    m_contestProgress.CopyFrom(newer.m_contestProgress);
}

std::string POI::ToString() const {
    return FormatText("Korrin.Engine.Core.POI:[{0}:{1}:{2}:{3}:{4}]", Type(), HexPos(), ConfigID(),
                      IdToText(PlayerId()), IdToText(GuildId()));
}

std::shared_ptr<POI::ContestStatus> POI::ContestStatus::DeepClone() const {
    // Builds a new entity from the three fields; a field added to the class must be passed on here
    // too.
    return std::make_shared<ContestStatus>(m_guildId, m_startedAt, m_remaining);
}

}  // namespace Korrin::Engine::Core
