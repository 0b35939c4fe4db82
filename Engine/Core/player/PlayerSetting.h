// The switches for push notifications. A value above 0 means on.
#pragma once
#include "Base/Enum.h"

namespace Korrin::Engine::Core {

class Player;

// The numbers travel as they are.
// clang-format off
KORRIN_ENUM(PlayerSetting,
    // attacks
    PNBaseAttack = 0,
    PNArmyAttack = 1,
    PNGuildTerritoryAttack = 2,
    PNGuildAttack = 3,
    // scouts
    PNBaseScout = 10,
    PNArmyScout = 11,
    PNGuildTerritoryScout = 12,
    PNGuildScout = 13,
    // marches
    PNArmyArrive = 20,
    PNScoutArrive = 21,
    PNArmyReturn = 22,
    PNScoutReturn = 23,
    // production and units
    PNProductionFull = 30,
    PNBuiltUnitsReady = 31,
    PNHealedUnitsReady = 32,
    PNPromotedUnitsReady = 33,
    // upgrades
    PNStructureUpgradeReady = 40,
    PNSkillUpgradeReady = 41,
    PNArmyUnitSkillUpgradeReady = 42,
    // hospital and outposts
    PNHospitalFull = 50,
    PNOutpostContest = 60,
    PNOutpostShield = 61)
// clang-format on

namespace PlayerSettingsExt {

// Off when it was never set.
bool PNEnabled(const Player& player, PlayerSetting pushType);

}  // namespace PlayerSettingsExt

}  // namespace Korrin::Engine::Core
