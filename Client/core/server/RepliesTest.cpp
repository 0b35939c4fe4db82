#include "Client/core/Components.h"
#include "Client/core/TestGame.h"
#include "Client/core/state/GameStateNotification.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/CombatUpdate.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Transport/ArmyExt.h"
#include "Engine/Transport/CombatExt.h"
#include "Engine/Transport/ItemCollectionExt.h"
#include "Engine/Transport/PlayerExt.h"
#include "Engine/Transport/ScoutReportExt.h"
#include "Engine/Transport/contracts/GameMessages.h"
#include "Engine/Transport/contracts/GameProtocol.h"
#include "Engine/Transport/contracts/Pushes.h"

namespace Korrin::Client {
namespace {

using namespace Transport;

struct RepliesTest : TestGame {
    RepliesTest() : TestGame(AddCoreComponents) {}

    // Says it to the client, and gives what was told of changes until it was heard. None: nothing was told.
    std::optional<NotificationType> Hear(std::uint16_t opcode, const ServerFramework::AnyMessage& message) {
        m_told.reset();
        server.Say(Core::Player().Id(), opcode, message, 1'000'000);
        // Whatever comes next has come after it.
        server.Say(Core::Player().Id(), MsgPushMessage::Opcode,
                   ServerFramework::AnyMessage::Of(MsgPushMessage{.message = "next"}));
        m_isNext = false;
        EXPECT_TRUE(Until([&] { return m_isNext; }));
        return m_told;
    }
    template <class Message>
    std::optional<NotificationType> Hear(const Message& message) {
        return Hear(Message::Opcode, ServerFramework::AnyMessage::Borrowed(message));
    }

