#include <unordered_set>

#include "Benchmarks/Bench.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Engine::Core;

constexpr std::int64_t PlayerCount = 1000;
constexpr int StructureCount = 99;

// 1,000 players with 99 structures each, all clean.
std::shared_ptr<GameState> MakeState() {
    const auto state = std::make_shared<GameState>();
    for (std::int64_t id = 0; id != PlayerCount; ++id) {
        Player& player = state->Players().Add(id, std::make_shared<Player>(id));
        for (int i = 0; i != StructureCount; ++i) player.Structures().Emplace(Guid::Random(), "b_town_hall.1");
    }
    state->SetClean();
    return state;
}

// What the game does at the end of every frame. It takes as long for a single clean one.
const Bench clean("entities: 1,000 times SetClean, 100,000 clean ones", "", [] {
    return Sides([state = MakeState()] {
        for (int i = 0; i != 1000; ++i) state->SetClean();
    });
});

// One structure of each player changes.
const Bench changed("entities: 1,000 changes and SetClean", "noting them in a set", [] {
    return Sides(
        [state = MakeState()] {
            for (auto [id, player] : state->Players()) player.Structures()[7].SetStructureSlot(3);
            state->SetClean();
        },
        [state = MakeState()] {
            std::unordered_set<const Structure*> noted;
            for (auto [id, player] : state->Players()) noted.insert(&player.Structures()[7]);
            Keep(noted);
        });
});

const Bench walk("entities: walking a list of 1,000", "a vector of pointers", [] {
    const auto player = std::make_shared<Player>(7);
    std::vector<std::shared_ptr<Structure>> structures;
    for (int i = 0; i != 1000; ++i) {
        structures.push_back(std::make_shared<Structure>(Guid::Random(), "b_town_hall.1"));
        structures.back()->SetProduced(i);
        player->Structures().Add(structures.back());
    }
    return Sides(
        [player] {
            std::int32_t sum = 0;
            for (const Structure& structure : player->Structures()) sum += structure.Produced();
            return sum;
        },
        [structures] {
            std::int32_t sum = 0;
            for (const auto& structure : structures) sum += structure->Produced();
            return sum;
        });
});

}  // namespace
}  // namespace Korrin::Benchmarks
