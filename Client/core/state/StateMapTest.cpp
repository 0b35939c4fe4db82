/*
 * Tests which marches raise an alert, on a small world of four points with owners or without, and
 * of players in the same guild, in another one and in none. Each test sends armies through
 * TestState, has the alerts worked out by Alerts and compares the whole list, including its order:
 * threats in front, the way home at the end.
 */
#include "Client/core/state/StateMap.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Client/core/TestState.h"

namespace Korrin::Client {

// GoogleTest finds this by the namespace of its argument, so it must stay outside the unnamed
// namespace.
void PrintTo(const StateMapAlert& alert, std::ostream* out) {
    *out << static_cast<int>(alert.Type) << " at " << ToText(alert.HexPos);
}

namespace {

using testing::ElementsAre;
using enum StateMapAlert::AlertType;
using Rules::HexPos;
using Rules::OutArmy;
using POIType = Rules::POI::POIType;

constexpr HexPos OurMine{2, 0}, MatesMine{4, 0}, EnemysMine{6, 0}, Outpost{8, 0}, Nothing{10, 0};
// Loner is in the state but has no guild; Unknown is never added to it.
constexpr std::int64_t Loner = 4, Unknown = 99;

// Returns a copy, which later updates leave alone.
std::vector<StateMapAlert> Alerts() {
    StateMap::UpdateMapAlerts();
    return StateMap::MapAlerts();
}

struct StateMapTest : testing::Test {
    // Mate is in guild 1 like the points of the player, Enemy in guild 2. The outpost belongs to
    // nobody, and no point is put at Nothing.
    StateMapTest() {
        state.AddPlayer(TestState::Mate, 1);
        state.AddPlayer(TestState::Enemy, 2);
        state.AddPlayer(Loner, {});
        state.AddPOI({.Type = POIType::MiningSpot, .HexPos = OurMine, .PlayerId = TestState::Self, .GuildId = 1});
        state.AddPOI({.Type = POIType::MiningSpot, .HexPos = MatesMine, .PlayerId = TestState::Mate, .GuildId = 1});
        state.AddPOI({.Type = POIType::MiningSpot, .HexPos = EnemysMine, .PlayerId = TestState::Enemy, .GuildId = 2});
        state.AddPOI({.Type = POIType::Outpost, .HexPos = Outpost});
    }
    static void Arrive(OutArmy& army) { army.SetHasArrivedAtPoi(true); }

    TestState state;
};

TEST_F(StateMapTest, TellsWhoseMarchConcernsThePlayer) {
    const StateMapAlert home{PlayerBase, TestState::Home};
    const auto recall = [](OutArmy& army) { army.SetRecalled(army.TravelStarted()); };
    const auto scout = [](OutArmy& army) { army.SetType(Rules::OutArmyType::Scout); };
    const auto march = [](OutArmy&) {};
    // Each case sends one army and may alter it before the alerts are worked out. In the first one
    // the way home is missing from the list, as the alert for the attacked base takes its place.
    const struct {
        const char* what;
        std::int64_t who;
        HexPos target;
        std::function<void(OutArmy&)> change;
        std::vector<StateMapAlert> alerts;
    } cases[] = {
        {"an enemy towards the base", TestState::Enemy, TestState::Home, march, {{Player, TestState::Home}}},
        {"recalled", TestState::Enemy, TestState::Home, recall, {home}},
        {"arrived", TestState::Enemy, TestState::Home, Arrive, {home}},
        {"a scout towards a mine of ours", TestState::Enemy, OurMine, scout, {{Player, OurMine}, home}},
        {"a player without a guild", Loner, OurMine, march, {{Player, OurMine}, home}},
        {"towards a mine of the guild", TestState::Enemy, MatesMine, march, {{Guild, MatesMine}, home}},
        {"towards somebody else's", Loner, EnemysMine, march, {home}},
        {"a guild mate", TestState::Mate, OurMine, march, {home}},
        {"ourselves", TestState::Self, MatesMine, march, {home}},
        {"where nothing stands", TestState::Enemy, Nothing, march, {home}},
        {"an unknown owner", Unknown, TestState::Home, march, {home}},
    };
    for (const auto& [what, who, target, change, alerts] : cases) {
        change(*state.March(who, target));
        EXPECT_EQ(Alerts(), alerts) << what;
        // Otherwise the armies of earlier cases would add their alerts to the later ones.
        Core::Writable::GameState().Armies().Clear();
    }
}

TEST_F(StateMapTest, WhereAnArmyOfOursStandsIsOurs) {
    // The army that stands at the outpost makes it the player's concern, so both enemies who march
    // there raise an alert. The scout at the enemy's mine doesn't, so Loner's march there raises
    // none.
    Arrive(*state.March(TestState::Self, Outpost));
    Arrive(*state.March(TestState::Self, EnemysMine, {}, 1, Rules::OutArmyType::Scout));  // holds nothing
    state.March(TestState::Enemy, Outpost);
    state.March(TestState::Enemy, Outpost);
    state.March(Loner, EnemysMine);
    EXPECT_THAT(Alerts(), ElementsAre(StateMapAlert{Player, Outpost}, StateMapAlert{Player, Outpost},
                                      StateMapAlert{PlayerBase, TestState::Home}));
}

TEST_F(StateMapTest, WithoutAGuildAllOthersWithoutOneAreMates) {
    // With an empty guild id the player matches Loner, whose march on the base is then no threat,
    // and also the outpost, which has no guild and so counts as a point of the guild.
    Core::Writable::Player().SetGuildId({});
    state.March(Loner, TestState::Home);
    state.March(TestState::Enemy, Outpost);
    EXPECT_THAT(Alerts(), ElementsAre(StateMapAlert{Guild, Outpost}, StateMapAlert{PlayerBase, TestState::Home}));
}

}  // namespace
}  // namespace Korrin::Client
