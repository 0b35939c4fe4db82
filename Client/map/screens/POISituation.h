// What stands at a hex as the player sees it, and what can be done there: all that the menu of a point decides.
#pragma once
#include <string>
#include <string_view>

#include "Client/core/Names.h"

namespace Korrin::Engine::Core {
struct ScoutReportInfo;
}

namespace Korrin::Client {

struct POISituation {
    std::string_view layout;     // of the menu, with the buttons that belong to it; empty: the menu stays as it is
    std::string name;            // a key, or the hex as a text
    bool isReinforcing = false;  // told to the screen of the march, and not set at every friendly place
    bool isFriendly = false;     // it is the player's or the guild's, and an army that goes there supports it
    // Beside the buttons of the layout
    bool offersDefences = false;
    bool offersScout = false;
    bool offersMarch = false;
    bool offersCombat = false;  // the one that goes on there
    bool offersCallBack = false;
    bool offersScoutReport = false;
    bool offersLastCombat = false;

    // `isGuildListOpen`: the player looks at the guilds that contest the outpost.
    static POISituation At(const Rules::GameState& gameState, const Rules::Player& self, Rules::HexPos position,
                           bool isGuildListOpen);
    // Of what stands there now, not of who was there before. Null when there is none.
    static const Rules::ScoutReportInfo* NewestScoutReport(const Rules::GameState& gameState, const Rules::Player& self,
                                                           const Rules::POI& poi);
};

}  // namespace Korrin::Client
