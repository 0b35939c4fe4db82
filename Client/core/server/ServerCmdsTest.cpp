#include "Client/core/server/ServerCmds.h"

#include <set>

#include "Base/records/Codec.h"
#include "Client/core/Components.h"
#include "Client/core/TestGame.h"
#include "Client/core/TestState.h"
#include "Client/core/server/Hacks.h"
#include "Client/core/state/ConfigCache.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/economy/TimeSkip.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Transport/ItemCollectionExt.h"
#include "Engine/Transport/contracts/ChatMessages.h"
#include "Engine/Transport/contracts/GameMessages.h"
#include "Engine/Transport/contracts/GameProtocol.h"
#include "Engine/Transport/contracts/GameService.h"
#include "Engine/Transport/contracts/HacksService.h"
#include "LocalServer/game/Commands.h"
#include "LocalServer/peer/GamePeer.h"

namespace Korrin::Client {
namespace {

using namespace Transport;

struct ServerCmdsTest : TestGame {
    ServerCmdsTest() : TestGame(AddCoreComponents) {}
};

TEST_F(ServerCmdsTest, TellsWhatTheServerRefusesAndOffersToBeginAnew) {
    ServerCmds::RecallArmy(Guid::Random(), "", false);
    EXPECT_TRUE(Until([] { return BLWScreenManager::TopmostID() == ScreenID::GenericPopup; }));
    EXPECT_FALSE(ServerCmds::IsRecallArmyPending());

    bool isReloadWanted = false;
    const auto listening = Core::OnReloadWanted.Subscribe([&] { isReloadWanted = true; });
    hand.Tap("Reload");
    EXPECT_TRUE(isReloadWanted);
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::Invalid);
}

// A server that only listens.
class Listener final : public ServerFramework::IDispatch {
public:
    struct Heard {
        std::string command;
        std::string bytes;
        std::optional<ServerFramework::QueryID64> queryId;
    };
    std::vector<Heard> heard;
    std::vector<bool> timeouts;  // whether it may give up on a silent client

    ServerFramework::DispatchResult Dispatch(const ServerFramework::QueryContext& context, std::uint16_t opcode,
                                             ByteView payload) override {
        if (opcode == CmdHackConfigureTimeouts::Opcode)  // comes with each connection
            timeouts.push_back(!Records::FromBytes<CmdHackConfigureTimeouts>(payload).suppress);
        else
            heard.push_back(
                {std::string(GameProtocol().at(opcode)->name), std::string(payload.Text()), context->TryGetQueryId()});
        return ServerFramework::DispatchResult::Dispatched;
    }
    ServerFramework::Method GetMethodForRequest(std::uint16_t) const override { return {}; }
    ServerFramework::Method GetMethodForResponse(std::uint16_t) const override { return {}; }
};

struct CommandsTest : testing::Test {
    CommandsTest() {
        peer.Connected.Add(Bind<&CommandsTest::OnConnected>(this));
        network.ConnectToMapServer(peer.AddSession());
        Until([&] { return network.IsConnected(); });
    }
    ~CommandsTest() override { ServerCmds::ForgetPending(); }
    void OnConnected(LocalServer::PeerConnection& connection) { connection.AddDispatcher(server); }

    template <class Condition>
    void Until(Condition condition) {
        for (int i = 0; i < 5000 && !condition(); ++i) {
            peer.Wait(std::chrono::milliseconds(1));
            peer.Update();
            network.Update();
        }
        EXPECT_TRUE(condition());
    }
    std::vector<Listener::Heard> Hear(std::size_t count) {
        Until([&] { return server->heard.size() >= count; });
        return std::exchange(server->heard, {});
    }

