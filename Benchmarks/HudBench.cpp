#include "Benchmarks/Bench.h"
#include "Client/core/Core.h"
#include "Client/core/state/WritableState.h"
#include "Client/play/PlayedGame.h"
#include "Client/screens/HUD.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Client;

const Bench filling("HUD filled anew, 5 armies", "", [] {
    const auto game = std::make_shared<PlayedGame>("build/pictures/HudBench");
    game->Start();
    for (int i = 0; i < 5; ++i) {
        const auto army = Rules::OutArmy::NewTraveling(Core::Player().Id(), Rules::TimePoint::FromVal(Core::Now()),
                                                       Rules::Duration(600));
        army->Heroes().Emplace(Core::Config().GetHero("u_rambo.1"));
        Core::Writable::GameState().Armies().Add(army->Id(), army);
    }
    return Sides([game] { HUD::Instance()->Show(); });
});

}  // namespace
}  // namespace Korrin::Benchmarks
