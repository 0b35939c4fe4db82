// For tests without a server: a state of the game that holds who and what the test puts there. Who plays has the
// id Self, a base, and the guild 1.
//
//     TestState state;
//     state.AddPlayer(Enemy, 2);
//     state.March(Enemy, TestState::Home);
#pragma once
#include <memory>
#include <optional>

#include "Client/core/state/ServerTime.h"
#include "Client/core/state/StateUpdates.h"
#include "Client/core/state/WritableState.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Client {

// The state itself lives in Core, not in this object, which is why the helpers are static. Two of
// these at the same time would overwrite each other.
struct TestState {
    // Only Self exists from the start. A test that needs Mate or Enemy as a player adds them with
    // AddPlayer.
    static constexpr std::int64_t Self = 1, Mate = 2, Enemy = 3;
    static constexpr Rules::HexPos Home{0, 0};
    using GuildId = std::optional<std::int64_t>;
    using POI = Rules::POI;

    // With an empty guild the player has none, and the base on the map carries the guild id 0.
    explicit TestState(GuildId ownGuild = 1) {
        Core::SetPlayer(std::make_shared<Rules::Player>(Self));
        Core::BeginGame(Rules::Config::TestConfig());
        Core::Writable::GameState().SetMap(std::make_shared<Rules::Map>(1));
        Core::Writable::Player().SetGuildId(ownGuild);
        Core::Writable::Player().SetBaseHexPos(Home);
        AddPOI({.Type = POI::POIType::PlayerBase, .HexPos = Home, .PlayerId = Self, .GuildId = ownGuild.value_or(0)});
    }
    // Begins a game with an empty configuration, so that the test configuration does not stay for
    // the next test.
    ~TestState() { Core::BeginGame({}); }

    // Adds the player alone, without a base on the map. A test that needs one adds it with AddPOI.
    static void AddPlayer(std::int64_t id, GuildId guild) {
        auto player = std::make_shared<Rules::Player>(id);
        player->SetGuildId(guild);
        Core::Writable::GameState().Players().Add(id, std::move(player));
    }
    static POI& AddPOI(POI::Values values) {
        return Core::Writable::Map().PutPOI(std::make_shared<POI>(std::move(values)));
    }
    // Sets out now.
    static std::shared_ptr<Rules::OutArmy> March(std::int64_t player, Rules::HexPos target,
                                                 Rules::HexPos from = {20, 0}, std::uint64_t seconds = 100,
                                                 Rules::OutArmyType type = Rules::OutArmyType::Traveling) {
        // Whole seconds, rounded down: 12999 milliseconds give 12.
        const auto now = static_cast<std::uint64_t>(Core::GameTime().NowInMilliseconds() / 1000);
        auto values = Rules::OutArmy::SettingOut(type, Rules::TimePoint(now), Rules::Duration(seconds));
        values.OriginHexPos = from;
        values.TargetHexPos = target;
        auto army = std::make_shared<Rules::OutArmy>(Guid::Random(), player, values);
        // The state and the caller share the same army, so a test can change it afterwards.
        // Nothing is announced here; that takes a call of Changed.
        Core::Writable::GameState().Armies().Add(army->Id(), army);
        return army;
    }
    // As the server's news would list it.
    static void Changed(const std::shared_ptr<Rules::OutArmy>& army) {
        const std::shared_ptr<Rules::ArmyBase> one[] = {army};
        StateUpdates::AddUpdatedArmies(one);
    }
};

}  // namespace Korrin::Client