    Platform::TestDevice device;
    Platform::TestStage stage;
    TestState state;
    LocalServer::GamePeer peer;
    std::shared_ptr<Listener> server = std::make_shared<Listener>();
    NetworkManager network;
};

// The commands of a service that the local server obeys.
template <class Table>
void AddAnswered(std::set<std::string>& answered) {
    const auto add = [&]<class Command>(const Command&) {
        if (!LocalServer::Commands::NeverSent<Command>) answered.emplace(ServerFramework::TypeOf<Command>()->name);
    };
    [&]<std::size_t... Rows>(std::index_sequence<Rows...>) {
        (add(typename Table::template Row<Rows>::Command()), ...);
    }
    (std::make_index_sequence<Table::operations.size()>());
}

// And whatever the client sends, the local server knows.
TEST_F(CommandsTest, EachSaysWhatItIsGivenAndIsPendingUntilAReload) {
    using namespace ServerCmds;
    const Guid id = Guid::Random();
    const std::string text = ToText(id);
    const Rules::HexPos at{3, -4};
    const Objects::HexPos there{.x = 3, .y = -4};
    Rules::UnitList units;
    units.Emplace("u_tank.1", 5);
    const std::vector<Objects::ArmyUnits> stacks{{.config_id = "u_tank.1", .amount = 5}};
    const auto army = TestState::March(TestState::Self, at);
    const Rules::Structure structure(id, "b_lab.1");
    const Rules::Skill skill("sk_speed.2");
    const Rules::TimeSkip byItem{.TimeSkipItem = "t_skip", .Amount = 2, .Purchase = true};
    const Rules::TimeSkip whole{.Type = Rules::TimeSkipType::HardCurrency, .Complete = true};

    struct Row {
        std::function<void()> send;
        std::string command, bytes;
        bool (*isPending)();  // none: nobody asks
    };
    const auto row = [](auto send, const auto& expected, bool (*isPending)() = nullptr) {
        return Row{send, std::string(ServerFramework::TypeOf<std::decay_t<decltype(expected)>>()->name),
                   Records::ToBytes(expected), isPending};
    };
    const Row rows[]{
        row([&] { SendArmy(at, units, {"u_pilot.1"}); },
            CmdSendArmy{.target_hex_pos = there, .army_units = stacks, .heroes = {"u_pilot.1"}}, IsSendArmyPending),
        row([&] { SendScout(at); }, CmdSendScout{.target_hex_pos = there}, IsSendScoutPending),
        row([&] { RecallArmy(id, "t_recall", true); },
            CmdRecallArmy{.army_id = text, .item = "t_recall", .purchase = true}, IsRecallArmyPending),
        row([&] { WithdrawArmy(at, "", false); }, CmdWithdrawArmy{.hex_pos = there, .item = "", .purchase = false},
            IsWithdrawArmyPending),
        row([&] { SpeedupArmy(*army, "t_speed", false); },
            CmdSpeedupArmy{.army_id = ToText(army->Id()), .item = "t_speed", .direction = Direction::Out},
            IsSpeedupArmyPending),
        row([&] { GetReinforcements(at); }, CmdGetReinforcements{.hex_pos = there}, IsGetReinforcementsPending),
        row([&] { GetScoutReport(id); }, CmdGetScoutReport{.id = text}, IsGetScoutReportPending),
        row([&] { GetCombatReport(id); }, CmdGetCombatReport{.id = text}, IsGetCombatReportPending),
        row([&] { Teleport(at, "t_tele", true); }, CmdTeleport{.hex_pos = there, .item = "t_tele", .purchase = true},
            IsTeleportPending),
        row(
            [&] {
                SetName({"Ada", 12}, false);
            },
            CmdSetName{.name = "Ada", .purchase = false, .name_discriminant = 12}),
        row([&] { SetSetting(Rules::PlayerSetting::PNBaseAttack, 1); },
            CmdSetSetting{.setting = static_cast<int>(Rules::PlayerSetting::PNBaseAttack), .value = 1}),
        row([&] { SetDefenceHero("u_pilot.1"); }, CmdSetDefenceHero{.defence_hero = "u_pilot.1"},
            IsSetDefenceHeroPending),
        row([&] { CollectProduction("t_rss_a"); }, CmdCollectProduction{.resource_type = "t_rss_a"},
            IsCollectProductionPending),
        row([&] { UseItem("t_boost", 3, true); }, CmdUseItem{.item = "t_boost", .amount = 3, .purchase = true},
            IsUseItemPending),
        row([&] { BuyItem("t_boost", 3, Rules::ConfigShopType::SpecificItem); },
            CmdBuyItem{.item = "t_boost", .amount = 3, .shop_type = 2}, IsBuyItemPending),
        row([&] { SendChatMessage({.id = "7"}, "hello"); },
            CmdSendChat{.channel = TilloChannel{.id = "7"}, .text = "hello"}),
        row([&] { Upgrade(structure); }, CmdUpgrade{.upgrade_id = text, .type = UpgradableType::Structure},
            IsUpgradePending),
        row([&] { CollectUpgrade(skill); },
            CmdCollectUpgrade{.upgrade_id = "sk_speed.2", .type = UpgradableType::Skill}, IsCollectUpgradePending),
        row([&] { GetNow(structure, 90); },
            CmdGetNow{.upgrade_id = text, .type = UpgradableType::Structure, .max_hc = 90}, IsGetNowPending),
        row([&] { SkipTime(structure, byItem); },
            CmdSkipTime{.upgrade_id = text, .time_skip_item = "t_skip", .amount = 2, .purchase = true},
            IsSkipTimePending),
        row([&] { BuildUnits(units, id); }, CmdBuildUnits{.army_units = stacks, .structure_id = text},
            IsBuildUnitsPending),
        row([&] { HealUnits(units); }, CmdHealUnits{.army_units = stacks}, IsHealUnitsPending),
        row([&] { PromoteUnits(units, id); }, CmdPromoteUnits{.army_units = stacks, .structure_id = text},
            IsPromoteUnitsPending),
        row([&] { CollectUnits(id); }, CmdCollectUnits{.army_id = text}, IsCollectUnitsPending),
        row([&] { DismissUnits(units, true); }, CmdDismissUnits{.army_units = stacks, .from_hospital = true},
            IsDismissUnitsPending),
        row([&] { GetNowBuildUnits(units, 90, id); },
            CmdGetNowBuildUnits{.army_units = stacks, .max_hc = 90, .structure_id = text}, IsGetNowBuildUnitsPending),
        row([&] { GetNowHealUnits(units, 90); }, CmdGetNowHealUnits{.army_units = stacks, .max_hc = 90},
            IsGetNowHealUnitsPending),
        row([&] { GetNowPromoteUnits(units, 90, id); },
            CmdGetNowPromoteUnits{.army_units = stacks, .max_hc = 90, .structure_id = text},
            IsGetNowPromoteUnitsPending),
        row([&] { SkipTimeUnits(id, whole); },
            CmdSkipTimeUnits{.army_id = text, .time_skip_type = 1, .time_skip_item = "", .complete = true},
            IsSkipTimeUnitsPending),

        row([&] { HackInventory(true, false, true, Rules::ItemCollection("(t_hc=5)")); },
            CmdHackInventory{.clear_hc = true,
                             .clear_all = true,
                             .items = Objects::ItemCollection{.items = {{.item_id = "t_hc", .amount = 5}}}}),
        row([&] { HackGetSkill("sk_speed"); }, CmdHackGetSkill{.skill = "sk_speed"}),
        row([&] { HackGetAllSkills("skills"); }, CmdHackGetAllSkills{.what = "skills"}),
        row([&] { HackClear("boosts"); }, CmdHackClear{.what = "boosts"}),
        row([&] { HackGetUnits(units); }, CmdHackGetUnits{.army_units = stacks}),
        row(HackGetAllStructures, CmdHackGetAllStructures()),
        row(HackHospitalizeBaseArmy, CmdHackHospitalizeBaseArmy()),
        row([&] { HackProduction("full_production"); }, CmdHackProduction{.what = "full_production"}),
        row(HackSkipTimers, CmdHackSkipTimers()),
        row(HackArmies, CmdHackArmies{.warp_to_target = true}),
        row([&] { HackMe("scout_me"); }, CmdHackMe{.what = "scout_me"}),
        row([&] { HackOutposts(OutpostAction::Open, OutpostOccupier::Anyone); },
            CmdHackOutposts{.action = OutpostAction::Open, .occupier = OutpostOccupier::Anyone}),
        row(HackKickMe, CmdHackKickMe()),
        row(HackKillServer, CmdHackKillServer()),
    };
    std::optional<ServerFramework::QueryID64> last;
    for (const Row& r : rows) {
        SCOPED_TRACE(r.command);
        EXPECT_FALSE(r.isPending && r.isPending());
        r.send();
        EXPECT_TRUE(!r.isPending || r.isPending());
        const Listener::Heard heard = Hear(1).front();
        EXPECT_EQ(heard.command, r.command);
        EXPECT_EQ(heard.bytes, r.bytes);
        EXPECT_NE(heard.queryId, last);
        last = heard.queryId;
    }
    ForgetPending();
    for (const Row& r : rows) EXPECT_FALSE(r.isPending && r.isPending()) << r.command;

    // These two come by other ways.
    std::set<std::string> sent{"CmdLoad", "CmdHackConfigureTimeouts"};
    for (const Row& r : rows) sent.insert(r.command);
    std::set<std::string> answered{"CmdSendChat"};
    AddAnswered<GameTable>(answered);
    AddAnswered<HacksTable>(answered);
    EXPECT_THAT(sent, testing::ContainerEq(answered));  // names those that differ
}

TEST_F(CommandsTest, TheLoadTellsWhichConfigurationIsCached) {
    for (const Text& hash : {Text("7f"), Text()}) {
        ConfigCache::WriteConfig(TestState::Self, {.version = "1", .hash = hash});
        ServerCmds::Load(TestState::Self);
        EXPECT_EQ(Hear(1).front().bytes,
                  Records::ToBytes(CmdLoad{
                      .player_id = TestState::Self, .config_hash = hash.value_or(""), .language = LS::GetLanguage()}));
    }
}

TEST_F(CommandsTest, DevelopersHaveTheirOwn) {
    Hacks::HackAdvanceTime(30);  // says nothing
    Hacks::GetHC();
    const auto money = Hear(1);
    EXPECT_EQ(money.front().command, "CmdHackInventory");
    EXPECT_EQ(money.front().bytes, Records::ToBytes(CmdHackInventory{
                                       .items = ItemCollectionExt::ToTransport(Rules::ItemCollection("(t_hc=5000)"))}));

    Hacks::AttackMe50();
    EXPECT_THAT(Hear(50), testing::SizeIs(50));

    Hacks::HackSetName({"Tester", 12});
    const auto name = Hear(2);
    EXPECT_EQ(name[1].bytes, Records::ToBytes(CmdSetName{.name = "Tester", .name_discriminant = 12}));

    Hacks::GetUnits();
    const auto units = Records::FromBytes<CmdHackGetUnits>(Hear(1).front().bytes).army_units;
    EXPECT_GT(units.size(), Core::Config().ArmyUnits.Size());
    EXPECT_THAT(units, testing::Each(testing::Field(&Objects::ArmyUnits::amount, 50)));
}

TEST_F(CommandsTest, NobodyTimesOutWhileADeveloperHaltsTheProgram) {
    network.SetSuppressTimeouts(true);
    network.SetSuppressTimeouts(true);
    network.SetSuppressTimeouts(false);
    ServerCmds::HackArmies();
    Hear(1);
    EXPECT_THAT(server->timeouts, testing::ElementsAre(true, false, true));
}

}  // namespace
}  // namespace Korrin::Client
