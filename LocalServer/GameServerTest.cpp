#include "LocalServer/GameServer.h"

#include <gmock/gmock.h>

#include <random>

#include "Base/SteppedClock.h"
#include "Base/TestClock.h"
#include "Base/records/Codec.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/values/KernelError.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Transport/HexPosExt.h"
#include "Engine/Transport/contracts/ChatMessages.h"
#include "Engine/Transport/contracts/HackMessages.h"
#include "LocalServer/LossyRelay.h"
#include "LocalServer/player/ScriptedPlayer.h"
#include "LocalServer/world/Marches.h"
#include "Login/LoginExt.h"
#include "ServerFramework/Base/MessageCodecs.h"
#include "ServerFramework/ClientTransport/ControlMessages.h"

namespace Korrin::LocalServer {
namespace {

using namespace std::chrono_literals;
using namespace Transport;
using Core::Status;
using Marlis::ClientTransport::QueryId;
using Protobuf::Shared::SessionStatus;
using ServerFramework::AnyMessage;

struct GameServerTest : testing::Test {
    std::unique_ptr<ScriptedPlayer> LogIn() {
        auto player = std::make_unique<ScriptedPlayer>(ScriptedPlayer::Settings{
            .LoginAddress = server.LoginAddress(), .Tell = [](const std::string&) {}, .GameClock = time});
        players.push_back(player.get());
        Finish(player->LogIn());
        return player;
    }
    // One who has just come, and knows the world.
    std::unique_ptr<ScriptedPlayer> Join() {
        auto player = LogIn();
        Finish(player->Load());
        return player;
    }
    void Step() {
        frameClock.Step();
        server.Wait(1ms);
        server.Update();
        for (ScriptedPlayer* const player : players) player->Update();
    }
    template <class Condition>
    bool Until(Condition condition) {
        const auto end = frameClock.BootTime() + 20s;
        while (!condition() && frameClock.BootTime() < end) Step();
        return condition();
    }
    template <class T>
    T Finish(Task<T> task) {
        if (!Until([&] { return task.Done(); })) throw Failure("It takes too long");
        return task.Result();
    }
    // The status of a refusal, or OK.
    template <class Command>
    Status Ask(ScriptedPlayer& player, const Command& command) {
        try {
            Finish(player.Link().Call(command));
            return Status::OK;
        } catch (const Core::KernelError& error) {
            return error.Status.value_or(Status::INTERNAL_ERROR);
        }
    }
    Core::Player& PlayerOf(const ScriptedPlayer& player) { return *server.World().FindPlayer(player.PlayerId()); }

