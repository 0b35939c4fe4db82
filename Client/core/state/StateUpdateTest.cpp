/*
 * Plays against a local server and checks that the client's state matches the server's. AsSeenBy
 * writes either state down as named messages, cut to what one player may know, and Differences
 * compares the two sets byte by byte. The first test follows a new player and one march of his
 * step by step; the second lets computer players act for an hour of game time. As messages need
 * time to arrive, the tests wait with Until for both sides to agree.
 */
#include "Client/core/state/StateUpdate.h"

#include "Base/records/Codec.h"
#include "Client/core/Components.h"
#include "Client/core/TestGame.h"
#include "Client/core/state/StateUpdates.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Transport/ArmyExt.h"
#include "Engine/Transport/GuildExt.h"
#include "Engine/Transport/ItemCollectionExt.h"
#include "Engine/Transport/MapExt.h"
#include "Engine/Transport/POIExt.h"
#include "Engine/Transport/PlayerExt.h"
#include "Engine/Transport/UpgradableExt.h"
#include "LocalServer/world/Marches.h"

namespace Korrin::Client {
namespace {

using namespace Transport;

// Everything that this player may know, each thing as the bytes that would tell it.
using World = std::map<std::string, std::string>;

// The server knows more than the client, so both states go through the same cut for the same
// viewer. The viewer must be among the state's players, and the state must have a map.
World AsSeenBy(std::int64_t viewer, const Rules::GameState& state) {
    World world;
    // A name that comes twice keeps the later message, so names have to tell things apart.
    const auto add = [&](const std::string& name, const auto& message) { world[name] = Records::ToBytes(message); };
    // The owner sees the full army, guild mates a part meant for them, and others the least. The
    // same choice is made for both states, or equal armies would seem to differ.
    const auto addArmy = [&](const Rules::ArmyBase& army) {
        const Rules::Player& self = state.Players().At(viewer);
        const bool isMate = state.Players().At(army.PlayerId()).GuildId() == self.GuildId();
        add("army " + ToText(army.Id()), army.PlayerId() == viewer ? ArmyExt::ArmyToTransportFull(army)
                                         : isMate                  ? ArmyExt::ArmyToTransportGuild(army)
                                                                   : ArmyExt::ArmyToTransportPartial(army));
    };
    for (const auto [id, player] : state.Players())
        add("player " + ToText(player.PlayerName()),
            id == viewer ? PlayerExt::ToTransportFull(player) : PlayerExt::ToTransportPartial(player));
    for (const auto [id, guild] : state.Guilds()) add("guild " + guild.GuildName(), GuildExt::ToTransport(guild));
    for (const auto [id, army] : state.Armies()) addArmy(army);
    for (const auto [at, poi] : state.Map()->POIs())
        add(FormatText("{0} at {1},{2}", poi.ConfigID(), at.X, at.Y), POIExt::ToTransport(poi));
    add("land", MapExt::ToTransport(*state.Map()));

    const Rules::Player& self = state.Players().At(viewer);
    add("stock", InventoryExt::ToTransport(self.Inventory()));
    // Armies at home are kept with the player and not among those of the world, so they are added
    // separately.
    for (const Rules::PlayerArmy& army : self.Armies()) addArmy(army);
    for (const Rules::Structure& structure : self.Structures()) {
        auto message = StructureExt::ToTransport(structure);
        message.produced = message.collected_at = 0;  // each side counts it when somebody asks
        add("structure " + ToText(structure.Id()), message);
    }
    for (const Rules::Skill& skill : self.Skills()) add("skill " + skill.ConfigId(), SkillExt::ToTransport(skill));
    return world;
}

struct StateUpdateTest : TestGame {
    explicit StateUpdateTest(bool hasComputerPlayers = false) : TestGame(AddCoreComponents, hasComputerPlayers) {}

    // What one of the two knows, and the other doesn't know or knows otherwise.
    std::vector<std::string> Differences() {
        const World here = AsSeenBy(Core::Player().Id(), Core::GameState());
        const World there = AsSeenBy(Core::Player().Id(), server.World().State());
        std::vector<std::string> names;
        // Finds what differs or is only here; the second loop adds what is only there. Thus no
        // name is listed twice.
        for (const auto& [name, bytes] : here)
            if (const auto found = there.find(name); found == there.end() || found->second != bytes)
                names.push_back(name + (found == there.end() ? " is only here" : " differs"));
        for (const auto& [name, bytes] : there)
            if (!here.contains(name)) names.push_back(name + " is only there");
        return names;
    }
    bool IsAsAtServer() { return Differences().empty(); }
};

TEST_F(StateUpdateTest, TheWorldIsThatOfTheServerAndStaysSo) {
    EXPECT_THAT(Differences(), testing::IsEmpty());
    EXPECT_TRUE(StateUpdates::GetUpdatedPOIs().contains(Core::Player().BaseHexPos()));
    // Forgets the points that came with the login, so that the check below finds Ben's base alone.
    StateUpdates::ClearUpdatedPOIs();

    LocalServer::World& world = server.World();
    // Changes the server's world directly. The client can't know of it yet, which the next line
    // makes sure of; otherwise the wait after it would prove nothing.
    Rules::Player& ben = world.AddPlayer("Ben", world.AddGuild());
    EXPECT_FALSE(IsAsAtServer());
    EXPECT_TRUE(Until([&] { return IsAsAtServer(); }));
    EXPECT_THAT(StateUpdates::GetUpdatedPOIs(), testing::ElementsAre(ben.BaseHexPos()));

    Rules::UnitList units;
    units.Emplace(world.Config().GetArmyUnit("u_truck.1"), 1);
    const std::vector<std::string> heroes{"u_trader.1"};
    const Guid army = LocalServer::Marches::Send(world, ben, Core::Player().BaseHexPos(), units, heroes).Id();
    EXPECT_TRUE(Until([&] { return Core::GameState().Armies().Contains(army); }));
    clock.Step(std::chrono::hours(1));
    // Asks for both at once: the army has to be gone here, and whatever its march changed has to
    // be the same on both sides.
    EXPECT_TRUE(Until([&] { return !Core::GameState().Armies().Contains(army) && IsAsAtServer(); }));
    // The army is no longer in the state, but it is still listed among the updated ones.
    EXPECT_THAT(StateUpdates::GetUpdatedArmies(), testing::Contains(army));
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

struct BusyWorldTest : StateUpdateTest {
    BusyWorldTest() : StateUpdateTest(true) {}
};

// Others dig, scout and raid meanwhile.
TEST_F(BusyWorldTest, IsTheSameHereAndAtTheServer) {
    // Gathers the ids of all armies seen, as a measure of how much went on.
    std::set<Guid> armies;
    // Twelve steps of 5 seconds make a minute, and 60 of these an hour. The states are compared
    // once a minute.
    for (int minute = 1; minute <= 60; ++minute) {
        for (int i = 0; i < 12; ++i) {
            clock.Step(std::chrono::seconds(5));
            Step();
            // Looks after each step, since an army may come and go between two comparisons.
            for (const auto [id, army] : Core::GameState().Armies()) armies.insert(id);
        }
        EXPECT_TRUE(Until([&] { return IsAsAtServer(); })) << testing::PrintToString(Differences());
        // A difference that stays would be reported again for each minute that is left, after
        // another wait.
        if (HasFailure()) break;
    }
    // In a world where nothing happens both sides would agree easily, so the test also demands
    // that more than ten armies were seen.
    EXPECT_GT(armies.size(), 10u);
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client
