// The answer of every check of the rules, and the code that a server's refusal carries. Numbers travel to peers and
// names build the keys of the texts that players read ("status.army_not_found"): neither may change.
//
// A number without a name is kept as it came; its text is the number.
#pragma once
#include "Base/Enum.h"

namespace Korrin::Engine::Core {

// clang-format off
KORRIN_ENUM(Status,
    OK = 0,
    // armies
    UNITS_NOT_AVAILABLE = 1,
    ARMIES_OUT = 2,
    INVALID_ARMYUNITS = 3,
    ARMY_NOT_GOING_OUT = 4,
    ARMY_MAX_SIZE_EXCEEDED = 5,
    MAX_ARMIES_OUT = 6,
    HEROES_NOT_AVAILABLE = 7,
    NO_UNITS_IN_ARMY = 8,
    DEFENCE_HERO_CANNOT_BE_SENT_OUT = 9,
    TOO_MANY_HEROES_IN_ARMY = 10,
    CANT_CHANGE_DEFENCE_HERO = 11,
    // items, names, teleport, combat
    ITEM_NOT_AVAILABLE = 50,
    ITEM_CANNOT_BE_USED = 51,
    INVALID_ITEM = 52,
    INVALID_PLAYER_NAME = 53,
    PLAYER_NAME_IN_USE = 54,
    RETREAT_ITEM_CANNOT_BE_USED_YET = 55,
    CANT_TELEPORT_WHEN_IN_COMBAT = 56,
    COMBAT_NOT_FOUND = 57,
    NO_COMBAT_IN_POI = 58,
    ARMY_ALREADY_WITHDRAWN = 59,
    CANT_USE_TELEPORT_FOR_TERRITORY = 60,
    NAME_RESERVATION_PENDING = 61,
    ARMY_NOT_IN_COMBAT = 62,
    // points of interest
    INVALID_POI = 100,
    NONEMPTY_POI = 101,
    POI_UNDER_COMBAT = 102,
    // upgrades and costs
    CANT_AFFORD_UPGRADE = 200,
    CANT_BE_UPGRADED_FURTHER = 201,
    NOT_BEING_UPGRADED = 202,
    UPGRADE_NOT_FINISHED = 203,
    UPGRADE_FINISHED = 204,
    MAX_UPGRADES_IN_PROGRESS = 205,
    UPGRADE_PREREQS_MISSING = 206,
    UPGRADE_NOT_POSSIBLE = 207,
    CANT_AFFORD_GETNOW = 208,
    CANT_AFFORD_SKIPTIME = 209,
    CANT_AFFORD_ITEMS = 210,
    STRUCTURE_IS_WORKING = 211,
    // units
    CANT_BUILD_UNITS = 300,
    CANT_AFFORD_UNITS = 301,
    MAX_UNITS_EXCEEDED = 302,
    INVALID_UNIT_LIST = 303,
    UNIT_BUILD_LIMIT_EXCEEDED = 304,
    UNITS_NOT_READY = 305,
    CANT_HEAL_UNITS = 306,
    CANT_PROMOTE_UNITS = 307,
    CANT_DISMISS_UNITS = 308,
    WRONG_UNIT_CLASS = 309,
    // structures
    STRUCTURE_IS_BUSY = 400,
    STRUCTURE_IS_BEING_UPGRADED = 401,
    STRUCTURE_IS_NOT_BUILT = 402,
    STRUCTURE_IS_NOT_AVAILABLE = 403,
    // rewards
    INVALID_REWARD_ID = 500,
    REWARD_NOT_FOUND = 501,
    REWARD_VERSION_IN_FUTURE = 502,
    // missing entities
    PLAYER_NOT_FOUND = 1000,
    ARMY_NOT_FOUND = 1001,
    UPGRADABLE_NOT_FOUND = 1002,
    // permissions
    OPERATION_NOT_PERMITTED = 2000,
    OPERATION_SHOULD_NOT_PROCEED = 2001,
    // commands and server
    COMMAND_NOT_FOUND = 3000,
    INTERNAL_ERROR = 3001,
    INVALID_ARGUMENT = 3002,
    CLIENTS_BLOCKED = 3003)
// clang-format on

}  // namespace Korrin::Engine::Core
