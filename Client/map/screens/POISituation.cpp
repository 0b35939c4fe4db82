/*
 * Turns the game state into what one player's menu needs for a hex. At() looks up the point there,
 * gathers the shared facts in an Asked, and lets Point() choose a function by the point's type.
 * That function settles the layout and the name, and adds offers that depend on its own kind. At()
 * then sets the offers that are worked out alike for all kinds. Nothing is kept between calls, so
 * a changed state needs a new call.
 */
#include "Client/map/screens/POISituation.h"

#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ScoutReportInfo.h"
#include "Engine/Core/combat/CombatOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Core/world/POIOps.h"

namespace Korrin::Client {

namespace {

using Rules::POI;

// Built from the three references alone; the two flags are worked out from them by their
// initialisers. These run in order of declaration, so the references must stay first. Base() and
// Outpost() also unpack the members by position.
struct Asked {
    const Rules::GameState& gameState;
    const Rules::Player& self;
    const POI& poi;
    const bool isAlly = Rules::POIOps::IsPOIAllyToPlayerOrGuild(poi, self.Id(), self.GuildId());
    const bool hasOwnArmy = Rules::ArmyOps::TryGetFirstPlayerArmyInPOI(gameState, poi.HexPos(), self.Id());
};

POISituation Base(const Asked& asked) {
    const auto& [gameState, self, poi, isAlly, hasOwnArmy] = asked;
    // Comes before the combat checks, so a fight at the player's own base leaves the layout alone
    // and shows only through offersCombat.
    if (poi.IsBaseOf(self.Id())) return {"Player Own Base", "poi.my_base"};
    const bool isFighting = poi.CombatId().has_value();
    // The test of isFighting guards the dereference of a combat id that may be absent.
    const bool takesPart = isFighting && Rules::CombatOps::IsPlayerInCombat(gameState, self, *poi.CombatId());
    if (isAlly) {
        if (takesPart) return {"Guild Ally Base Taking Part", "poi.friendly_base"};
        if (isFighting) return {"Guild Ally Base Combat Not Taking Part", "poi.friendly_base", true};
        return {hasOwnArmy ? "Guild Ally Base Reinforced" : "Guild Ally Base", "poi.friendly_base"};
    }
    if (takesPart) return {"Enemy Base Combat Taking Part", "poi.enemy_base"};
    return {isFighting ? "Enemy Base Combat Not Taking Part" : "Enemy Base", "poi.enemy_base"};
}

// No layout knows of a player's army that guards a friend's mine, or fights for an enemy's.
POISituation Mine(const Asked& asked) {
    const auto layout = [&]() -> POISituation {
        if (!asked.poi.PlayerId()) return {"Unoccupied Mine", "poi.unoccupied_mine"};
        if (asked.poi.PlayerId() == asked.self.Id()) return {"Player Own Occupied Mine", "poi.own_occupied_mine", true};
        if (asked.isAlly) return {"Friendly Occupied Mine", "poi.friendly_mine", true};
        return {"Enemy Occupied Mine", "poi.enemy_mine"};
    };
    POISituation mine = layout();
    // Set after the layout is chosen, so an army at an enemy's mine can be called back too.
    mine.offersCallBack = asked.hasOwnArmy;
    return mine;
}

// No army can go there.
POISituation Headquarters(const Asked& asked) {
    if (asked.isAlly) return {"Guild Ally Base", "poi.friendly_hq", true};
    return {"Enemy Base", "poi.enemy_hq"};
}

POISituation Outpost(const Asked& asked, bool isGuildListOpen) {
    const auto& [gameState, self, poi, isAlly, hasOwnArmy] = asked;
    const std::string name = "cont.outpost.sample";
    // The order decides which state wins: the open guild list hides shield and contest, and a
    // shield hides a contest.
    if (isGuildListOpen) return {"Outpost Contested GuildsList", name};
    if (poi.ShieldEndTime()) return {hasOwnArmy ? "Outpost Shielded PlayerArmy" : "Outpost Shielded", name};
    if (!poi.ContestProgress().Empty())
        return {hasOwnArmy ? "Outpost Contested PlayerArmy" : "Outpost Contested", name};

    POISituation open{"Outpost Open", name};
    open.offersDefences =
        self.GuildId() && !Rules::ArmyOps::GetGuildArmiesInPOI(gameState, poi.HexPos(), *self.GuildId()).empty();
    open.offersCallBack = hasOwnArmy;
    return open;
}

// A second army of the player would be turned back, and so would anybody at an outpost that is safe for now.
bool IsOpenToArmies(const Asked& asked) {
    const POI& poi = asked.poi;
    // A shield counts as soon as it has an end time; the time isn't compared with a clock here.
    return poi.IsValidArmyTarget() && !poi.IsBaseOf(asked.self.Id()) && !asked.hasOwnArmy && !poi.ShieldEndTime();
}
bool IsWorthScouting(const Asked& asked) {
    // A contest makes even the player's own guild's outpost worth a look, while an unoccupied mine
    // without a guild isn't.
    return (asked.poi.GuildId() && !asked.isAlly) || !asked.poi.ContestProgress().Empty();
}

POISituation Point(const Asked& asked, bool isGuildListOpen) {
    switch (asked.poi.Type()) {
        case POI::POIType::PlayerBase:
            return Base(asked);
        case POI::POIType::MiningSpot:
        case POI::POIType::GroupMiningSpot:
            return Mine(asked);
        case POI::POIType::HQ:
            return Headquarters(asked);
        case POI::POIType::Outpost:
            return Outpost(asked, isGuildListOpen);
        default:
            return {"Empty Map Tile", ToDebugString(asked.poi.HexPos())};
    }
}

bool IsAbout(const Rules::ScoutReportInfo& report, const POI& poi, const Rules::GameState& gameState) {
    if (report.Position != poi.HexPos() || report.POIType != poi.Type()) return false;
    // A default creation time means that the age is unknown. A known one must match exactly, which
    // rules out reports on an earlier point of the same type at this hex.
    if (poi.CreationTime() != Rules::TimePoint()) return report.POICreated == poi.CreationTime();
    // Not every server tells the age of a base. Its owner may still be too new for the report.
    const Rules::Player* const owner = poi.PlayerId() ? gameState.Players().Find(*poi.PlayerId()) : nullptr;
    // With an owner created at 1000, a report from 999 is refused and one from 1001 accepted. If
    // no owner is found, position and type suffice.
    return !owner || static_cast<std::int64_t>(report.Created.Value) >= owner->CreationTime();
}

}  // namespace

POISituation POISituation::At(const Rules::GameState& gameState, const Rules::Player& self, Rules::HexPos position,
                              bool isGuildListOpen) {
    const POI* const poi = gameState.Map()->TryGetPOI(position);
    POISituation situation;
    if (poi) {
        const Asked asked{gameState, self, *poi};
        // Replaces the whole situation, so the flags below must be set after it.
        situation = Point(asked, isGuildListOpen);
        situation.isFriendly = asked.isAlly;
        situation.offersMarch = !isGuildListOpen && IsOpenToArmies(asked);
        // Built on offersMarch, so whatever rules out a march rules out scouting as well.
        situation.offersScout = situation.offersMarch && IsWorthScouting(asked);
        situation.offersCombat = !isGuildListOpen && poi->CombatId();
        situation.offersScoutReport = NewestScoutReport(gameState, self, *poi);
        situation.offersLastCombat = poi->PrevCombatId().has_value();
    } else if (Rules::MapOps::IsValidNonReservedHexPos(*gameState.Map(), position)) {
        situation = {"Empty Map Tile", "poi.empty_tile"};
    } else {
        // The layout stays empty here, which leaves the menu's present one in place.
        situation.name = ToDebugString(position);
    }
    return situation;
}

const Rules::ScoutReportInfo* POISituation::NewestScoutReport(const Rules::GameState& gameState,
                                                              const Rules::Player& self, const POI& poi) {
    const Rules::ScoutReportInfo* newest = nullptr;
    // On equal times the later entry wins. The result points into the player's own list, so don't
    // hold it across changes to that list.
    for (const auto& report : self.ScoutReportInfos())
        if (IsAbout(report, poi, gameState) && (!newest || report.Created >= newest->Created)) newest = &report;
    return newest;
}

}  // namespace Korrin::Client
