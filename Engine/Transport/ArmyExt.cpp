/*
 * Converts armies between the engine's objects and the messages that describe them. On the way in,
 * army_type picks the class: a destroyed army gets only its id and its player, while one at home
 * or under way also gets its forces, looked up through the config. On the way out, the writers for
 * owner, guild and others differ only in the View they hand to ToTransport, which writes the ids
 * and forces and then lets a Write overload add what that view may show. In both directions, 0
 * stands for an optional time that isn't set.
 */
#include "Engine/Transport/ArmyExt.h"

#include "Engine/Core/army/DestroyedArmy.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Transport/ArmyUnitsExt.h"
#include "Engine/Transport/HeroExt.h"
#include "Engine/Transport/HexPosExt.h"
#include "Engine/Transport/ItemCollectionExt.h"

namespace Korrin::Transport::ArmyExt {

using Core::Duration;
using Core::TimePoint;

namespace {

// Guild isn't simply a part of Full: for an OutArmy it has the initial start and recall, and for a
// DestroyedArmy the forces, which Full leaves out.
enum class View { Full, Guild, Partial };

// A time that is not set travels as 0.
template <class Time>
std::uint64_t SecondsOf(std::optional<Time> time) {
    // A time that is set to 0 can't be told from an unset one: it is written as 0, and TimeFrom
    // reads that as nullopt.
    return time ? time->Value : 0;
}
template <class Time>
std::optional<Time> TimeFrom(std::uint64_t seconds) {
    return seconds != 0 ? std::optional(Time(seconds)) : std::nullopt;
}

void ReadForces(Core::ArmyBase& army, const Objects::Army& contract, const Core::Config& config) {
    // Both calls fill lists that the army already owns, so the army has to be built before its
    // forces are read.
    ArmyUnitsExt::FillFrom(army.Units(), contract.army_units, config);
    HeroExt::HeroesFromTransport(army.Heroes(), contract.heroes, config);
}

std::shared_ptr<Core::PlayerArmy> PlayerArmyFromTransport(const Objects::Army& contract, const Core::Config& config) {
    // The type is cast without a check, so the caller has to test it first, as FromTransport does
    // with IsPlayerArmyType.
    auto army = std::make_shared<Core::PlayerArmy>(IdFrom(contract.army_id), contract.player_id,
                                                   static_cast<Core::PlayerArmyType>(contract.army_type));
    army->SetStructureId(OptionalIdFrom(contract.structure_id));
    army->SetEffortTime(TimeFrom<Duration>(contract.effort_time));
    army->SetEffort(TimeFrom<Duration>(contract.effort));
    army->SetEffortStarted(TimeFrom<TimePoint>(contract.effort_start));
    army->SetEffortEnded(TimeFrom<TimePoint>(contract.effort_end));
    ReadForces(*army, contract, config);
    return army;
}

void Write(Objects::Army& contract, const Core::PlayerArmy& army, View view) {
    contract.army_type = static_cast<std::int32_t>(army.Type());
    // The returns cut the message off by view: others get the type alone, the guild also the
    // structure, the owner the four effort times as well. A new field reaches each view that
    // hasn't returned above it.
    if (view == View::Partial) return;
    contract.structure_id = TextOf(army.StructureId());
    if (view == View::Guild) return;
    contract.effort_time = SecondsOf(army.EffortTime());
    contract.effort = SecondsOf(army.Effort());
    contract.effort_start = SecondsOf(army.EffortStarted());
    contract.effort_end = SecondsOf(army.EffortEnded());
}

void Write(Objects::Army& contract, const Core::OutArmy& army, View view) {
    contract.army_type = static_cast<std::int32_t>(army.Type());
    contract.origin_hex_pos = HexPosExt::ToTransport(army.OriginHexPos());
    contract.target_hex_pos = HexPosExt::ToTransport(army.TargetHexPos());
    contract.origin_time = army.TravelStarted().Value;
    contract.travel_time = army.TravelDuration().Value;
    contract.initial_travel_duration = army.InitialTravelDuration().Value;
    contract.recall_time = SecondsOf(army.Recalled());
    contract.has_arrived_at_poi = army.HasArrivedAtPoi();
    contract.combat_id = TextOf(army.CombatId());
    // All that is written above this line is seen by players outside the guild too.
    if (view == View::Partial) return;
    contract.projected_recall_time = SecondsOf(army.ProjectedRecall());
    contract.speedup_amount = army.SpeedupAmount();
    // Full and Guild part here. An army read from a Full message lacks the initial start and
    // recall; only the Guild form brings them back.
    if (view == View::Full) {
        contract.cargo = ItemCollectionExt::ToTransport(army.Cargo());
    } else {
        contract.initial_travel_started = army.InitialTravelStarted().Value;
        contract.initial_recalled = SecondsOf(army.InitialRecalled());
    }
}

Objects::Army ToTransport(const Core::ArmyBase& army, View view) {
    const auto* const destroyed = dynamic_cast<const Core::DestroyedArmy*>(&army);
    Objects::Army contract = destroyed ? ArmyToTransportAsDestroyed(army)
                                       : Objects::Army{.army_id = ToText(army.Id()), .player_id = army.PlayerId()};
    // A destroyed army shows its forces to the guild only, any other army in each view.
    if (!destroyed || view == View::Guild) {
        ArmyUnitsExt::FillFrom(contract.army_units, army.Units());
        HeroExt::FillFrom(contract.heroes, army.Heroes());
    }
    // A destroyed army matches neither cast, so it keeps the type that ArmyToTransportAsDestroyed
    // gave it.
    if (const auto* atHome = dynamic_cast<const Core::PlayerArmy*>(&army)) Write(contract, *atHome, view);
    if (const auto* out = dynamic_cast<const Core::OutArmy*>(&army)) Write(contract, *out, view);
    return contract;
}

}  // namespace

std::shared_ptr<Core::ArmyBase> FromTransport(const Objects::Army& contract, const Core::Config& config) {
    // Returns before any forces are read, so units and heroes that the guild form of a destroyed
    // army holds are dropped here.
    if (Core::ArmyExt::IsDestroyedArmyType(contract.army_type))
        return std::make_shared<Core::DestroyedArmy>(IdFrom(contract.army_id), contract.player_id);
    if (Core::ArmyExt::IsPlayerArmyType(contract.army_type)) return PlayerArmyFromTransport(contract, config);
    if (Core::ArmyExt::IsOutArmyType(contract.army_type)) return OutArmyFromTransport(contract, config);
    throw ArgumentError("todo", "army_type");
}

std::shared_ptr<Core::OutArmy> OutArmyFromTransport(const Objects::Army& contract, const Core::Config& config) {
    // The type is cast unchecked, so callers test it with IsOutArmyType first. Both positions are
    // required, while an absent has_arrived_at_poi counts as false. Arrived isn't among the values
    // and keeps its default.
    auto army = std::make_shared<Core::OutArmy>(
        IdFrom(contract.army_id), contract.player_id,
        Core::OutArmy::Values{.Type = static_cast<Core::OutArmyType>(contract.army_type),
                              .OriginHexPos = HexPosExt::FromTransport(Need(contract.origin_hex_pos, "origin_hex_pos")),
                              .TargetHexPos = HexPosExt::FromTransport(Need(contract.target_hex_pos, "target_hex_pos")),
                              .TravelStarted = TimePoint(contract.origin_time),
                              .InitialTravelStarted = TimePoint(contract.initial_travel_started),
                              .TravelDuration = Duration(contract.travel_time),
                              .InitialTravelDuration = Duration(contract.initial_travel_duration),
                              .Recalled = TimeFrom<TimePoint>(contract.recall_time),
                              .InitialRecalled = TimeFrom<TimePoint>(contract.initial_recalled),
                              .ProjectedRecall = TimeFrom<TimePoint>(contract.projected_recall_time),
                              .SpeedupAmount = contract.speedup_amount,
                              .HasArrivedAtPoi = contract.has_arrived_at_poi.value_or(false),
                              .CombatId = OptionalIdFrom(contract.combat_id)});
    // Guild and partial messages have no cargo; the army then starts with an empty one.
    if (contract.cargo) ItemCollectionExt::FillFrom(army->Cargo(), *contract.cargo);
    ReadForces(*army, contract, config);
    return army;
}

Objects::Army ArmyToTransportFull(const Core::ArmyBase& army) { return ToTransport(army, View::Full); }
Objects::Army ArmyToTransportGuild(const Core::ArmyBase& army) { return ToTransport(army, View::Guild); }
Objects::Army ArmyToTransportPartial(const Core::ArmyBase& army) { return ToTransport(army, View::Partial); }

Objects::Army ArmyToTransportAsDestroyed(const Core::ArmyBase& army) {
    // Ignores the class of the army, so one that is still a PlayerArmy or an OutArmy can be
    // reported as destroyed, without its forces.
    return {.army_id = ToText(army.Id()), .player_id = army.PlayerId(), .army_type = Core::ArmyExt::DestroyedArmyType};
}

}  // namespace Korrin::Transport::ArmyExt
