// What the wishes of developers do in the real game: a row for each. Whoever adds one to Hacks.h adds it here.
#include "Client/core/server/Hacks.h"

#include <set>

#include "Client/core/TestNeighbour.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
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
#include "Engine/Core/world/GuildOps.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Transport/contracts/HackMessages.h"

namespace Korrin::Client {
namespace {

using namespace Rules;

// Where the wishes come true.
struct Ground : TestNeighbour {
    using TestNeighbour::clock;
    using TestNeighbour::NeighbourAtServer;
    using TestNeighbour::PlayerAtServer;
    using TestNeighbour::server;
    using TestNeighbour::Until;

    std::set<std::string_view> heard;  // by the neighbour
    const Subscription hearing = neighbour.Connection().OnMessage.Subscribe(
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
bool IsSuper(Ground&) {
    return CapabilityOps::GetCapabilityIntValue(Core::Config(), Self(), Effect) > 100;
}

// Whether these are what everybody begins with.
template <class Upgradables>
bool AreGranted(Ground& ground, PlayerSetupType type, const Upgradables& upgradables) {
    std::vector<std::string> granted, held;
    for (const auto& [id, grant] : ground.server.World().Config().PlayerSetup)
        if (grant->Type == type) granted.push_back(grant->Key);
    for (const auto& upgradable : upgradables) held.push_back(upgradable.ConfigId());
    return std::ranges::is_permutation(held, granted);
}

// ---- what there is to do ----

void Upgrade(Ground& ground) {
    ServerCmds::Upgrade(Building("b_hospital"));
    ServerCmds::Upgrade(Building("b_town_hall"));
    EXPECT_TRUE(ground.Until([] { return UpgradeOps::NumStructureUpgradesInProgress(Self()) == 2; }));
}
void BuildHospital(Ground& ground) {
    ServerCmds::GetNow(Building("b_hospital"), Items("t_hc"));
    EXPECT_TRUE(ground.Until([] { return Building("b_hospital").Level() == 1; }));
}
void Train(Ground& ground) {
    UnitList units;
    units.Emplace(Core::Config().GetArmyUnit("u_test.1"), 10);
    ServerCmds::BuildUnits(units, Building("b_barracks_unit2").Id());
    EXPECT_TRUE(ground.Until([] { return Self().GetArmyOfType(PlayerArmyType::Built) != nullptr; }));
}
void March(Ground& ground, HexPos target) {
    UnitList units;
    units.Emplace(Core::Config().GetArmyUnit("u_truck.1"), 5);
    ServerCmds::SendArmy(target, units, {"u_rambo.1"});
    EXPECT_TRUE(ground.Until([] { return !Core::GameState().Armies().Empty(); }));
}
void March(Ground& ground) { March(ground, ground.NeighbourAtServer().BaseHexPos()); }
template <auto Send>
void After(Ground& ground) {
    Send();
    EXPECT_TRUE(ground.Until([] { return !ServerCmds::IsAnyCommandPending(); }));
}

// ---- others, and the land ----

using POIType = POI::POIType;
using Transport::OutpostOccupier;

template <POIType Type>
const POI& First() {
    for (const auto [position, poi] : Core::Map().POIs())
        if (poi.Type() == Type) return poi;
    throw Failure("There is no such place");
}
HexPos Home() { return Self().BaseHexPos(); }
bool IsFriend(const Player& player) { return player.GuildId() == Self().GuildId(); }

// Armies or scouts on their way there.
int Coming(HexPos target, bool friends, OutArmyType type = OutArmyType::Traveling) {
    int count = 0;
    for (const auto [id, army] : Core::GameState().Armies())
        count += army.TargetHexPos() == target && army.Type() == type && army.PlayerId() != Self().Id() &&
                 IsFriend(Core::GameState().Players().At(army.PlayerId())) == friends;
    return count;
}
int Shields() {
    int count = 0;
    for (const auto [position, poi] : Core::Map().POIs()) count += poi.HasEffect(POI::POIEffect::Shield);
    return count;
}

// An army of the player is there.
template <POIType Type>
void Settle(Ground& ground) {
    March(ground, First<Type>().HexPos());
    Hacks::ArmiesToTarget();
    EXPECT_TRUE(ground.Until(
        [] { return ArmyOps::AnyPlayerArmiesInPOI(Core::GameState(), First<Type>().HexPos(), Self().Id()); }));
}
void Conquer(Ground& ground) {
    Settle<POIType::Outpost>(ground);
    Hacks::ElapseOutpostContests(OutpostOccupier::Self);
    EXPECT_TRUE(ground.Until([] { return Shields() == 1; }));
}
// The player's guild has it, and nobody is there.
void Inherit(Ground& ground) {
    ground.server.World().Map().POIs().At(First<POIType::Outpost>().HexPos()).SetGuildId(Self().GuildId());
}

// ---- the wishes ----

void Nothing(Ground&) {}

struct Wish {
    std::string_view name;
    void (*send)();
    bool (*isFulfilled)(Ground&);
    void (*before)(Ground&) = Nothing;
    std::string_view neighbourHears = {};  // none: it is nobody else's business
};
void PrintTo(const Wish& wish, std::ostream* out) { *out << wish.name; }

const Wish ofTheInventory[]{
    {"ClearHC", Hacks::ClearHC, [](Ground&) { return Items("t_hc") == 0 && Resources() > 0; }},
    {"ClearRSS", Hacks::ClearRSS, [](Ground&) { return Items("t_hc") > 0 && Resources() == 0; }},
    {"ClearInventory", Hacks::ClearInventory, [](Ground&) { return Self().Inventory().IsEmpty(); }},
    {"GetHC", Hacks::GetHC, [](Ground&) { return Items("t_hc") == 6000; }},
    {"GetResources", Hacks::GetResources, [](Ground&) { return Resources() > 200'000; }},
    {"GetItems", Hacks::GetItems, [](Ground&) { return Items("t_recall_instant") == 11 && Items("t_set_name") == 10; }},
    {"GetArmySpeedups", Hacks::GetArmySpeedups, [](Ground&) { return Items("t_army_speedup_50") == 1; }},
};

const Wish ofTheBase[]{
    {"GetAllStructures", Hacks::GetAllStructures,
     [](Ground&) {
         // With all that they train.
         return std::ranges::all_of(Self().Structures(), [](const Structure& each) { return each.Level() == 9; }) &&
                Self().GetArmyUnitSkillWithConfigId("u_sniper.2");
     },
     Upgrade},
    {"ClearStructures", Hacks::ClearStructures,
     [](Ground& ground) {
         return AreGranted(ground, PlayerSetupType::Structure, Self().Structures()) && Self().Armies().Count() == 1 &&
                UpgradeOps::NumStructureUpgradesInProgress(Self()) == 0 && UnitsIn(Self().GetBaseArmy()) == 35;
     },
     [](Ground& ground) {
         BuildHospital(ground);
         ServerCmds::Upgrade(Building("b_town_hall"));
         Train(ground);
     }},
    {"ClearBoosts", Hacks::ClearBoosts, [](Ground&) { return Self().Boosts().Empty(); },
     [](Ground& ground) {
         const auto& boost = ground.server.World().Config().GetBoost("bu_production_speed_3600");
         ground.PlayerAtServer().Boosts().Emplace(boost, Core::Now(), 3600);
         EXPECT_TRUE(ground.Until([] { return Self().Boosts().Count() == 1; }));
     }},
    {"FullProduction", Hacks::FullProduction,
     [](Ground&) { return StructureOps::ProductionAtLimitTime(Core::Config(), Self(), Core::Now()) <= Core::Now(); }},
    {"CompleteUpgrades", Hacks::CompleteUpgrades,
     [](Ground&) { return Building("b_hospital").Level() == 1 && Building("b_town_hall").Level() == 2; }, Upgrade},
    {"SkipTimers", Hacks::SkipTimers,
     [](Ground& ground) {
         return UpgradeOps::IsUpgradeFinished(Building("b_town_hall"), Core::Now()) &&
                UnitOps::EffortTimeLeft(*Self().GetArmyOfType(PlayerArmyType::Built), Core::TimeNow()) ==
                    Duration::Zero &&
                ArmyOps::AnyPlayerArmiesInPOI(Core::GameState(), ground.NeighbourAtServer().BaseHexPos(), Self().Id());
     },
     [](Ground& ground) {
         Upgrade(ground);
         Train(ground);
         March(ground);
     },
     "MsgUpdateArmies"},
};

const Wish ofSkills[]{
    {"GetSuperMiningSpeed", Hacks::GetSuperMiningSpeed, IsSuper<CapabilityEffect::MiningSpeed>},
    {"GetSuperArmyLoad", Hacks::GetSuperArmyLoad, IsSuper<CapabilityEffect::ArmyLoad>},
    {"GetSuperArmySpeed", Hacks::GetSuperArmySpeed, IsSuper<CapabilityEffect::ArmySpeed>},
    {"GetSuperArmySize", Hacks::GetSuperArmySize, IsSuper<CapabilityEffect::MaxArmySize>},
    {"GetSuperMaxUnits", Hacks::GetSuperMaxUnits,
     [](Ground&) { return PlayerOps::MaxUnits(Core::Config(), Self()) > 100'000; }},
    {"GetSuperHospitalSize", Hacks::GetSuperHospitalSize, IsSuper<CapabilityEffect::HospitalLimit>},
    {"GetSuperProductionSpeed", Hacks::GetSuperProductionSpeed,
     [](Ground&) { return StructureOps::ProductionSpeed(Core::Config(), Self(), Building("b_resource_a")) > 100'000; }},
    {"GetAllSkills", Hacks::GetAllSkills,
     [](Ground&) { return Self().Skills().Count() == 5 && Self().GetSkillWithConfigId("sk_mining_speed_1.5"); }},
    {"ClearSkills", Hacks::ClearSkills,
     [](Ground& ground) { return AreGranted(ground, PlayerSetupType::Skill, Self().Skills()); },
     After<Hacks::GetAllSkills>},
    {"GetAllHeroSkills", Hacks::GetAllHeroSkills,
     [](Ground&) {
         return std::ranges::all_of(Self().GetBaseArmy()->Heroes(), [](const Hero& hero) {
             return std::ranges::all_of(hero.Skills(),
                                        [](const HeroSkill& skill) { return skill.Config->Level() == 5; });
         });
     }},
    {"GetAllArmyUnitSkills", Hacks::GetAllArmyUnitSkills,
     [](Ground&) { return Self().GetArmyUnitSkillWithConfigId("u_sniper.2") != nullptr; }},
};

const Wish ofArmies[]{
    {"GetUnits", Hacks::GetUnits, [](Ground&) { return UnitsIn(Self().GetBaseArmy()) == 25 + 12 * 50; }},
    {"ClearBaseArmy", Hacks::ClearBaseArmy,
     [](Ground&) { return UnitsIn(Self().GetBaseArmy()) == 0 && !Self().GetBaseArmy()->Heroes().Empty(); }},
    {"HospitalizeBaseArmy", Hacks::HospitalizeBaseArmy,
     [](Ground&) { return UnitsIn(Self().GetBaseArmy()) == 0 && UnitsIn(Self().GetHospitalizedArmy()) == 25; },
     BuildHospital},
    {"ClearHospital", Hacks::ClearHospital, [](Ground&) { return !Self().GetHospitalizedArmy(); },
     [](Ground& ground) {
         BuildHospital(ground);
         After<Hacks::HospitalizeBaseArmy>(ground);
         ServerCmds::HealUnits(Self().GetHospitalizedArmy()->Units());
         EXPECT_TRUE(ground.Until([] { return Self().GetHealedArmy() != nullptr; }));
     }},
};

const Wish ofOthers[]{
    {"AttackMe", Hacks::AttackMe, [](Ground&) { return Coming(Home(), false) == 1; }, Nothing, "MsgUpdateArmies"},
    {"AttackMe_Guild2", Hacks::AttackMe_Guild2,
     [](Ground& ground) {
         for (const auto [id, army] : Core::GameState().Armies()) {
             const Player& attacker = Core::GameState().Players().At(army.PlayerId());
             return !IsFriend(attacker) && attacker.GuildId() != ground.NeighbourAtServer().GuildId();
         }
         return false;
     },
     Nothing, "MsgUpdateArmies"},
    {"AttackMe50", Hacks::AttackMe50,  // all of two guilds but the neighbour, who is his own master
     [](Ground&) { return Coming(Home(), false) == 2 * GuildOps::MAX_MEMBERS - 1; }, Nothing, "MsgUpdateArmies"},
    {"ReinforceMe", Hacks::ReinforceMe, [](Ground&) { return Coming(Home(), true) == 1; }, Nothing, "MsgUpdateArmies"},
    {"ReinforceMe50", Hacks::ReinforceMe50,  // as many as the guild has
     [](Ground&) { return Coming(Home(), true) == GuildOps::MAX_MEMBERS - 1; }, Nothing, "MsgUpdateArmies"},
    {"ScoutMe", Hacks::ScoutMe, [](Ground&) { return Coming(Home(), false, OutArmyType::Scout) == 1; }, Nothing,
     "MsgUpdateArmies"},
    {"ScoutMe50", Hacks::ScoutMe50, [](Ground&) { return Coming(Home(), false, OutArmyType::Scout) == 50; }, Nothing,
     "MsgUpdateArmies"},
    {"AttackMyMine", Hacks::AttackMyMine,
     [](Ground&) { return Coming(First<POIType::MiningSpot>().HexPos(), false) == 1; }, Settle<POIType::MiningSpot>,
     "MsgUpdateArmies"},
    {"AttackMyOutpost", Hacks::AttackMyOutpost,
     [](Ground&) { return Coming(First<POIType::Outpost>().HexPos(), false) == 1; }, Settle<POIType::Outpost>,
     "MsgUpdateArmies"},
    {"ReinforceMyOutpost", Hacks::ReinforceMyOutpost,
     [](Ground&) { return Coming(First<POIType::Outpost>().HexPos(), true) == 1; }, Settle<POIType::Outpost>,
     "MsgUpdateArmies"},
    {"ArmiesToTarget", Hacks::ArmiesToTarget,
     [](Ground& ground) {
         return ArmyOps::AnyPlayerArmiesInPOI(Core::GameState(), ground.NeighbourAtServer().BaseHexPos(), Self().Id());
     },
     March, "MsgUpdateArmies"},
};

template <auto Do, OutpostOccupier Whose>
void Outposts() {
    Do(Whose);
}
const Wish ofOutposts[]{
    {"ElapseOutpostContests", Outposts<Hacks::ElapseOutpostContests, OutpostOccupier::Anyone>,
     [](Ground&) { return First<POIType::Outpost>().GuildId() == Self().GuildId(); }, Settle<POIType::Outpost>,
     "MsgUpdateMap"},
    {"ResetOutpostContests", Outposts<Hacks::ResetOutpostContests, OutpostOccupier::Self>,
     [](Ground&) {
         const auto* const contest = First<POIType::Outpost>().TryGetContestProgress(Self().GuildId());
         return *contest->StartedAt() + contest->Remaining() > Core::TimeNow() + Duration(50);
     },
     [](Ground& ground) {
         Settle<POIType::Outpost>(ground);
         ground.clock.Step(std::chrono::seconds(30));
     },
     "MsgUpdatePOIs"},
    {"OpenMyOutposts", Outposts<Hacks::OpenOutposts, OutpostOccupier::Self>, [](Ground&) { return Shields() == 0; },
     Conquer, "MsgUpdatePOIs"},
    {"CloseOurOutposts", Outposts<Hacks::CloseOutposts, OutpostOccupier::MyGuild>,
     [](Ground&) { return Shields() == 1; }, Inherit, "MsgUpdatePOIs"},
    // Whoever is about to take one goes home.
    {"CloseAllOutposts", Outposts<Hacks::CloseOutposts, OutpostOccupier::Anyone>,
     [](Ground&) { return Shields() > 50 && Core::GameState().Armies().begin().operator*().second.IsReturning(); },
     Settle<POIType::Outpost>, "MsgUpdatePOIs"},
};

struct HacksTest : Ground, testing::WithParamInterface<Wish> {};

TEST_P(HacksTest, FulfilsAWishAtOnce) {
    const Wish& wish = GetParam();
    wish.before(*this);
    Until([] { return !ServerCmds::IsAnyCommandPending(); });
    heard.clear();
    wish.send();
    EXPECT_TRUE(Until([&] { return wish.isFulfilled(*this); }));
    EXPECT_TRUE(Until([] { return !ServerCmds::IsAnyCommandPending(); }));
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::Invalid) << "the server has refused something";
    if (wish.neighbourHears.empty())
        EXPECT_THAT(heard, testing::IsEmpty());
    else
        EXPECT_THAT(heard, testing::Contains(wish.neighbourHears));
}
constexpr auto nameOf = [](const auto& wish) { return std::string(wish.param.name); };
INSTANTIATE_TEST_SUITE_P(Inventory, HacksTest, testing::ValuesIn(ofTheInventory), nameOf);
INSTANTIATE_TEST_SUITE_P(Base, HacksTest, testing::ValuesIn(ofTheBase), nameOf);
INSTANTIATE_TEST_SUITE_P(Skills, HacksTest, testing::ValuesIn(ofSkills), nameOf);
INSTANTIATE_TEST_SUITE_P(Armies, HacksTest, testing::ValuesIn(ofArmies), nameOf);
INSTANTIATE_TEST_SUITE_P(Others, HacksTest, testing::ValuesIn(ofOthers), nameOf);
INSTANTIATE_TEST_SUITE_P(Outposts, HacksTest, testing::ValuesIn(ofOutposts), nameOf);

// ---- what can't be done ----

void GetUnits(std::string id, std::int32_t amount) {
    UnitList units;
    units.Emplace(std::move(id), amount);
    ServerCmds::HackGetUnits(units);
}

struct RefusedHacks : Ground {};

// Nothing is cleared or given before.
TEST_F(RefusedHacks, SayWhyAndChangeNothing) {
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
        EXPECT_TRUE(Until([&] { return hand.Sees(refusal.says); })) << &refusal - refusals;
        hand.Tap("Reload");
    }
    EXPECT_EQ(state(), before);
}

}  // namespace
}  // namespace Korrin::Client
