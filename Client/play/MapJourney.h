// A journey on the map, with neighbours who do what the test wants.
//
//     Rules::Player& ben = AddNeighbour("Ben", 3);  // with so many units at home
//     March(ben.BaseHexPos());                      // the player does, by hand
//     Attack(ben, Me().BaseHexPos(), 5);            // and he does
#pragma once
#include <string>

#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Client/map/armies/Army3D.h"
#include "Client/play/Journey.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"
#include "LocalServer/world/Marches.h"

namespace Korrin::Client {

class MapJourney : public Journey {
protected:
    using POIType = Rules::POI::POIType;

    // ---- neighbours ----
    // Of a new guild, three hexes away from the player, who knows him when this returns.
    Rules::Player& AddNeighbour(const std::string& name, int unitsAtHome) {
        Rules::Player& player = World().AddPlayer(name, World().AddGuild());
        Rules::MapOps::TeleportPlayer(World().Map(), player, FreeHexNear(Me().BaseHexPos(), 3), World().Now());
        player.GetBaseArmy()->Units().Clear();
        World().JoinBaseArmy(player, Units(unitsAtHome));
        Until([&] { return Core::GameState().Map()->TryGetPOI(player.BaseHexPos()); });
        return player;
    }
    Rules::OutArmy& Attack(Rules::Player& player, Rules::HexPos target, int units) {
        World().JoinBaseArmy(player, Units(units));
        const std::string leader = player.GetBaseArmy()->Heroes()[0].ConfigId();
        return LocalServer::Marches::Send(World(), player, target, Units(units), {&leader, 1});
    }
    // A fight there begins and ends.
    void UntilFought(Rules::HexPos place) {
        PassUntil([&] { return At(place).CombatId().has_value(); });
        PassUntil([&] { return !At(place).CombatId(); });
    }
    Rules::UnitList Units(int amount) {
        Rules::UnitList units;
        if (amount > 0) units.Emplace(World().Config().GetArmyUnit("u_test.1"), amount);
        return units;
    }

    // ---- places ----
    // Where nobody digs, so many hexes from the player.
    Rules::HexPos FreeMine(int distance) {
        for (const auto& [position, poi] : World().Map().POIs())
            if (poi.Type() == POIType::MiningSpot && !poi.PlayerId() &&
                Rules::MapOps::Distance(Me().BaseHexPos(), position) == distance)
                return position;
        throw Failure("There is no such mine");
    }
    Rules::POI& At(Rules::HexPos position) { return World().Map().POIs().At(position); }
    Rules::HexPos FreeHexNear(Rules::HexPos center, int distance) {
        for (int x = -distance; x <= distance; ++x)
            for (int y = -2 * distance; y <= 2 * distance; ++y) {
                const Rules::HexPos hex = center + Rules::HexPos(x, y);
                if (hex.Valid() && Rules::MapOps::Distance(center, hex) == distance && IsFree(hex)) return hex;
            }
        throw Failure("There is no room so near");
    }
    bool IsFree(Rules::HexPos hex) {
        return Rules::MapOps::IsValidNonReservedHexPos(World().Map(), hex) && !World().Map().ContainsPOI(hex);
    }

    // ---- the player's finger ----
    void TapArmy(const Rules::OutArmy& army) {
        Step(10);  // else it belongs to the tap before
        Until([&] { return Map3D::Instance()->GetArmy3D(army.Id()); });
        const Vector3 place = Map3D::Instance()->GetArmy3D(army.Id())->GetArmyPosition();
        hand.TapAt(Map3D::Instance()->CameraManager().TargetCamera().WorldToScreen(place).XY());
    }
    const Rules::OutArmy& MyArmy() {
        for (const auto& [id, army] : Core::GameState().Armies())
            if (army.PlayerId() == Me().Id()) return army;
        throw Failure("None is out");
    }
};

}  // namespace Korrin::Client