    FrameClock frameClock;
    ClockReplacement replaced{frameClock};
    TestClock time;  // of the world
    GameServer server{{.HasComputerPlayers = false}, time};
    std::vector<ScriptedPlayer*> players;
};

// Over a network that loses, doubles and reorders.
TEST_F(GameServerTest, CarriesAWholeEveningOverABadNetwork) {
    for (const char* name : {"Ben", "Cleo", "Dan"}) server.World().AddPlayer(name);
    LossyRelay relay(server.GamePort());
    std::vector<std::string> story;
    ScriptedPlayer ann({.LoginAddress = server.LoginAddress(),
                        .Tell = [&](const std::string& line) { story.push_back(line); },
                        .GameClock = time,
                        .GamePort = relay.Port()});
    players = {&ann};
    const auto evening = ann.PlayEvening();
    EXPECT_TRUE(Until([&] {
        relay.Pass();
        time.Step(200ms);
        return evening.Done();
    })) << testing::PrintToString(story);
    EXPECT_NO_THROW(evening.Result()) << testing::PrintToString(story);
    EXPECT_EQ(story.back(), "Good night.");
    EXPECT_TRUE(relay.lost && relay.doubled && relay.late);
}

// ---- bad input ----

TEST_F(GameServerTest, RefusesWhatTheRulesForbidAndChangesNothing) {
    const auto ann = Join(), ben = Join();
    const auto unitsOf = [](std::string id, std::int32_t amount) {
        return Objects::ArmyUnits{.config_id = std::move(id), .amount = amount};
    };
    const Objects::HexPos target = ben->Known().Self.base_hex_pos.value();
    CmdSendArmy march{.target_hex_pos = target, .army_units = {unitsOf("u_test.1", 5)}, .heroes = {"u_rambo.1"}};
    const ReplySendArmy sent = Finish(ann->Link().Call(march));
    const std::string army = sent.armies.at(0).army_id.value();
    const auto stateOf = [&](const ScriptedPlayer& player) {
        return ToText(PlayerOf(player).Inventory()) + " " + PlayerOf(player).GetBaseArmy()->ToString();
    };
    const std::string before = stateOf(*ann) + stateOf(*ben);

    march.heroes = {"u_marshal.1"};
    EXPECT_EQ(Ask(*ben, CmdRecallArmy{.army_id = army, .item = "t_recall_turnback"}), Status::OPERATION_NOT_PERMITTED);
    EXPECT_EQ(Ask(*ann, CmdRecallArmy{.army_id = army, .item = ""}), Status::INVALID_ITEM);
    EXPECT_EQ(Ask(*ann, CmdRecallArmy{.army_id = ToText(Guid()), .item = "t_recall_turnback"}), Status::ARMY_NOT_FOUND);
    march.army_units = {unitsOf("u_test.1", 5), unitsOf("u_rocket.1", -3)};
    EXPECT_EQ(Ask(*ann, march), Status::UNITS_NOT_AVAILABLE);
    march.army_units = {unitsOf("u_rocket.1", 3), unitsOf("u_rocket.1", 3)};
    EXPECT_EQ(Ask(*ann, march), Status::UNITS_NOT_AVAILABLE);
    march.army_units = {unitsOf("u_unicorn.1", 1)};
    EXPECT_EQ(Ask(*ann, march), Status::INVALID_ARGUMENT);
    EXPECT_EQ(Ask(*ann, CmdHealUnits{.army_units = {unitsOf("u_test.1", 1)}}), Status::CANT_HEAL_UNITS);
    EXPECT_EQ(Ask(*ann, CmdUpgrade{.upgrade_id = ToText(Guid())}), Status::UPGRADABLE_NOT_FOUND);
    EXPECT_EQ(Ask(*ann, CmdCollectUnits{.army_id = ben->Known().FindOwnArmy(0)->army_id}), Status::ARMY_NOT_FOUND);
    EXPECT_EQ(Ask(*ann, CmdTeleport{.hex_pos = target, .item = "t_teleport_universal"}), Status::ARMIES_OUT);
    EXPECT_EQ(Ask(*ann, CmdBuyItem{.item = "t_hc", .amount = 1'000'000}), Status::CANT_AFFORD_ITEMS);
    EXPECT_EQ(stateOf(*ann) + stateOf(*ben), before);

    // Whoever a command speaks of, it is its sender who acts.
    const ReplyLoad loaded = Finish(ann->Link().Call(CmdLoad{.player_id = ben->PlayerId(), .language = "en"}));
    EXPECT_EQ(loaded.player->player_id, ann->PlayerId());
}

// As it does here only what every client sends.
TEST_F(GameServerTest, ObeysTestersOnlyWhereItWasStartedForThem) {
    for (const bool servesTesters : {false, true}) {
        GameServer other({.HasComputerPlayers = false, .ServesTesters = servesTesters}, time);
        const auto login = other.Login({.identifiers = {{.verification = "a device"}}});
        GameLink tester(Login::Client::LoginExt::GetConnectParams(login));
        std::vector<std::string_view> answers;
        const auto hearing = tester.Connection().OnQuery.Subscribe(
            [&](const AnyMessage& message, const auto&, QueryId) { answers.push_back(message.type->name); });
        const auto until = [&](const auto& condition) {
            return Until([&] {
                other.Update();
                tester.Update();
                return condition();
            });
        };
        ASSERT_TRUE(
            until([&] { return tester.Connection().State() == GameLink::BLPConnection::ConnState::Established; }));
        tester.Connection().Send(AnyMessage::Of(CmdHackConfigureTimeouts()), 1);
        tester.Connection().Send(AnyMessage::Of(CmdHackInventory{.clear_all = true}), 2);
        ASSERT_TRUE(until([&] { return !answers.empty(); }));
        EXPECT_THAT(answers, testing::ElementsAre(servesTesters ? "ReplyHackInventory" : "QueryAbortedMessage"));
        EXPECT_EQ(other.World().FindPlayer(*login.user_id)->Inventory().IsEmpty(), servesTesters);
    }
}

TEST_F(GameServerTest, SurvivesWhatItCannotRead) {
    const auto ann = Join(), ben = Join();
    std::vector<std::string> answers;
    const auto hearing = ann->Link().Connection().OnQuery.Subscribe(
        [&](const AnyMessage& message, const auto&, QueryId) { answers.emplace_back(message.type->name); });

    const auto codec = ServerFramework::TypeOf<ServerFramework::ByteSegment>()->codec;
    const auto send = [&](std::uint16_t opcode, std::string_view bytes) {
        const AnyMessage garbage = AnyMessage::Of(ServerFramework::ByteSegment{bytes});
        ann->Link().Connection().Send(opcode, 10'000 + opcode, garbage, *codec,
                                      Marlis::ClientTransport::Semantic::FirstReliable);
    };
    send(CmdSendArmy::Opcode, "\x12\x7f cut short");
    send(CmdUpgrade::Opcode, "\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff");
    send(1234, "nobody knows this command");
    ASSERT_TRUE(Until([&] { return answers.size() == 3; }));
    EXPECT_THAT(answers, testing::ElementsAre("QueryAbortedMessage", "QueryAbortedMessage", "NoServiceMessage"));
    EXPECT_EQ(Ask(*ann, CmdCollectProduction()), Status::OK);
    EXPECT_EQ(Ask(*ben, CmdCollectProduction()), Status::OK);
}

// Commands with a few bits turned, many of which can still be read.
TEST_F(GameServerTest, SurvivesDamagedCommands) {
    const auto ann = Join(), ben = Join();
    const Objects::HexPos target = ben->Known().Self.base_hex_pos.value();
    const std::vector<Objects::ArmyUnits> units{{.config_id = "u_test.1", .amount = 5}};
    const Text structure = ann->Known().Structures.front().id;
    const auto bytesOf = [](const auto& command) { return std::pair(command.Opcode, Records::ToBytes(command)); };
    const std::vector<std::pair<std::uint16_t, std::string>> commands{
        bytesOf(CmdSendArmy{.target_hex_pos = target, .army_units = units, .heroes = {"u_rambo.1"}}),
        bytesOf(CmdWithdrawArmy{.hex_pos = target, .item = "t_recall_instant", .purchase = true}),
        bytesOf(CmdTeleport{.hex_pos = target, .item = "t_teleport_universal", .purchase = true}),
        bytesOf(CmdUpgrade{.upgrade_id = structure}),
        bytesOf(CmdSkipTime{.upgrade_id = structure, .time_skip_item = "t_time_skip", .amount = 1}),
        bytesOf(CmdBuildUnits{.army_units = units, .structure_id = structure}),
        bytesOf(CmdDismissUnits{.army_units = units}),
        bytesOf(CmdCollectProduction{.resource_type = "t_rss_a"}),
        bytesOf(CmdBuyItem{.item = "t_time_skip", .amount = 1, .shop_type = 1}),
        bytesOf(CmdUseItem{.item = "t_boost_mining_speed", .amount = 1, .purchase = true}),
        bytesOf(CmdSetName{.name = "Ann", .purchase = true, .name_discriminant = 7}),
        bytesOf(CmdSetSetting{.setting = 10, .value = 1}),
        bytesOf(CmdLoad{.player_id = 1, .language = "en"}),
        bytesOf(CmdSendChat{.text = "Hello!"})};
    const auto codec = ServerFramework::TypeOf<ServerFramework::ByteSegment>()->codec;
    std::mt19937 random(11);
    for (std::uint32_t i = 0; i < 1000; ++i) {
        auto [opcode, bytes] = commands[random() % commands.size()];
        for (std::uint32_t turned = random() % 4; turned > 0; --turned)
            bytes[random() % bytes.size()] ^= static_cast<char>(1u << random() % 8);
        ann->Link().Connection().Send(opcode, 100'000 + i, AnyMessage::Of(ServerFramework::ByteSegment{bytes}), *codec,
                                      Marlis::ClientTransport::Semantic::FirstReliable);
        if (i % 20 != 0) continue;
        time.Step(1s);
        Step();
    }
    EXPECT_EQ(Ask(*ann, CmdCollectProduction()), Status::OK);
    EXPECT_EQ(Ask(*ben, CmdCollectProduction()), Status::OK);
}

TEST_F(GameServerTest, ASecondLoginEndsTheFirstSession) {
    const Protobuf::Login::LoginRequest request{.identifiers = {{.verification = "one device"}}};
    GameLink first(Login::Client::LoginExt::GetConnectParams(server.Login(request)));
    std::optional<SessionStatus> reason;
    const auto hearing = first.Connection().OnMessage.Subscribe([&](const AnyMessage& message, const auto&) {
        if (const auto* const reload = message.As<MsgReload>()) reason = reload->reason;
    });
    const auto isIn = [&](GameLink& link, GameLink::BLPConnection::ConnState state) {
        return Until([&] {
            link.Update();
            return link.Connection().State() == state;
        });
    };
    using enum GameLink::BLPConnection::ConnState;
    ASSERT_TRUE(isIn(first, Established));

    const auto login = server.Login(request);
    // What the first one orders before it hears of that comes too late: nobody would be told what has changed.
    first.Connection().Send(AnyMessage::Of(CmdBuyItem{.item = "t_set_name", .amount = 1, .shop_type = 1}), 1);
    GameLink second(Login::Client::LoginExt::GetConnectParams(login));
    ASSERT_TRUE(isIn(second, Established));
    EXPECT_TRUE(isIn(first, SessionEnded));
    EXPECT_EQ(reason, SessionStatus::SimultaneousLogin);
    EXPECT_FALSE(server.World().FindPlayer(*login.user_id)->Inventory().HasItem("t_set_name"));

    // Whoever is there when the server stops hears of it, and nobody comes in any more.
    const auto hearingSecond = second.Connection().OnMessage.Subscribe([&](const AnyMessage& message, const auto&) {
        if (const auto* const reload = message.As<MsgReload>()) reason = reload->reason;
    });
    const auto late = server.Login({.identifiers = {{.verification = "another device"}}});
    server.SendHome(SessionStatus::Maintenance);
    EXPECT_TRUE(isIn(second, SessionEnded));
    EXPECT_EQ(reason, SessionStatus::Maintenance);
    GameLink third(Login::Client::LoginExt::GetConnectParams(late));
    EXPECT_TRUE(isIn(third, SessionEnded)) << "who had just logged in would keep it from stopping";
    EXPECT_TRUE(Until([&] { return !server.HasPlayers(); }));
    EXPECT_EQ(server.Login(request).status, SessionStatus::Maintenance);
}

TEST_F(GameServerTest, KeepsTheChatFitToRead) {
    const auto ann = Join(), ben = Join();
    ASSERT_NE(PlayerOf(*ann).GuildId(), PlayerOf(*ben).GuildId());
    std::vector<std::string> heard;
    const auto hearing = ben->Link().Connection().OnMessage.Subscribe([&](const AnyMessage& message, const auto&) {
        if (const auto* const chat = message.As<MsgChatMessage>()) heard.push_back(chat->text.value_or(""));
    });
    const auto say = [&](std::string text, const TilloChannel& channel = {}) {
        ann->Link().Connection().Send(CmdSendChat{.channel = channel, .text = std::move(text)});
    };
    say("I am one of you", TilloChannel::Of(TilloChannelType::Guild, *PlayerOf(*ben).GuildId()));
    say("only for Cleo", TilloChannel::Of(TilloChannelType::Private, 4711));
    say("only for Ben", TilloChannel::Of(TilloChannelType::Private, ben->PlayerId()));
    for (const char* const nothing : {"", " ", "\n\u00A0"}) say(nothing);
    say(std::string(1100, '!') + std::string(1100, '?'));
    for (int i = 0; i < 100; ++i) say("again and again");
    EXPECT_EQ(Ask(*ann, CmdCollectProduction()), Status::OK);
    time.Step(1s);
    say("Sorry.");
    ASSERT_TRUE(Until([&] { return !heard.empty() && heard.back() == "Sorry."; }));
    EXPECT_THAT(heard, testing::ElementsAre("only for Ben", "again and again", "again and again", "Sorry."));
}

// ---- what others hear ----

// A client that hears of an unknown player or guild begins anew.
TEST_F(GameServerTest, IntroducesStrangersBeforeTheirArmies) {
    const auto ann = Join();
    std::vector<std::string_view> heard;
    const auto hearing = ann->Link().Connection().OnMessage.Subscribe(
        [&](const AnyMessage& message, const auto&) { heard.push_back(message.type->name); });
    World& world = server.World();
    Core::Player& eva = world.AddPlayer("Eva", world.AddGuild());
    Marches::SendScout(world, eva, PlayerOf(*ann).BaseHexPos());
    ASSERT_TRUE(Until([&] { return heard.size() >= 5; }));
    EXPECT_THAT(heard, testing::ElementsAre("MsgUpdateGuilds", "MsgUpdatePlayer", "MsgUpdatePOIs", "MsgUpdateArmies",
                                            "MsgPushMessage"));
    heard.clear();
    world.Rename(eva, {.Name = "Eve"});
    EXPECT_TRUE(Until([&] { return !heard.empty() && heard.back() == "MsgUpdatePlayerName"; }));
}

TEST_F(GameServerTest, TellsHowAFightStands) {
    const auto ann = Join(), ben = Join(), cleo = LogIn();
    std::vector<Objects::CombatUpdateStats> toBen, toCleo;
    const auto noteIn = [](auto& heard) {
        return [&heard](const AnyMessage& message, const auto&) {
            if (const auto* const update = message.As<MsgCombatUpdate>())
                std::ranges::copy(update->combat_update->stats, std::back_inserter(heard));
        };
    };
    const auto benHears = ben->Link().Connection().OnMessage.Subscribe(noteIn(toBen));
    const auto cleoHears = cleo->Link().Connection().OnMessage.Subscribe(noteIn(toCleo));
    Finish(ann->Link().Call(CmdSendArmy{.target_hex_pos = ben->Known().Self.base_hex_pos,
                                        .army_units = {{.config_id = "u_test.1", .amount = 5}},
                                        .heroes = {"u_rambo.1"}}));
    const auto hearsOf = [&](std::size_t updates) {
        return Until([&] {
            time.Step(1s);
            return toBen.size() >= updates;
        });
    };
    ASSERT_TRUE(hearsOf(1));
    EXPECT_EQ(toBen[0].attacker_total, 5u);
    EXPECT_EQ(toBen[0].attacker_remaining, 5u) << "nobody has fallen yet";
    EXPECT_EQ(toBen[0].defender_remaining, toBen[0].defender_total);
    ASSERT_TRUE(hearsOf(2));
    EXPECT_LT(toBen[1].attacker_remaining + toBen[1].defender_remaining, 5u + toBen[0].defender_total);

    // Whoever comes later needn't wait for the next round.
    EXPECT_TRUE(toCleo.empty());
    Finish(cleo->Load());
    EXPECT_TRUE(Until([&] { return !toCleo.empty(); }));
}

TEST_F(GameServerTest, TellsEverybodyWhatConcernsThem) {
    const auto ann = Join(), ben = Join();
    ann->Link().Connection().Send(CmdSendChat{.text = "Hello!"});
    std::string heard;
    const auto hearing = ben->Link().Connection().OnMessage.Subscribe([&](const AnyMessage& message, const auto&) {
        if (const auto* const chat = message.As<MsgChatMessage>()) heard = chat->text.value_or("");
    });
    EXPECT_TRUE(Until([&] { return heard == "Hello!"; }));

    // Ben sees the army come, but not what it carries, and is warned. Ann's cached configuration is up to date.
    const CmdSendArmy march{.target_hex_pos = ben->Known().Self.base_hex_pos,
                            .army_units = {{.config_id = "u_test.1", .amount = 5}},
                            .heroes = {"u_rambo.1"}};
    const std::string army = Finish(ann->Link().Call(march)).armies.at(0).army_id.value();
    EXPECT_TRUE(Until([&] { return ben->Known().FindArmy(army) && !ben->Known().LastNotification.empty(); }));
    EXPECT_FALSE(ben->Known().FindArmy(army)->cargo);

    // Whatever else a command changes is told besides its reply: here the end of the work on the fighters.
    const CmdBuildUnits order{.army_units = {{.config_id = "u_test.1", .amount = 10}},
                              .structure_id = ben->Known().FindStructure("b_barracks_unit2.1")->id};
    const std::string batch = Finish(ben->Link().Call(order)).army->army_id.value();
    const std::uint64_t started = ben->Known().FindArmy(batch)->effort_start;
    time.Step(1s);
    Step();
    const CmdGetNow hospital{.upgrade_id = ben->Known().FindStructure("b_hospital.0")->id, .max_hc = 1000};
    ASSERT_EQ(Ask(*ben, hospital), Status::OK);
    EXPECT_TRUE(Until([&] { return ben->Known().FindArmy(batch)->effort_start > started; }));

    // Whoever is raided sees what is missing.
    const auto waiting = [&] { return ben->Known().FindStructure("b_resource_a.1")->produced; };
    const std::int32_t harvest = waiting();
    Core::StructureOps::TakeLootFromProduction(PlayerOf(*ben), "t_rss_a", harvest);
    EXPECT_TRUE(Until([&] { return waiting() < harvest; }));

    // A base that moves leaves no trace on the others' maps.
    const KnownWorld::Position from = KnownWorld::PositionOf(*ben->Known().Self.base_hex_pos);
    const Objects::HexPos to = HexPosExt::ToTransport(Core::MapOps::FindFreeHexPos(server.World().Map()));
    ASSERT_EQ(Ask(*ben, CmdTeleport{.hex_pos = to, .item = "t_teleport_universal"}), Status::OK);
    EXPECT_TRUE(Until([&] { return ann->Known().Points.contains(KnownWorld::PositionOf(to)); }));
    EXPECT_FALSE(ann->Known().Points.contains(from));
}

}  // namespace
}  // namespace Korrin::LocalServer
