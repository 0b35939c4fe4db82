// Players who do anything at any time, for a simulated day, or for a week when FULL_LOAD is set: the world stays sound.
#include <gtest/gtest.h>

#include <cstdlib>
#include <set>

#include "Base/TestClock.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Transport/HexPosExt.h"
#include "LocalServer/GameServer.h"
#include "LocalServer/game/Commands.h"
#include "LocalServer/game/Turn.h"

namespace Korrin::LocalServer {
namespace {

using namespace Engine::Core;
using namespace Transport;
using namespace std::chrono_literals;

const std::chrono::hours Span = std::getenv("FULL_LOAD") ? 7 * 24h : 24h;

struct SoakTest : testing::Test {
    SoakTest() {
        for (const char* const name : {"Ann", "Ben", "Cem", "Dora", "Emil", "Fay"}) {
            Player& player = world.AddPlayer(name);
            player.Inventory().Add("t_hc", 1'000'000);
            for (const std::string_view resource : Strings::ITEM_ALL_RESOURCES)
                player.Inventory().Add(resource, 100'000'000);
            players.push_back(&player);
            units[player.Id()] = UnitsOf(player);
            heroes[player.Id()] = HeroesOf(player);
        }
    }

    void Live(std::chrono::seconds span) {
        time.Step(span);
        server.Update();
        for (const auto& entry : world.Map().CachedCombatReports())
            if (counted.insert(entry.Key()).second) CountLosses(*entry.Value()->Result);
        if (counted.size() > 10'000) counted.erase(counted.begin());
    }
    void CountLosses(const CombatResult& result) {
        for (const auto* const side : {&result.ResultingAttackers(), &result.ResultingDefenders()})
            for (const auto [id, army] : *side) units[army.PlayerId()] -= army.UnitsLost();
    }

    // ---- what players do ----

    std::int32_t Draw(std::int32_t end) { return world.Draw(end); }
    template <class List>
    auto& Any(List& list) {
        return list[Draw(static_cast<std::int32_t>(std::ranges::distance(list)))];
    }
    // Whether it was allowed.
    template <class Command>
    bool Try(Player& player, const Command& command) {
        try {
            Commands::Run(Turn{world, player, configs}, command);
            ++done;
            return true;
        } catch (const KernelError&) {
            return false;
        }
    }

    Objects::HexPos AnyTarget() {
        if (Draw(3) == 0) return HexPosExt::ToTransport(players[static_cast<std::size_t>(Draw(6))]->BaseHexPos());
        std::int32_t left = Draw(world.Map().POIs().Count());
        for (const auto [position, poi] : world.Map().POIs())
            if (left-- == 0) return HexPosExt::ToTransport(position);
        return {};
    }
    std::vector<Objects::ArmyUnits> AnyUnits() {
        static const std::vector<const char*> kinds{"u_test.1", "u_truck.1", "u_rocket.1"};
        return {{.config_id = kinds[static_cast<std::size_t>(Draw(3))], .amount = 1 + Draw(20)}};
    }
    Text AnyArmyOf(Player& player) { return ToText(Any(player.Armies()).Id()); }
    Text AnyOutArmy() {
        std::int32_t left = Draw(world.State().Armies().Count());
        for (const auto [id, army] : world.State().Armies())
            if (left-- == 0) return ToText(id);
        return ToText(Guid());
    }

    void DoAnything(Player& player) {
        static const std::vector<const char*> ways{"", "t_recall_instant", "t_recall_retreat",
                                                   "t_recall_retreat_instant"};
        const std::vector<Objects::ArmyUnits> some = AnyUnits();
        const std::int32_t amount = some[0].amount;
        std::int32_t& owned = units[player.Id()];
        const Text structure = ToText(Any(player.Structures()).Id());
        switch (Draw(16)) {
            case 0:
            case 1:
            case 2:
                Try(player, CmdSendArmy{.target_hex_pos = AnyTarget(), .army_units = some, .heroes = {"u_rambo.1"}});
                break;
            case 3:
                Try(player, CmdSendScout{.target_hex_pos = AnyTarget()});
                break;
            case 4:
                Try(player, CmdRecallArmy{.army_id = AnyOutArmy(), .item = "t_recall_turnback", .purchase = true});
                break;
            case 5:
                CallBack(player, ways[static_cast<std::size_t>(Draw(4))]);
                break;
            case 6:
                Try(player, CmdTeleport{.hex_pos = Objects::HexPos{.x = Draw(20) - 10, .y = Draw(20) - 10},
                                        .item = "t_teleport_universal",
                                        .purchase = true});
                break;
            case 7:
                Try(player, CmdUpgrade{.upgrade_id = structure});
                break;
            case 8:
                Try(player, CmdGetNow{.upgrade_id = structure, .max_hc = 1'000'000});
                break;
            case 9:
                Try(player, CmdCollectUpgrade{.upgrade_id = structure});
                break;
            case 10:
                if (Try(player, CmdBuildUnits{.army_units = some, .structure_id = structure})) owned += amount;
                break;
            case 11:
                Try(player, CmdHealUnits{.army_units = some});
                break;
            case 12:
                Try(player, CmdGetNowHealUnits{.army_units = some, .max_hc = 1'000'000});
                break;
            case 13:
                if (Try(player, CmdDismissUnits{.army_units = some, .from_hospital = Draw(2) == 0})) owned -= amount;
                break;
            case 14:
                Try(player, CmdCollectProduction());
                break;
            default:
                Try(player, CmdCollectUnits{.army_id = AnyArmyOf(player)});
                break;
        }
    }
    void CallBack(Player& player, const char* item) {
        for (const auto [id, army] : world.State().Armies())
            if (army.PlayerId() == player.Id())
                Try(player, CmdWithdrawArmy{.hex_pos = HexPosExt::ToTransport(army.TargetHexPos()),
                                            .item = item,
                                            .purchase = *item != '\0'});
    }

    // ---- what must hold ----

    // Those in the hospital count, and those who are being healed are still there.
    std::int32_t UnitsOf(const Player& player) {
        std::int32_t count = 0;
        for (const PlayerArmy& army : player.Armies())
            if (army.Type() != PlayerArmyType::Healed) count += ArmyExt::CountUnits(army.Units());
        for (const auto [id, army] : world.State().Armies())
            if (army.PlayerId() == player.Id()) count += ArmyExt::CountUnits(army.Units());
        return count;
    }
    std::int32_t HeroesOf(const Player& player) {
        std::int32_t count = player.GetBaseArmy()->Heroes().Count();
        for (const auto [id, army] : world.State().Armies())
            if (army.PlayerId() == player.Id()) count += army.Heroes().Count();
        return count;
    }

    void CheckPlayers() {
        for (const Player* const player : players) {
            const std::string& name = player->PlayerName().Name;
            EXPECT_EQ(HeroesOf(*player), heroes[player->Id()]) << name;
            // Who falls in a combat is counted when it ends.
            const std::int32_t now = world.Map().ActiveCombats().Empty() ? UnitsOf(*player) : units[player->Id()];
            EXPECT_EQ(now, units[player->Id()]) << name;
            for (const PlayerArmy& army : player->Armies())
                for (const ArmyUnits& stack : army.Units()) EXPECT_GT(stack.Amount(), 0) << name;
            for (const auto [item, amount] : player->Inventory()) EXPECT_GE(amount, 0) << name << ": " << item;
        }
    }
    void CheckMap() {
        const GameState& state = world.State();
        const auto runs = [&](const std::optional<Guid>& combat) {
            return !combat || world.Map().ActiveCombats().Find(*combat);
        };
        for (const auto [position, poi] : world.Map().POIs()) {
            const bool isMined = poi.Type() == POI::POIType::MiningSpot && poi.PlayerId() && !poi.CombatId();
            EXPECT_TRUE(runs(poi.CombatId())) << poi.ToString();
            EXPECT_TRUE(!poi.GuildId() || state.Guilds().Find(*poi.GuildId())) << poi.ToString();
            EXPECT_TRUE(!poi.PlayerId() || state.Players().Find(*poi.PlayerId())) << poi.ToString();
            EXPECT_TRUE(!isMined || ArmyOps::TryGetFirstPlayerArmyInPOI(state, position, *poi.PlayerId()))
                << poi.ToString();
        }
        for (const auto [id, army] : state.Armies()) {
            EXPECT_TRUE(runs(army.CombatId())) << army.ToString();
            EXPECT_TRUE(!army.IsInPoi() || world.Map().ContainsPOI(army.TargetHexPos())) << army.ToString();
        }
    }

    TestClock time;
    GameServer server{{}, time};
    World& world = server.World();
    const ConfigShelf configs{world.Config(), ""};
    std::vector<Player*> players;
    std::map<std::int64_t, std::int32_t> units, heroes;  // that each player must have
    std::set<Guid> counted;
    int done = 0;
};

TEST_F(SoakTest, StaysSoundWhateverPlayersDo) {
    const DateTime end = time.Now() + Span;
    while (time.Now() < end && !HasFailure()) {
        for (int i = 0; i < 3; ++i) DoAnything(*players[static_cast<std::size_t>(Draw(6))]);
        Live(std::chrono::seconds(1 + Draw(60)));
        CheckPlayers();
        CheckMap();
    }
    EXPECT_GT(done, 1000);

    // Whoever is called home comes home.
    Live(1h);
    for (Player* const player : players) CallBack(*player, "");
    Live(6h);
    for (const Player* const player : players)
        EXPECT_EQ(ArmyOps::TotalArmiesOut(world.State(), player->Id()), 0) << player->PlayerName().Name;
    CheckPlayers();
}

}  // namespace
}  // namespace Korrin::LocalServer
