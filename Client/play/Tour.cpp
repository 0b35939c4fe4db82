#include "Client/play/Tour.h"

#include <cstdio>
#include <string>

#include "Client/play/PlayedGame.h"
#include "Engine/Core/world/Map.h"

namespace Korrin::Client {

namespace {

using POIType = Rules::POI::POIType;

struct Station {
    const char* picture;
    const char* line;
    void (*play)(PlayedGame&);
};

const Station tour[]{
    {"Base", "A new player comes into the game: this is her base.", [](PlayedGame& game) { game.Start(); }},
    {"Harvest", "Every producer has something to collect.", [](PlayedGame& game) { game.Tap("b_resource_a"); }},
    {"TownHall", "The town hall is to grow: what does that cost, and what does it bring?",
     [](PlayedGame& game) {
         game.Tap("b_town_hall");
         game.hand.Tap("Upgrade");
     }},
    {"Building", "Masons are at work.",
     [](PlayedGame& game) {
         game.hand.Tap("Upgrade");
         game.Pass(std::chrono::seconds(3));
     }},
    {"Barracks", "Twenty more spearmen would do no harm.",
     [](PlayedGame& game) {
         game.Tap("b_barracks_unit2");
         game.hand.Tap("Train");
     }},
    {"Spearmen", "They are ready, and so is the town hall.",
     [](PlayedGame& game) {
         game.hand.Tap("Train");
         game.Until([&] { return game.hand.Sees("20 Spearmen"); });
         game.Pass(std::chrono::minutes(1));
         game.Tap("b_barracks_unit2");
         game.Tap("b_town_hall");
     }},
    {"Map", "Outside lie mines, outposts and neighbours.", [](PlayedGame& game) { game.hand.Tap("Map"); }},
    {"Army", "An army is put together.",
     [](PlayedGame& game) {
         game.Tap(game.Nearest(POIType::MiningSpot));
         game.hand.Tap("March");
     }},
    {"March", "It marches to the nearest mine.",
     [](PlayedGame& game) {
         game.hand.Tap("March");
         game.Until([&] { return game.ArmiesOut() == 1; });
     }},
    {"Mine", "There it digs, until it is called home.",
     [](PlayedGame& game) {
         const Rules::HexPos mine = game.Nearest(POIType::MiningSpot);
         game.PassUntil([&] { return game.hand.Sees("Mining"); });
         game.Pass(std::chrono::minutes(1));
         game.Tap(mine);
     }},
    {"Home", "It brings what it has dug.",
     [](PlayedGame& game) {
         game.hand.Tap("Call back");
         game.hand.Tap("Yes");
         game.UntilHome();
     }},
    {"Attack", "Now it marches against a neighbour.",
     [](PlayedGame& game) { game.March(game.Nearest(POIType::PlayerBase)); }},
    {"Fight", "They fight at the walls.",
     [](PlayedGame& game) {
         const Rules::HexPos enemy = game.Nearest(POIType::PlayerBase);
         game.PassUntil([&] { return game.World().Map().POIs().Find(enemy)->CombatId().has_value(); });
     }},
    {"Victory", "It was a hard fight.",
     [](PlayedGame& game) {
         const Rules::HexPos enemy = game.Nearest(POIType::PlayerBase);
         game.UntilHome();
         // An army that sets out just then lies over the base. The next taps mean what is below.
         for (int taps = 0; taps < 4 && !game.hand.Sees("Last fight"); ++taps) game.Tap(enemy);
         game.hand.Tap("Last fight");
         game.Until([&] { return game.hand.Sees("The attackers won"); });
     }},
    {"Evening", "Whoever is left has come home, with all that they could carry. That was the tour.",
     [](PlayedGame& game) {
         game.hand.Tap("Close");
         game.hand.Tap("Base", "Base");  // the button, and not the sign that points home
     }},
};

}  // namespace

void GiveTour(PlayedGame& game) {
    for (const Station& station : tour) {
        station.play(game);
        std::printf("%s\n    %s\n", station.line, game.See(station.picture).c_str());
        std::fflush(stdout);
    }
}

}  // namespace Korrin::Client
