// What a player orders, as it reaches the player and a neighbour.
#include "Client/core/TestNeighbour.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Transport/PlayerExt.h"
#include "Engine/Transport/contracts/ChatMessages.h"
#include "Engine/Transport/contracts/Pushes.h"

namespace Korrin::Client {
namespace {

using namespace Transport;
using namespace std::chrono_literals;
using Rules::PlayerSetting;
using ServerFramework::AnyMessage;

struct OrdersTest : TestNeighbour {
    void Note(const AnyMessage& message) {
        if (const auto* const name = message.As<MsgUpdatePlayerName>())
            heard.push_back(ToText(PlayerExt::FromTransport(*name->player_name)));
        else if (const auto* const chat = message.As<MsgChatMessage>())
            heard.push_back(FormatText("{0}: {1}", *chat->author->display_name, *chat->text));
        else
            heard.emplace_back(message.type->name);
        if (const auto* const armies = message.As<MsgUpdateArmies>())
            seenArrival = armies->armies.at(0).origin_time + armies->armies.at(0).travel_time;
    }
    // All that the neighbour was told until now.
    std::vector<std::string> TakeHeard() {
        const std::string end(ServerFramework::TypeOf<MsgReload>()->name);
        server.Say(*login.user_id, MsgReload::Opcode, AnyMessage::Of(MsgReload()));
        EXPECT_TRUE(Until([&] { return !heard.empty() && heard.back() == end; }));
        heard.pop_back();
        return std::exchange(heard, {});
    }

    static Rules::UnitList Fighters(std::int32_t amount) {
        Rules::UnitList units;
        units.Emplace(Core::Config().GetArmyUnit("u_test.1"), amount);
        return units;
    }
    static std::int32_t AtHome(std::string_view unit) {
        return Rules::ArmyExt::CountUnits(Core::Player().GetBaseArmy()->Units(), unit);
    }

    std::vector<std::string> heard;
    std::uint64_t seenArrival = 0;  // of the army that the neighbour heard of last
    const Subscription hearing =
        neighbour.Connection().OnMessage.Subscribe([this](const AnyMessage& message, const auto&) { Note(message); });
};

TEST_F(OrdersTest, AreCarriedOutForAllWhomTheyConcern) {
    const Rules::Player& self = Core::Player();
    const Rules::Inventory& items = self.Inventory();
    const Guid barracks = self.GetFirstStructureWithRootId("b_barracks_unit2")->Id();
    const auto workThere = [&] { return self.GetArmyOperatedByStructure(barracks); };
    PlayerAtServer().ArmyUnitSkills().Emplace(Core::Config().GetArmyUnit("u_test.2"));
    Give("t_rss_token_a", 2);
    const std::int32_t resources = items.Num("t_rss_a"), grain = items.Num("t_rss_b");

    std::string line;
    const auto reading =
        ServerCmds::OnChatMessage.Subscribe([&](const MsgChatMessage& message) { line = message.text.value(); });
    TakeHeard();

    const struct {
        const char* name;
        std::function<void()> order;
        std::function<bool()> isDone;
        std::vector<std::string> toNeighbour{};
    } rows[]{
        {"buy an item", [] { ServerCmds::BuyItem("t_set_name", 1, Rules::ConfigShopType::ItemShop); },
         [&] { return items.Num("t_set_name") == 1 && items.Num("t_hc") == 900; }},
        {"choose a name",
         [] { ServerCmds::SetName({.Name = "Zoe"}, false); },
         [&] { return ToText(self.PlayerName()) == "Zoe#1" && !items.HasItem("t_set_name"); },
         {"MsgUpdatePlayer", "Zoe#1"}},
        {"switch a notification off", [] { ServerCmds::SetSetting(PlayerSetting::PNArmyReturn, 0); },
         [&] { return !Rules::PlayerSettingsExt::PNEnabled(self, PlayerSetting::PNArmyReturn); }},
        {"use a boost", [] { ServerCmds::UseItem("t_boost_mining_speed", 1, false); },
         [&] { return self.Boosts().Count() == 1 && !items.HasItem("t_boost_mining_speed"); }},
        {"use tokens", [] { ServerCmds::UseItem("t_rss_token_a", 2, false); },
         [&] { return items.Num("t_rss_a") == resources + 2000 && !items.HasItem("t_rss_token_a"); }},
        {"promote units", [&] { ServerCmds::PromoteUnits(Fighters(4), barracks); },
         [&] { return AtHome("u_test.1") == 6 && workThere() && items.Num("t_rss_b") == grain - 40; }},
        {"collect them",
         [&] {
             clock.Step(1min);
             ServerCmds::CollectUnits(workThere()->Id());
         },
         [&] { return AtHome("u_test.2") == 4 && !workThere(); }},
        {"promote units at once", [&] { ServerCmds::GetNowPromoteUnits(Fighters(3), 100, barracks); },
         [&] { return AtHome("u_test.2") == 7 && AtHome("u_test.1") == 3 && items.Num("t_hc") < 900; }},
        {"say something to all",
         [] { ServerCmds::SendChatMessage({}, "Hello!"); },
         [&] { return line == "Hello!"; },
         {"Zoe#1: Hello!"}},
        {"say something to the guild",
         [&] { ServerCmds::SendChatMessage(TilloChannel::Of(TilloChannelType::Guild, *self.GuildId()), "Psst!"); },
         [&] { return line == "Psst!"; }},
    };
    for (const auto& row : rows) {
        row.order();
        EXPECT_TRUE(Until(row.isDone)) << row.name;
        EXPECT_EQ(TakeHeard(), row.toNeighbour) << row.name;
    }
}

TEST_F(OrdersTest, AnArmyThatIsSpedUpArrivesSoonerForEverybody) {
    const auto& armies = std::as_const(Core::GameState()).Armies();
    ServerCmds::SendArmy(server.World().FindPlayer(*login.user_id)->BaseHexPos(), Fighters(3), {"u_rambo.1"});
    ASSERT_TRUE(Until([&] { return !armies.Empty() && seenArrival > 0; }));
    const Rules::OutArmy& army = (*armies.begin()).second;
    const std::uint64_t before = seenArrival;
    const std::int32_t money = Core::Player().Inventory().Num("t_hc");

    ServerCmds::SpeedupArmy(army, "t_army_speedup_50", true);
    EXPECT_TRUE(Until([&] { return army.SpeedupAmount() == 1 && seenArrival < before; }));
    EXPECT_EQ(seenArrival, (army.TravelStarted() + army.TravelDuration()).Value);
    EXPECT_EQ(Core::Player().Inventory().Num("t_hc"), money - 20);

    // Nearly there, it can't go any faster, and nothing is paid.
    clock.Step(std::chrono::seconds(seenArrival - static_cast<std::uint64_t>(Core::Now()) - 1));
    ServerCmds::SpeedupArmy(army, "t_army_speedup_50", true);
    EXPECT_TRUE(Until([&] { return hand.Sees("This army can't go any faster"); }));
    EXPECT_EQ(Core::Player().Inventory().Num("t_hc"), money - 20);
}

TEST_F(OrdersTest, WhoeverWantsATakenNameChoosesAnotherAndPlaysOn) {
    ServerCmds::SetName({.Name = "Player", .Discriminant = 2}, true);
    EXPECT_TRUE(Until([&] { return hand.Sees("Somebody has this name already. Choose another one."); }));
    hand.Tap("OK");
    EXPECT_TRUE(Core::Ready());
}

}  // namespace
}  // namespace Korrin::Client
