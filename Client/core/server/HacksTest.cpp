// What the wishes of developers do in the real game: a row for each. Whoever adds one to Hacks.h adds it here.
#include "Client/core/server/Hacks.h"

#include <set>

#include "Client/core/Components.h"
#include "Client/core/TestGame.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/CapabilityOps.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Transport/contracts/GameMessages.h"
#include "LocalServer/player/GameLink.h"

namespace Korrin::Client {
namespace {

using namespace Rules;
using LocalServer::GameLink;

// A player in the middle of the game, and a neighbour who hears what the server tells others.
struct HacksTest : TestGame {
    HacksTest() : TestGame(AddCoreComponents) {
        EXPECT_TRUE(See([&] { return link.Connection().State() == GameLink::BLPConnection::ConnState::Established; }));
        const auto loading = link.Call(Transport::CmdLoad{.language = "en"});
        EXPECT_TRUE(See([&] { return loading.Done(); }));
    }
    template <class Condition>
    bool See(Condition condition) {
        return Until([&] {
            link.Update();
            return condition();
        });
    }
    Player& Neighbour() { return *server.World().FindPlayer(login.user_id.value()); }

    using TestGame::PlayerAtServer;
    using TestGame::server;
    const Protobuf::Login::LoginResponse login = server.Login({.identifiers = {{.verification = "another device"}}});
    GameLink link{Login::Client::LoginExt::GetConnectParams(login)};
    std::set<std::string_view> heard;  // by the neighbour
    Subscription hearing = link.Connection().OnMessage.Subscribe(
        [this](const ServerFramework::AnyMessage& message, const auto&) { heard.insert(message.type->name); });
};

// ---- what the player's client knows ----

const Player& Self() { return Core::Player(); }
int Items(std::string_view id) { return Self().Inventory().Num(id); }
int Resources() {
    int sum = 0;
    for (const std::string_view id : Strings::ITEM_ALL_RESOURCES) sum += Items(id);
    return sum;
}
int UnitsIn(const PlayerArmy* army) { return army ? ArmyExt::CountUnits(army->Units()) : 0; }
const Structure& Building(std::string_view rootId) { return *Self().GetHighestLevelStructureWithRootId(rootId); }

template <CapabilityEffect Effect>
bool IsSuper(HacksTest&) {
    return CapabilityOps::GetCapabilityIntValue(Core::Config(), Self(), Effect) > 100;
}

// Whether these are what everybody begins with.
template <class Upgradables>
bool AreGranted(HacksTest& game, PlayerSetupType type, const Upgradables& upgradables) {
    std::vector<std::string> granted, held;
    for (const auto& [id, grant] : game.server.World().Config().PlayerSetup)
        if (grant->Type == type) granted.push_back(grant->Key);
    for (const auto& upgradable : upgradables) held.push_back(upgradable.ConfigId());
    return std::ranges::is_permutation(held, granted);
}

// ---- what there is to do ----

void Upgrade(HacksTest& game) {
    ServerCmds::Upgrade(Building("b_hospital"));
    ServerCmds::Upgrade(Building("b_town_hall"));
    EXPECT_TRUE(game.See([] { return UpgradeOps::NumStructureUpgradesInProgress(Self()) == 2; }));
}
void BuildHospital(HacksTest& game) {
    ServerCmds::GetNow(Building("b_hospital"), Items("t_hc"));
    EXPECT_TRUE(game.See([] { return Building("b_hospital").Level() == 1; }));
}
void Train(HacksTest& game) {
    UnitList units;
    units.Emplace(Core::Config().GetArmyUnit("u_test.1"), 10);
    ServerCmds::BuildUnits(units, Building("b_barracks_unit2").Id());
    EXPECT_TRUE(game.See([] { return Self().GetArmyOfType(PlayerArmyType::Built) != nullptr; }));
}
void March(HacksTest& game) {
    UnitList units;
    units.Emplace(Core::Config().GetArmyUnit("u_truck.1"), 5);
    ServerCmds::SendArmy(game.Neighbour().BaseHexPos(), units, {"u_rambo.1"});
    EXPECT_TRUE(game.See([] { return !Core::GameState().Armies().Empty(); }));
}
template <auto Send>
void After(HacksTest& game) {
    Send();
    EXPECT_TRUE(game.See([] { return !ServerCmds::IsAnyCommandPending(); }));
}

// ---- the wishes ----

struct Wish {
    std::string_view name;
    void (*send)();
    bool (*isFulfilled)(HacksTest&);
    void (*before)(HacksTest&) = [](HacksTest&) {};
    std::string_view neighbourHears = {};  // none: it is nobody else's business
};
void PrintTo(const Wish& wish, std::ostream* out) { *out << wish.name; }

const Wish ofTheInventory[]{
    {"ClearHC", Hacks::ClearHC, [](HacksTest&) { return Items("t_hc") == 0 && Resources() > 0; }},
    {"ClearRSS", Hacks::ClearRSS, [](HacksTest&) { return Items("t_hc") > 0 && Resources() == 0; }},
    {"ClearInventory", Hacks::ClearInventory, [](HacksTest&) { return Self().Inventory().IsEmpty(); }},
    {"GetHC", Hacks::GetHC, [](HacksTest&) { return Items("t_hc") == 6000; }},
    {"GetResources", Hacks::GetResources, [](HacksTest&) { return Resources() > 200'000; }},
    {"GetItems", Hacks::GetItems,
     [](HacksTest&) { return Items("t_recall_instant") == 11 && Items("t_set_name") == 10; }},
    {"GetArmySpeedups", Hacks::GetArmySpeedups, [](HacksTest&) { return Items("t_army_speedup_50") == 1; }},
};

const Wish ofTheBase[]{
    {"GetAllStructures", Hacks::GetAllStructures,
     [](HacksTest&) {
         return std::ranges::all_of(Self().Structures(), [](const Structure& each) { return each.Level() == 9; });
     },
     Upgrade},
    {"ClearStructures", Hacks::ClearStructures,
     [](HacksTest& game) {
         return AreGranted(game, PlayerSetupType::Structure, Self().Structures()) && Self().Armies().Count() == 1 &&
                UpgradeOps::NumStructureUpgradesInProgress(Self()) == 0 && UnitsIn(Self().GetBaseArmy()) == 35;
     },
     [](HacksTest& game) {
         BuildHospital(game);
         ServerCmds::Upgrade(Building("b_town_hall"));
         Train(game);
     }},
    {"ClearBoosts", Hacks::ClearBoosts, [](HacksTest&) { return Self().Boosts().Empty(); },
     [](HacksTest& game) {
         const auto& boost = game.server.World().Config().GetBoost("bu_production_speed_3600");
         game.PlayerAtServer().Boosts().Emplace(boost, Core::Now(), 3600);
         EXPECT_TRUE(game.See([] { return Self().Boosts().Count() == 1; }));
     }},
    {"FullProduction", Hacks::FullProduction,
     [](HacksTest&) {
         return StructureOps::ProductionAtLimitTime(Core::Config(), Self(), Core::Now()) <= Core::Now();
     }},
    {"CompleteUpgrades", Hacks::CompleteUpgrades,
     [](HacksTest&) { return Building("b_hospital").Level() == 1 && Building("b_town_hall").Level() == 2; }, Upgrade},
    {"SkipTimers", Hacks::SkipTimers,
     [](HacksTest& game) {
         return UpgradeOps::IsUpgradeFinished(Building("b_town_hall"), Core::Now()) &&
                UnitOps::EffortTimeLeft(*Self().GetArmyOfType(PlayerArmyType::Built), Core::TimeNow()) ==
                    Duration::Zero &&
                ArmyOps::AnyPlayerArmiesInPOI(Core::GameState(), game.Neighbour().BaseHexPos(), Self().Id());
     },
     [](HacksTest& game) {
         Upgrade(game);
         Train(game);
         March(game);
     },
     "MsgUpdateArmies"},
};

const Wish ofSkills[]{
    {"GetSuperMiningSpeed", Hacks::GetSuperMiningSpeed, IsSuper<CapabilityEffect::MiningSpeed>},
    {"GetSuperArmyLoad", Hacks::GetSuperArmyLoad, IsSuper<CapabilityEffect::ArmyLoad>},
    {"GetSuperArmySpeed", Hacks::GetSuperArmySpeed, IsSuper<CapabilityEffect::ArmySpeed>},
    {"GetSuperArmySize", Hacks::GetSuperArmySize, IsSuper<CapabilityEffect::MaxArmySize>},
    {"GetSuperMaxUnits", Hacks::GetSuperMaxUnits,
     [](HacksTest&) { return PlayerOps::MaxUnits(Core::Config(), Self()) > 100'000; }},
    {"GetSuperHospitalSize", Hacks::GetSuperHospitalSize, IsSuper<CapabilityEffect::HospitalLimit>},
    {"GetSuperProductionSpeed", Hacks::GetSuperProductionSpeed,
     [](HacksTest& game) {
         // What the player sees there is what comes out.
         const auto waiting = [](const Player& player) {
             return StructureOps::ProductionAt(Core::Config(), player, "t_rss_a", Core::Now());
         };
         return waiting(Self()) > 1000 && waiting(Self()) == waiting(game.PlayerAtServer());
     }},
    {"GetAllSkills", Hacks::GetAllSkills,
     [](HacksTest&) { return Self().Skills().Count() == 5 && Self().GetSkillWithConfigId("sk_mining_speed_1.5"); }},
    {"ClearSkills", Hacks::ClearSkills,
     [](HacksTest& game) { return AreGranted(game, PlayerSetupType::Skill, Self().Skills()); },
     After<Hacks::GetAllSkills>},
    {"GetAllHeroSkills", Hacks::GetAllHeroSkills,
     [](HacksTest&) {
         return std::ranges::all_of(Self().GetBaseArmy()->Heroes(), [](const Hero& hero) {
             return std::ranges::all_of(hero.Skills(),
                                        [](const HeroSkill& skill) { return skill.Config->Level() == 5; });
         });
     }},
    {"GetAllArmyUnitSkills", Hacks::GetAllArmyUnitSkills,
     [](HacksTest&) { return Self().GetArmyUnitSkillWithConfigId("u_sniper.2") != nullptr; }},
};

const Wish ofArmies[]{
    {"GetUnits", Hacks::GetUnits, [](HacksTest&) { return UnitsIn(Self().GetBaseArmy()) == 25 + 12 * 50; }},
    {"ClearBaseArmy", Hacks::ClearBaseArmy,
     [](HacksTest&) { return UnitsIn(Self().GetBaseArmy()) == 0 && !Self().GetBaseArmy()->Heroes().Empty(); }},
    {"HospitalizeBaseArmy", Hacks::HospitalizeBaseArmy,
     [](HacksTest&) { return UnitsIn(Self().GetBaseArmy()) == 0 && UnitsIn(Self().GetHospitalizedArmy()) == 25; },
     BuildHospital},
    {"ClearHospital", Hacks::ClearHospital, [](HacksTest&) { return !Self().GetHospitalizedArmy(); },
     [](HacksTest& game) {
         BuildHospital(game);
         After<Hacks::HospitalizeBaseArmy>(game);
         ServerCmds::HealUnits(Self().GetHospitalizedArmy()->Units());
         EXPECT_TRUE(game.See([] { return Self().GetHealedArmy() != nullptr; }));
     }},
};

struct EachHack : HacksTest, testing::WithParamInterface<Wish> {};

TEST_P(EachHack, DoesAtOnceWhatItsNameSays) {
    const Wish& wish = GetParam();
    wish.before(*this);
    See([] { return !ServerCmds::IsAnyCommandPending(); });
    heard.clear();
    wish.send();
    EXPECT_TRUE(See([&] { return wish.isFulfilled(*this); }));
    EXPECT_TRUE(See([] { return !ServerCmds::IsAnyCommandPending(); }));
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::Invalid) << "the server has refused something";
    if (wish.neighbourHears.empty())
        EXPECT_THAT(heard, testing::IsEmpty());
    else
        EXPECT_THAT(heard, testing::Contains(wish.neighbourHears));
}
constexpr auto nameOf = [](const auto& wish) { return std::string(wish.param.name); };
INSTANTIATE_TEST_SUITE_P(Inventory, EachHack, testing::ValuesIn(ofTheInventory), nameOf);
INSTANTIATE_TEST_SUITE_P(Base, EachHack, testing::ValuesIn(ofTheBase), nameOf);
INSTANTIATE_TEST_SUITE_P(Skills, EachHack, testing::ValuesIn(ofSkills), nameOf);
INSTANTIATE_TEST_SUITE_P(Armies, EachHack, testing::ValuesIn(ofArmies), nameOf);

// ---- what can't be done ----

void GetUnits(std::string id, std::int32_t amount) {
    UnitList units;
    units.Emplace(std::move(id), amount);
    ServerCmds::HackGetUnits(units);
}

// Before it clears or gives anything.
TEST_F(HacksTest, TellsWhatIsNotPossibleAndChangesNothing) {
    struct Refusal {
        void (*send)();
        std::string_view says = "That isn't possible.";
    };
    const Refusal refusals[]{
        {[] { ServerCmds::HackClear("everything"); }},
        {[] { ServerCmds::HackGetAllSkills("magic"); }},
        {[] { ServerCmds::HackGetSkill("sk_magic"); }},
        {[] { ServerCmds::HackGetSkill("sk_mining_speed_1.6"); }},
        {[] { ServerCmds::HackGetSkill("sk_hero_attack.5"); }},
        {[] { ServerCmds::HackProduction("no_production"); }},
        {[] { ServerCmds::HackInventory(false, false, true, ItemCollection("(t_hc=10,t_magic=1)")); }},
        {[] { ServerCmds::HackInventory(false, false, true, ItemCollection("(t_hc=2000000000)")); }},
        {[] { GetUnits("u_unicorn.1", 1); }},
        {[] { GetUnits("u_sniper.3", 1); }},
        {[] { GetUnits("u_sniper.1", -1); }},
        {[] { GetUnits("u_sniper.1", 2'000'000'000); }},
        {Hacks::HospitalizeBaseArmy, "Build this first."},
    };
    const auto state = [&] {
        const Player& player = PlayerAtServer();
        return FormatText("{0} {1} {2}", player.Inventory(), player.GetBaseArmy()->ToString(), player.Skills().Count());
    };
    const std::string before = state();
    for (const Refusal& refusal : refusals) {
        refusal.send();
        EXPECT_TRUE(See([&] { return hand.Sees(refusal.says); })) << &refusal - refusals;
        hand.Tap("Reload");
    }
    EXPECT_EQ(state(), before);
}

}  // namespace
}  // namespace Korrin::Client
