/*
 * Converts combats between the engine's objects and messages: reports, made of the input that a
 * combat is resolved from and the result that came of it, and updates on running combats. A report
 * is converted from the top down, through its two halves to the armies of each side, which leave
 * units, heroes, boosts and cargo to the converters for those. A result is read with the id of the
 * input beside it. Reading a report takes a config to look up ids; updates are ids and plain
 * numbers and do without one.
 */
#include "Engine/Transport/CombatExt.h"

#include "Engine/Core/combat/CombatAdditionalUnits.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatInput.h"
#include "Engine/Core/combat/CombatResult.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Transport/ArmyUnitsExt.h"
#include "Engine/Transport/BoostsExt.h"
#include "Engine/Transport/HeroExt.h"
#include "Engine/Transport/HexPosExt.h"
#include "Engine/Transport/ItemCollectionExt.h"

namespace Korrin::Transport::CombatExt {

using Core::POI;
using Core::TimePoint;

namespace {

using ResultArmies = ObjectModel::ChildEntityDictionary<Guid, Core::CombatResultArmy>;

// ---- what a combat is resolved from ----
// Skills travel as one text: their ids with commas between them.
std::string SkillsToText(const ObjectModel::EntityList<Core::Skill>& skills) {
    // The order of the skills is kept: ids a and b become "a,b", and SkillsFromText splits them
    // again. An id must not contain a comma, or it would come back as two.
    std::vector<std::string> ids;
    for (const Core::Skill& skill : skills) ids.push_back(skill.ConfigId());
    return Join(ids, ",");
}

void SkillsFromText(ObjectModel::EntityList<Core::Skill>& skills, const std::string& text, const Core::Config& config) {
    // An absent field arrives here as an empty text as well. Both mean no skills, not one skill
    // with an empty id.
    if (text.empty()) return;
    for (const std::string& id : Split(text, ',')) skills.Emplace(config.GetSkill(id));
}

std::shared_ptr<Core::CombatArmy> FromTransport(const Objects::CombatArmy& contract, const Core::Config& config) {
    // A join time of 0 is read as none, so a real join at 0 can't be told apart from it. The
    // withdraw time gets no such treatment and is handed on as it is.
    auto army = std::make_shared<Core::CombatArmy>(
        Core::CombatArmy::Values{.PlayerId = contract.player_id,
                                 .ArmyId = IdFrom(contract.army_id),
                                 .TimeAtPOI = contract.time_at_poi,
                                 .Originator = contract.originator,
                                 .JoinTime = contract.join_time != 0 ? std::optional(contract.join_time) : std::nullopt,
                                 .WithdrawTime = contract.withdraw_time});
    // From here on, the lists that the army owns are filled in place.
    ArmyUnitsExt::FillFrom(army->StartingArmyUnits(), contract.starting_army_units, config);
    HeroExt::HeroesFromTransport(army->Heroes(), contract.Heroes, config);
    SkillsFromText(army->Skills(), contract.skills.value_or(""), config);
    BoostsExt::FillFrom(army->Boosts(), contract.boosts, config);
    for (const Objects::CombatAdditionalUnits& units : contract.additional_units) {
        // Each batch is added without units, under its join time, and then filled through the
        // returned reference. A copy in place of `auto&` would take the units and leave the batch
        // in the army empty.
        auto& added = army->AdditionalUnits().Emplace(units.join_time, Core::UnitList());
        ArmyUnitsExt::FillFrom(added.ArmyUnits(), units.army_units, config);
    }
    return army;
}

Objects::CombatArmy ToTransport(const Core::CombatArmy& army) {
    // The counterpart of the reader above: an unset join time is written as 0, which comes back as
    // nullopt.
    Objects::CombatArmy contract{.player_id = army.PlayerId(),
                                 .time_at_poi = army.TimeAtPOI(),
                                 .army_id = ToText(army.ArmyId()),
                                 .originator = army.Originator(),
                                 .join_time = army.JoinTime().value_or(0),
                                 .withdraw_time = army.WithdrawTime(),
                                 .skills = SkillsToText(army.Skills())};
    ArmyUnitsExt::FillFrom(contract.starting_army_units, army.StartingArmyUnits());
    HeroExt::FillFrom(contract.Heroes, army.Heroes());
    for (const Core::Boost& boost : army.Boosts()) contract.boosts.push_back(BoostsExt::ToTransport(boost));
    for (const Core::CombatAdditionalUnits& units : army.AdditionalUnits()) {
        // The reference holds only until the next emplace_back, which may move the elements, so
        // each batch is completed before the next is begun.
        auto& added = contract.additional_units.emplace_back();
        added.join_time = units.TimeAdded();
        ArmyUnitsExt::FillFrom(added.army_units, units.ArmyUnits());
    }
    return contract;
}

std::shared_ptr<Core::CombatInput> FromTransport(const Objects::CombatInput& contract, const Core::Config& config) {
    // Only the combat id is turned into a Guid; the ids of guilds and players are handed on as
    // they come. The position is required, while a missing config version becomes an empty text.
    // The POI type is cast without a check, so a number outside the enum's named values gets
    // through.
    auto input = std::make_shared<Core::CombatInput>(
        IdFrom(contract.combat_id),
        Core::CombatInput::Values{.ConfigVersion = contract.config_version.value_or(""),
                                  .HexPos = HexPosExt::FromTransport(Need(contract.hex_pos, "hex_pos")),
                                  .POIType = static_cast<POI::POIType>(contract.poi_type),
                                  .StartTime = contract.start_time,
                                  .AttackerGuildId = contract.attacker_guild_id,
                                  .DefenderGuildId = contract.defender_guild_id,
                                  .DefenderPlayerId = contract.defender_player_id,
                                  .AttackerGuildMemberCount = contract.attacker_guild_member_count,
                                  .DefenderGuildMemberCount = contract.defender_guild_member_count,
                                  .Resolved = contract.resolved});
    // Nothing read from an army says which side it is on; the list that it came in decides.
    for (const Objects::CombatArmy& army : contract.attackers) input->Attackers().Add(FromTransport(army, config));
    for (const Objects::CombatArmy& army : contract.defenders) input->Defenders().Add(FromTransport(army, config));
    return input;
}

Objects::CombatInput ToTransport(const Core::CombatInput& input) {
    // Keep these fields in step with the reader above. Designated initializers don't demand every
    // field, so one forgotten here would compile and travel with its default.
    Objects::CombatInput contract{.combat_id = ToText(input.Id()),
                                  .config_version = input.ConfigVersion(),
                                  .hex_pos = HexPosExt::ToTransport(input.HexPos()),
                                  .poi_type = static_cast<std::int32_t>(input.POIType()),
                                  .start_time = input.StartTime(),
                                  .attacker_guild_id = input.AttackerGuildId(),
                                  .defender_guild_id = input.DefenderGuildId(),
                                  .defender_player_id = input.DefenderPlayerId(),
                                  .attacker_guild_member_count = input.AttackerGuildMemberCount(),
                                  .defender_guild_member_count = input.DefenderGuildMemberCount(),
                                  .resolved = input.Resolved()};
    for (const Core::CombatArmy& army : input.Attackers()) contract.attackers.push_back(ToTransport(army));
    for (const Core::CombatArmy& army : input.Defenders()) contract.defenders.push_back(ToTransport(army));
    return contract;
}

// ---- what came of it ----
std::shared_ptr<Core::CombatResultArmy> FromTransport(const Objects::CombatResultingArmy& contract,
                                                      const Core::Config& config) {
    // The casualty counts are copied from the message, not worked out from the unit lists below,
    // so changing a list doesn't change them.
    auto army = std::make_shared<Core::CombatResultArmy>(
        IdFrom(contract.id), Core::CombatResultArmy::Values{.PlayerId = contract.player_id,
                                                            .TimeAtPOI = contract.time_at_poi,
                                                            .Withdrawn = contract.withdrawn,
                                                            .TotalCasualties = contract.total_casualties,
                                                            .UnitsHospitalized = contract.units_hospitalized,
                                                            .UnitsLost = contract.units_lost});
    ArmyUnitsExt::FillFrom(army->ArmyUnits(), contract.army_units, config);
    ArmyUnitsExt::FillFrom(army->TotalArmyUnits(), contract.total_army_units, config);
    ArmyUnitsExt::FillFrom(army->Kills(), contract.kills, config);
    // With no cargo in the message, the army keeps the cargo that it was constructed with.
    if (contract.cargo) ItemCollectionExt::FillFrom(army->Cargo(), *contract.cargo);
    return army;
}

// The later of two armies with the same id holds.
void FillFrom(ResultArmies& armies, const std::vector<Objects::CombatResultingArmy>& contracts,
              const Core::Config& config) {
    for (const Objects::CombatResultingArmy& contract : contracts) {
        auto army = FromTransport(contract, config);
        // Taken in a step of its own because the arguments of a call may be evaluated in any
        // order: next to std::move(army) in the call below, army->Id() might run on a pointer that
        // is already empty.
        const Guid id = army->Id();
        armies.Set(id, std::move(army));
    }
}

Objects::CombatResultingArmy ToTransport(const Core::CombatResultArmy& army) {
    Objects::CombatResultingArmy contract{.id = ToText(army.Id()),
                                          .player_id = army.PlayerId(),
                                          .cargo = ItemCollectionExt::ToTransport(army.Cargo()),
                                          .time_at_poi = army.TimeAtPOI(),
                                          .withdrawn = army.Withdrawn(),
                                          .total_casualties = army.TotalCasualties(),
                                          .units_hospitalized = army.UnitsHospitalized(),
                                          .units_lost = army.UnitsLost()};
    ArmyUnitsExt::FillFrom(contract.army_units, army.ArmyUnits());
    ArmyUnitsExt::FillFrom(contract.total_army_units, army.TotalArmyUnits());
    ArmyUnitsExt::FillFrom(contract.kills, army.Kills());
    return contract;
}

std::shared_ptr<Core::CombatResult> FromTransport(const Objects::CombatResult& contract, const Core::Config& config,
                                                  const Guid& combatId) {
    // The caller passes the combat id, since none is read from the result's own message. A missing
    // end is told by an absent field and not by 0, so an end time of 0 counts as set, unlike an
    // army's join time.
    auto result = std::make_shared<Core::CombatResult>(
        combatId, static_cast<Core::CombatResult::CombatStatus>(contract.status),
        contract.end_time ? std::optional(TimePoint::FromVal(*contract.end_time)) : std::nullopt);
    result->RoundTimes().Assign(contract.round_times);
    // Each side has a dictionary of its own, so an id that occurs on both sides doesn't replace
    // the army on the other.
    FillFrom(result->ResultingAttackers(), contract.resulting_attackers, config);
    FillFrom(result->ResultingDefenders(), contract.resulting_defenders, config);
    return result;
}

Objects::CombatResult ToTransport(const Core::CombatResult& result) {
    Objects::CombatResult contract{.status = static_cast<std::int32_t>(result.Status()),
                                   .round_times = result.RoundTimes().Values()};
    // The field stays absent while there is no end time, which the reader turns back into nullopt.
    if (result.EndTime()) contract.end_time = static_cast<std::int64_t>(result.EndTime()->Value);
    // The key isn't written separately: each army writes its own id, and FillFrom makes the key
    // from that again.
    for (const auto [id, army] : result.ResultingAttackers()) contract.resulting_attackers.push_back(ToTransport(army));
    for (const auto [id, army] : result.ResultingDefenders()) contract.resulting_defenders.push_back(ToTransport(army));
    return contract;
}

}  // namespace

// ---- reports ----
Core::CombatReport FromTransport(const Objects::CombatReport& contract, const Core::Config& config) {
    // Either half may be absent, and its pointer in the report then stays empty, so users of a
    // report have to check both.
    Core::CombatReport report;
    if (contract.input) report.Input = FromTransport(*contract.input, config);
    if (contract.result)
        report.Result = FromTransport(*contract.result, config, IdFrom(Need(contract.input, "input").combat_id));
    return report;
}

std::vector<Core::CombatReport> CombatsFromTransport(const std::vector<Objects::CombatReport>& contracts,
                                                     const Core::Config& config) {
    std::vector<Core::CombatReport> reports;
    // Each message gives one report, in the same order, so a position in one list fits the other.
    reports.reserve(contracts.size());
    for (const Objects::CombatReport& contract : contracts) reports.push_back(FromTransport(contract, config));
    return reports;
}

Objects::CombatReport ToTransport(const Core::CombatReport& report) {
    Objects::CombatReport contract;
    // Each half is written only if it is set. As the reader takes a result's id from the input,
    // send a result together with its input.
    if (report.Input) contract.input = ToTransport(*report.Input);
    if (report.Result) contract.result = ToTransport(*report.Result);
    return contract;
}

// ---- running combats ----
Core::CombatUpdate FromTransport(const Objects::CombatUpdate& contract) {
    // An update has no units or skills to look up, which is why this overload takes no config.
    Core::CombatUpdate update{.Timestamp = contract.timestamp, .Partial = contract.partial};
    for (const Objects::CombatUpdateStats& stats : contract.stats) {
        // The same id becomes the key and the CombatId of the entry, so the two agree in an update
        // that was read here.
        const Guid id = IdFrom(stats.combat_id);
        update.CombatStats.Set(id, {.CombatId = id,
                                    .DefenderRemaining = stats.defender_remaining,
                                    .AttackerRemaining = stats.attacker_remaining,
                                    .DefenderTotal = stats.defender_total,
                                    .AttackerTotal = stats.attacker_total});
    }
    return update;
}

Objects::CombatUpdate ToTransport(const Core::CombatUpdate& update) {
    Objects::CombatUpdate contract{.timestamp = update.Timestamp, .partial = update.Partial};
    // Writes the CombatId of the entry and not its key. Code that fills CombatStats has to set
    // both alike, or the entry comes back under another key.
    for (const auto& [id, stats] : update.CombatStats)
        contract.stats.push_back({.combat_id = ToText(stats.CombatId),
                                  .defender_remaining = stats.DefenderRemaining,
                                  .attacker_remaining = stats.AttackerRemaining,
                                  .defender_total = stats.DefenderTotal,
                                  .attacker_total = stats.AttackerTotal});
    return contract;
}

}  // namespace Korrin::Transport::CombatExt
