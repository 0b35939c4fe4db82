#include "Client/map/screens/CombatReportScreen.h"

#include "Client/core/TestGame.h"
#include "Client/core/TestPicture.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/core/state/WritableState.h"
#include "Client/map/Components.h"
#include "Client/map/screens/PlayerRowCombatReport.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatInput.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/combat/CombatResult.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POIOps.h"

namespace Korrin::Client {
namespace {

using POIType = Rules::POI::POIType;
using Status = Rules::CombatResult::CombatStatus;

struct CombatReportScreenTest : TestGame {
    CombatReportScreenTest() : TestGame(AddMapComponents) {}

    // An attacker who began with 100 units and keeps 60, with loot; the player's own army, of which there is no result.
    Guid Report(Status status) {
        const Guid id = Guid::Random();
        const auto& home = *PlayerAtServer().GetBaseArmy();
        const Rules::Player& ben = server.World().AddPlayer("Ben", server.World().AddGuild());
        const auto input = std::make_shared<Rules::CombatInput>(
            id, Rules::CombatInput::Values{.HexPos = PlayerAtServer().BaseHexPos(),
                                           .POIType = POIType::PlayerBase,
                                           .DefenderGuildId = PlayerAtServer().GuildId().value(),
                                           .DefenderPlayerId = PlayerAtServer().Id(),
                                           .DefenderGuildMemberCount = 4});
        const Guid attacker = Guid::Random();
        input->Attackers().Add(std::make_shared<Rules::CombatArmy>(
            Rules::CombatArmy::Values{.PlayerId = ben.Id(), .ArmyId = attacker}, Units(100), home.Heroes()));
        input->Defenders().Add(std::make_shared<Rules::CombatArmy>(
            Rules::CombatArmy::Values{.PlayerId = PlayerAtServer().Id(), .ArmyId = Guid::Random()}));

        const auto result = std::make_shared<Rules::CombatResult>(id, status);
        auto army = std::make_shared<Rules::CombatResultArmy>(
            attacker, Rules::CombatResultArmy::Values{.PlayerId = ben.Id(), .UnitsHospitalized = 33, .UnitsLost = 7});
        Rules::ArmyExt::AddUnits(army->TotalArmyUnits(), Units(100));
        Rules::ArmyExt::AddUnits(army->ArmyUnits(), Units(60));
        army->Cargo().Add("t_rss_b", 54321);
        result->ResultingAttackers().Add(attacker, std::move(army));
        server.World().Map().CachedCombatReports().Add(
            id, std::make_shared<Rules::CombatReport>(Rules::CombatReport{input, result}));
        EXPECT_TRUE(Until([&] { return Core::GameState().Players().Find(ben.Id()); }));
        return id;
    }
    Rules::UnitList Units(int amount) {
        Rules::UnitList units;
        units.Emplace(server.World().Config().GetArmyUnit("u_test.1"), amount);
        return units;
    }
    static CombatReportScreen& Open(const Guid& id) {
        CombatReportScreen::Open(id);
        return dynamic_cast<CombatReportScreen&>(*BLWScreenManager::GetOpenScreen(ScreenID::CombatReportScreen));
    }
};

TEST_F(CombatReportScreenTest, TellsWhoWonAndWhatBecameOfTheArmies) {
    const CombatReportScreen& screen = Open(Report(Status::AttackersWon));
    EXPECT_TRUE(hand.Sees("There is no report yet"));
    EXPECT_TRUE(Until([&] { return hand.Sees("The attackers won"); }));
    const std::string powerLoss = NumberToText(40 * server.World().Config().GetArmyUnit("u_test.1")->Power);
    for (const std::string& text : {std::string("Your base"), std::string("54,321"), std::string("Ben#2"), powerLoss,
                                    std::string("100"), std::string("60"), std::string("33"), std::string("7")})
        EXPECT_TRUE(hand.Sees(text)) << text;
    EXPECT_EQ(screen.Owner().FindAllBelow<PlayerRowCombatReport>().size(), 2u);
    ShowPicture(stage, "CombatReport");

    Open(Report(Status::Unresolved));
    EXPECT_FALSE(hand.Sees("54,321"));
    EXPECT_TRUE(Until([&] { return hand.Sees("The defenders won"); }));
    EXPECT_FALSE(hand.Sees("54,321"));

    // There is none yet while the combat runs, and none any more long after it.
    const Guid running = Report(Status::AttackersWon);
    auto& reports = server.World().Map().CachedCombatReports();
    const auto report = reports.At(running);
    reports.Remove(running);
    Rules::POI& home = *Core::Writable::GameState().Map()->TryGetPOI(Core::Player().BaseHexPos());
    Rules::POIOps::StartCombat(home, running);
    Open(running);
    EXPECT_TRUE(Until([&] { return hand.Sees("The fight goes on"); }));
    ShowPicture(stage, "CombatReportOfNone");
    reports.Add(running, std::make_shared<Rules::CombatReport>(Rules::CombatReport{report->Input, nullptr}));
    Open(running);
    EXPECT_FALSE(hand.Sees("The fight goes on"));
    EXPECT_TRUE(Until([&] { return hand.Sees("The fight goes on"); })) << "a report without a result";
    reports.Remove(running);
    reports.Add(running, report);
    Rules::POIOps::StopCombat(home);
    GameStateNotification::Notify(NotificationType::Map);
    EXPECT_TRUE(Until([&] { return hand.Sees("The attackers won"); }));

    Open(Guid::Random());
    EXPECT_TRUE(Until([&] { return hand.Sees("This report is no longer kept."); }));
    ShowPicture(stage, "CombatReportOfLongAgo");
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

TEST(CombatReportPlaceTest, IsNamedAsThePlayerSeesIt) {
    constexpr std::int64_t Me = 1, Other = 2, Ours = 10, Theirs = 20;
    const struct {
        POIType type;
        std::int64_t player, guild;
        std::string_view place;
    } cases[] = {
        {POIType::MiningSpot, Me, Ours, "poi.own_occupied_mine"},
        {POIType::GroupMiningSpot, Other, Ours, "poi.friendly_mine"},
        {POIType::MiningSpot, Other, Theirs, "poi.enemy_mine"},
        {POIType::HQ, Me, Ours, "poi.friendly_hq"},
        {POIType::HQ, Other, Theirs, "poi.enemy_hq"},
        {POIType::PlayerBase, Me, Ours, "poi.my_base"},
        {POIType::PlayerBase, Other, Ours, "poi.friendly_base"},
        {POIType::PlayerBase, Other, Theirs, "poi.enemy_base"},
        {POIType::Outpost, Me, Ours, ""},
    };
    Rules::Player me(Me);
    me.SetGuildId(Ours);
    for (const auto& [type, player, guild, place] : cases) {
        const Rules::CombatInput combat(Guid::Random(),
                                        {.POIType = type, .DefenderGuildId = guild, .DefenderPlayerId = player});
        EXPECT_EQ(CombatReportScreen::PlaceOf(combat, me), place);
    }
    me.SetGuildId({});
    const Rules::CombatInput nobodys(Guid::Random(), {.POIType = POIType::PlayerBase, .DefenderPlayerId = Other});
    EXPECT_EQ(CombatReportScreen::PlaceOf(nobodys, me), "poi.enemy_base");
}

}  // namespace
}  // namespace Korrin::Client
