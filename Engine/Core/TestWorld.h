// For tests only: a small world that is the same each time, on the built-in configuration.
//
//     TestWorld world;
//     const Status status = MapOps::TestTeleport(world.State, world.Config, world.Ann, {6, 0}, "", false);
//
// Ann is in the first guild, Ben and Cleo are in the second one. Each has what a new player gets, and a base. On the
// map stand their bases, one mine, and what a map of this kind begins with near its centre: the hexes at distance 4 and
// more are free but for these four. MapOps::UpdateMiningSpots adds all the other mines, at random.
#pragma once
#include <cstdint>
#include <memory>

#include "Engine/Core/config/Config.h"
#include "Engine/Core/values/HexPos.h"
#include "Engine/Core/values/TimePoint.h"
#include "Engine/Core/world/GameState.h"

namespace Korrin::Engine::Core {

class POI;

struct TestWorld {
    static constexpr std::int64_t NowSeconds = 1'700'000'000;
    static constexpr TimePoint Now{NowSeconds};
    static constexpr std::int64_t FirstGuild = 1, SecondGuild = 2;
    static constexpr std::int64_t AnnId = 11, BenId = 21, CleoId = 22;
    static constexpr HexPos AnnsBase{10, 0}, BensBase{-10, 0}, CleosBase{-10, 4}, MinePos{10, 10};

    TestWorld();
    ~TestWorld();
    TestWorld(const TestWorld&) = delete;
    TestWorld& operator=(const TestWorld&) = delete;

    Core::Config Config = Core::Config::TestConfig();
    std::shared_ptr<GameState> Root;  // keeps the rest
    GameState& State;
    Core::Map& Map;
    Player &Ann, &Ben, &Cleo;
    POI& Mine;  // of resource A; nobody mines there
};

}  // namespace Korrin::Engine::Core
