// How long a player waits: from the program's first moment to a base that can be touched. The configuration is there
// from the last time, the server on the same machine, and nothing is drawn.
#include "Benchmarks/Bench.h"
#include "Client/play/PlayedGame.h"

namespace Korrin::Benchmarks {
namespace {

const Bench start("game: from the start to the base", "", [] {
    auto game = std::make_shared<Client::PlayedGame>("build/bench");
    game->Start();
    return Sides([game] { game->Start(); });
});

}  // namespace
}  // namespace Korrin::Benchmarks