    std::optional<NotificationType> m_told;
    std::optional<std::int64_t> m_playerFilter;
    bool m_isNext = false;
    Subscription m_changes = GameStateNotification::OnNotify.Subscribe([this](NotificationType changed, auto player) {
        m_told = changed;
        m_playerFilter = player;
    });
    Subscription m_next = ServerCmds::OnNotification.Subscribe([this](const std::string&) { m_isNext = true; });
};

// An empty message changes nothing that it needs a part for, and whoever shows the rest hears of it.
TEST_F(RepliesTest, EachMessageTellsWhatItChanges) {
    using enum NotificationType;
    struct Row {
        std::string_view message;
        std::optional<NotificationType> changes;
    };
    const Row rows[]{
        {"ReplySendArmy", PlayerArmy | Armies},
        {"ReplySendScout", PlayerArmy | Armies},
        {"ReplyRecallArmy", PlayerInventory | PlayerArmy | Armies},
        {"ReplyWithdrawArmy", PlayerInventory | PlayerArmy | Armies},
        {"ReplySpeedupArmy", {}},
        {"ReplyTeleport", Player | PlayerInventory | Map},
        {"ReplySetName", Player | PlayerInventory | PlayerProfile},
        {"ReplyGetScoutReport", Player},
        {"ReplyGetCombatReport", Player},
        {"ReplySetSetting", Player},
        {"ReplyCollectProduction", Player | PlayerInventory},
        {"ReplySetDefenceHero", Player},
        {"ReplyUseItem", Player | PlayerInventory},
        {"ReplyBuyItem", PlayerInventory},
        {"ReplyBuildUnits", PlayerInventory | PlayerStructures | PlayerArmy},
        {"ReplyHealUnits", PlayerInventory | PlayerStructures | PlayerArmy},
        {"ReplyPromoteUnits", PlayerInventory | PlayerStructures | PlayerArmy},
        {"ReplyCollectUnits", Player | PlayerStructures | PlayerArmy},
        {"ReplyDismissUnits", PlayerInventory | PlayerStructures | PlayerArmy},
        {"ReplyGetNowBuildUnits", PlayerInventory | PlayerStructures | PlayerArmy},
        {"ReplyGetNowHealUnits", PlayerInventory | PlayerStructures | PlayerArmy},
        {"ReplyGetNowPromoteUnits", PlayerInventory | PlayerStructures | PlayerArmy},
        {"ReplySkipTimeUnits", PlayerInventory | PlayerStructures | PlayerArmy},
        {"ReplyUpgrade", Player | PlayerInventory | PlayerStructures},
        {"ReplyCollectUpgrade", Player | PlayerStructures},
        {"ReplyGetNow", Player | PlayerInventory | PlayerStructures},
        {"ReplySkipTime", Player | PlayerInventory | PlayerStructures},
        {"ReplyHackInventory", Player | PlayerInventory},
        {"ReplyHackGetSkill", Player | PlayerSkills},
        {"ReplyHackClear", Player | PlayerStructures | PlayerSkills | PlayerArmy},
        {"ReplyHackArmies", {}},
        {"ReplyHackGetAllSkills", Player | PlayerSkills | Armies},
        {"ReplyHackSkipTimers", Player | PlayerStructures | PlayerSkills | Armies},
        {"ReplyHackHospitalizeBaseArmy", Player | PlayerArmy},
        {"ReplyHackGetUnits", Player | Armies},
        {"ReplyHackGetAllStructures", PlayerStructures},
        {"ReplyHackMe", {}},
        {"ReplyHackProduction", PlayerStructures},
        {"ReplyHackOutposts", {}},
        {"MsgUpdatePlayer", {}},
        {"MsgUpdatePlayerName", Player | PlayerProfile},
        {"MsgUpdateInventory", PlayerInventory},
        {"MsgUpdateMap", Map},
        {"MsgUpdateGuilds", Guilds},
        {"MsgUpdatePOIs", Map},
        {"MsgUpdateArmies", PlayerInventory | PlayerArmy | Armies},
        {"MsgChatMessage", {}},
        {"MsgCombatUpdate", {}},
        {"MsgReload", {}},
        {"ReplyHackAdvanceTime", All},
    };
    std::map<std::string_view, std::uint16_t> opcodes;
    std::set<std::string_view> replies;
    for (const auto& [opcode, type] : GameProtocol()) {
        opcodes[type->name] = opcode;
        if (type->name.starts_with("Reply")) replies.insert(type->name);
    }
    for (const Row& row : rows) replies.erase(row.message);
    // The first two can't be empty; the others answer what nobody asks.
    EXPECT_THAT(replies,
                testing::UnorderedElementsAre("ReplyLoad", "ReplyGetReinforcements", "ReplyQueryCombat",
                                              "ReplyClaimReward", "ReplyUpdateCustomPlayerData", "ReplyHackGetHeroes"));
    const std::size_t players = Core::GameState().Players().Count();
    const auto stock = Core::Player().Inventory().ToString();
    for (const Row& row : rows) {
        const std::uint16_t opcode = opcodes.at(row.message);
        ServerFramework::AnyMessage empty;
        GameProtocol().at(opcode)->codec->Decode(empty, {});
        EXPECT_TRUE(Hear(opcode, empty) == row.changes)
            << row.message << " told of " << static_cast<int>(m_told.value_or(None));
    }
    EXPECT_EQ(Core::GameState().Players().Count(), players);
    EXPECT_EQ(Core::Player().Inventory().ToString(), stock);
    EXPECT_THAT(stage.TakeErrors(), testing::SizeIs(1));  // the reload for no reason
}

TEST_F(RepliesTest, PushesWaitForTheGame) {
    Core::StartReload();
    server.Say(Core::Player().Id(), MsgUpdateArmies::Opcode, ServerFramework::AnyMessage::Of(MsgUpdateArmies{}));
    server.Say(Core::Player().Id(), MsgReload::Opcode,
               ServerFramework::AnyMessage::Of(MsgReload{.reason = Protobuf::Shared::SessionStatus::Banned}));
    EXPECT_TRUE(Until([] { return BLWScreenManager::TopmostID() == ScreenID::GenericPopup; }));
    EXPECT_FALSE(m_told);
    EXPECT_TRUE(hand.Sees("Contact us"));
}

TEST_F(RepliesTest, ReportsAreKeptAndGivenToWhoeverAsked) {
    std::vector<bool> heard;
    const auto listening =
        ServerCmds::OnScoutReport.Subscribe([&](const auto& report) { heard.push_back(report != nullptr); });
    const Rules::ScoutReport report{.CreationTime = 5};
    Hear(ReplyGetScoutReport{.id = ToText(report.Id), .scout_report = ScoutReportExt::ToTransport(report)});
    Hear(ReplyGetScoutReport{.id = ToText(Guid::Random())});
    EXPECT_THAT(heard, testing::ElementsAre(true, false));
    EXPECT_EQ(Core::FullScoutReports().at(report.Id)->CreationTime, 5);
}

TEST_F(RepliesTest, TellsWhatWasCollectedAndWhoHasANewName) {
    Hear(ReplyCollectProduction{.collected = ItemCollectionExt::ToTransport(Rules::ItemCollection("(t_rss_a=7)"))});
    EXPECT_EQ(Core::LastCollectedProduction().Num("t_rss_a"), 7);

    const std::int64_t self = Core::Player().Id();
    Hear(MsgUpdatePlayerName{.player_id = self, .player_name = Objects::PlayerName{.name = "Eve"}});
    EXPECT_EQ(Core::Player().PlayerName().Name, "Eve");
    EXPECT_EQ(m_playerFilter, self);
}

TEST_F(RepliesTest, ProgressOfSomeCombatsLeavesTheOthers) {
    const Guid a = Guid::Random(), b = Guid::Random();
    const auto update = [](bool partial, std::vector<Rules::CombatUpdateStats> stats) {
        Rules::CombatUpdate all{.Timestamp = 9, .Partial = partial};
        for (const auto& one : stats) all.CombatStats[one.CombatId] = one;
        return MsgCombatUpdate{.combat_update = CombatExt::ToTransport(all)};
    };
    const auto remaining = [](const Guid& id) { return Core::CombatUpdate().CombatStats.At(id).AttackerRemaining; };
    Hear(update(false, {{.CombatId = a, .AttackerRemaining = 5}, {.CombatId = b, .AttackerRemaining = 6}}));
    Hear(update(true, {{.CombatId = b, .AttackerRemaining = 4}}));
    EXPECT_EQ(remaining(a), 5u);
    EXPECT_EQ(remaining(b), 4u);
    Hear(update(false, {}));
    EXPECT_TRUE(Core::CombatUpdate().CombatStats.Empty());
}

// The newer copy gives its units away when it is merged. What is told of twice must still have them.
TEST_F(RepliesTest, AnArmyToldTwiceKeepsItsUnits) {
    const auto contract = ArmyExt::ArmyToTransportFull(*Core::Player().GetBaseArmy());
    const auto units = Core::Player().GetBaseArmy()->Units().Count();
    EXPECT_GT(units, 0);
    Hear(MsgUpdateArmies{.armies = {contract, contract}});
    EXPECT_EQ(Core::Player().GetBaseArmy()->Units().Count(), units);
}

}  // namespace
}  // namespace Korrin::Client
