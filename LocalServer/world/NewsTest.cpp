#include "LocalServer/world/News.h"

#include <gmock/gmock.h>

#include "Base/TestClock.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/CombatResult.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "LocalServer/GameConfig.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer {
namespace {

using namespace Engine::Core;
using namespace std::chrono_literals;
using enum CombatResult::CombatStatus;
using testing::ElementsAre;
using testing::IsEmpty;

struct Army {
    Player& player;
    std::int32_t left, wounded = 0, dead = 0;
    const char* loot = "";
    bool fled = false;
};

struct NewsTest : testing::Test {
    std::vector<std::string> HeardBy(const Player& player) {
        std::vector<std::string> heard;
        for (const World::PlayersText& notification : world.TakeNotifications())
            if (notification.PlayerId == player.Id()) heard.push_back(notification.Text);
        return heard;
    }
    void End(const POI& poi, CombatResult::CombatStatus status, const Army& attacker, const Army& defender) {
        CombatResult result(Guid::Random(), status);
        for (const Army* const army : {&attacker, &defender}) {
            const Guid id = Guid::Random();
            auto& side = army == &attacker ? result.ResultingAttackers() : result.ResultingDefenders();
            auto& its = side.Add(id, std::make_shared<CombatResultArmy>(
                                         id, CombatResultArmy::Values{.PlayerId = army->player.Id(),
                                                                      .Withdrawn = army->fled,
                                                                      .TotalCasualties = army->wounded + army->dead,
                                                                      .UnitsHospitalized = army->wounded,
                                                                      .UnitsLost = army->dead}));
            if (army->left) its.ArmyUnits().Emplace(world.Config().GetArmyUnit("u_test.1"), army->left);
            its.Cargo().Add(ItemCollection(army->loot));
        }
        News::TellOutcome(world, poi, result);
    }

    TestClock time;
    World world{GameConfig(), time, 7};
    Player& ann = world.AddPlayer("Ann", world.State().Guilds().At(1));
    Player& ben = world.AddPlayer("Ben", world.State().Guilds().At(2));
};

TEST_F(NewsTest, WhoeverFoughtReadsHowItEnded) {
    using enum POI::POIType;
    Player& amy = world.AddPlayer("Amy", world.State().Guilds().At(2));
    const POI& base = *world.Map().TryGetPOI(ben.BaseHexPos());
    const POI mine({.Type = MiningSpot}), outpost({.Type = Outpost});

    // clang-format off
    const struct {
        const POI& place;
        CombatResult::CombatStatus status;
        Army attacker, defender;
        const char *toAttacker, *toDefender;  // none: nothing
    } cases[]{
        {base, AttackersWon, {ann, 5, 0, 1, "(t_rss_a=1660)"}, {ben, 0, 0, 9},
            "You won: 1,660 copper.", "Your base fell. They took 1,660 copper that you hadn't collected."},
        {base, AttackersWon, {ann, 5, 0, 0, "(t_rss_b=1,t_rss_d=20)"}, {amy, 0, 1, 9},
            "You won: 1 grain, 20 elixir.", "Your army was beaten. 1 is wounded."},
        {base, AttackersWon, {ann, 5, 0, 0, "(t_rss_a=900,t_rss_b=90,t_rss_d=20)"}, {ben, 0, 0, 9},
            "You won: 1,010 resources.", "Your base fell. They took 1,010 resources that you hadn't collected."},
        {base, AttackersWon, {ann, 5}, {ben, 0, 0, 9},
            "You won, but there was nothing to take.", "Your base fell, but nothing was taken."},
        {base, DefendersWon, {ann, 0, 7, 1400}, {ben, 3},
            "Your army was beaten. 7 are wounded.", "Your base held. 1,407 attackers fell."},
        {base, DefendersWon, {ann, 0, 0, 1}, {amy, 3},
            "Your army was beaten. Nobody survived.", "Your friend's base held. 1 attacker fell."},
        {base, DefendersWon, {ann, 4, 0, 0, "", true}, {ben, 0},
            nullptr, "Your base held. The attackers left."},
        {mine, AttackersWon, {ann, 5}, {ben, 0, 2, 0},
            "You won at the mine. 2 defenders fell.", "Your army was beaten. 2 are wounded."},
        {mine, DefendersWon, {ann, 0, 0, 2}, {ben, 3},
            "Your army was beaten. Nobody survived.", "Your army held the mine. 2 attackers fell."},
        {outpost, AttackersWon, {ann, 5}, {ben, 6, 0, 0, "", true},
            "You won at the outpost. The defenders left.", nullptr},
        {outpost, Unresolved, {ann, 5, 0, 1}, {ben, 6, 2, 0},
            "Your army gave up and lost 1 unit.", "Your army held the outpost. 1 attacker fell."},
        {base, Unresolved, {ann, 5}, {ben, 6},
            "Your army gave up.", "Your base held. The attackers left."},
    };
    // clang-format on
    for (const auto& [place, status, attacker, defender, toAttacker, toDefender] : cases) {
        std::vector<std::string> expected, heard;
        for (const char* const text : {toAttacker, toDefender})
            if (text) expected.emplace_back(text);
        End(place, status, attacker, defender);
        for (const auto& notification : world.TakeNotifications()) heard.push_back(notification.Text);
        EXPECT_EQ(heard, expected);
    }
}

TEST_F(NewsTest, AFullHospitalIsTold) {
    ann.GetStructureWithGuid(ann.GetFirstStructureWithRootId("b_hospital")->Id())
        ->SetConfig("b_hospital.1", world.Config().GetStructure("b_hospital.1"));
    UnitList& wounded = ann.Armies().Add(PlayerArmy::NewHospitalized(ann.Id())).Units();
    for (const char* const last :
         {"Your army was beaten. 50 are wounded.", "Your hospital is full. Heal the wounded."}) {
        wounded.Emplace(world.Config().GetArmyUnit("u_test.1"), 50);
        End(*world.Map().TryGetPOI(ben.BaseHexPos()), DefendersWon, {ann, 0, 50}, {ben, 1});
        EXPECT_EQ(HeardBy(ann).back(), last);
    }
}

TEST_F(NewsTest, TellsOfWorkThatIsDoneUnlessItIsSwitchedOff) {
    world.OnSecond([this] { News::Step(world); });
    const auto pass = [&](std::chrono::seconds span) {
        time.Step(span);
        world.Update();
    };
    Structure& barracks = *ann.GetStructureWithGuid(ann.GetFirstStructureWithRootId("b_barracks_unit2")->Id());
    const auto work = [&] {
        barracks.SetUpgradeFinishedAt(world.NowSeconds() + 10);
        PlayerArmy& batch = ann.Armies().Add(PlayerArmy::NewBuilt(ann.Id()));
        batch.SetStructureId(barracks.Id());
        batch.SetEffortEnded(world.Now() + Duration(20));
    };
    work();
    pass(9s);
    EXPECT_THAT(HeardBy(ann), IsEmpty());
    pass(60s);
    EXPECT_THAT(HeardBy(ann), ElementsAre("Barracks: the builders are done.", "Barracks: your units are trained."));

    ann.Settings().Set(PlayerSetting::PNBuiltUnitsReady, 0);
    work();
    pass(60s);
    EXPECT_THAT(HeardBy(ann), ElementsAre("Barracks: the builders are done."));
}

}  // namespace
}  // namespace Korrin::LocalServer
