/*
 * Checks that persisting a game state reaches the right repositories, using stores that count
 * writes instead of keeping them. The writers share one Counts map, whose keys join the entity's
 * type name with the operation. One test fills a world with an entity for each repository,
 * persists it, and then looks at what later calls write. The other leaves a dependency out and
 * checks which name the error gives.
 */
#include "Engine/Core/store/GameStateDatabase.h"

#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/army/ScoutReport.h"
#include "Engine/Core/army/ScoutReportInfo.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Reward.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"

namespace Korrin::Engine::Core {
namespace {

// Counts what is written, by kind: "PlayerArmy created".
using Counts = std::map<std::string, int>;

// Implements the three writes that the repositories have in common. Interface is the repository
// type that the database asks for, and Entity is the type that its writes take and that the counts
// are kept under. Interfaces with reads of their own get a derived class below.
template <class Interface, class Entity>
class Writer : public Interface {
public:
    // Keeps a reference, so the map must outlive the writer.
    explicit Writer(Counts& counts) : m_counts(counts) {}
    void Create(const Entity&) override { Count("created"); }
    void Update(const Entity&) override { Count("updated"); }
    void Delete(const Entity&) override { Count("deleted"); }

protected:
    // Being noreturn, it can be the whole body of a function that returns a Task. Those bodies
    // contain no co_await or co_return, so they are no coroutines and the exception leaves the
    // call itself, not the task.
    [[noreturn]] static void CantRead() { throw NotSupported("This store is only written"); }

private:
    // The operator[] starts a missing key at 0, so the first write of a kind makes it 1. What was
    // not written has no entry, which is why the tests can use size() and empty().
    void Count(const char* what) { ++m_counts[ObjectModel::TypeName(typeid(Entity)) + " " + what]; }
    Counts& m_counts;
};

// Adds the reads of data that belongs to a player, where Item is what one player has: a list, an
// inventory or the player itself.
template <class Interface, class Entity, class Item>
class PlayerPartWriter : public Writer<Interface, Entity> {
public:
    using Writer<Interface, Entity>::Writer;
    // Needs this-> because the base class depends on template parameters, and a plain name would
    // not be looked up in it. The classes below that are no templates do without.
    Task<OrderedMap<std::int64_t, Item>> ReadAsync(std::int64_t, std::int64_t) override { this->CantRead(); }
    Task<Item> ReadForPlayerAsync(std::int64_t) override { this->CantRead(); }
};
template <class Entity>
using PlayerListWriter = PlayerPartWriter<IPlayerListRepository<Entity>, Entity, EntityVector<Entity>>;

using InventoryWriter =
    PlayerPartWriter<IInventoryRepository, ObjectModel::DictionaryRow<Inventory, std::string, std::int32_t>, Inventory>;

class PlayerWriter : public PlayerPartWriter<IPlayerRepository, Player, std::shared_ptr<Player>> {
public:
    using PlayerPartWriter::PlayerPartWriter;
    Task<Status> CreateNameReservation(std::shared_ptr<Player>, PlayerName) override { CantRead(); }
    Task<std::pair<std::int64_t, PlayerName>> CreatePlayerStub(std::string) override { CantRead(); }
};
class RewardWriter : public PlayerPartWriter<IRewardRepository, Reward, EntityVector<Reward>> {
public:
    using PlayerPartWriter::PlayerPartWriter;
    Task<void> FetchNewRewards(std::shared_ptr<Player>) override { CantRead(); }
};
using ScoutReportRow = ObjectModel::ListRow<ObjectModel::ChildValueList<ScoutReportInfo>, ScoutReportInfo>;
// Has two forms of Create: the inherited one for a row of the list, which is counted, and one for
// a full report.
class ScoutReportWriter
    : public PlayerPartWriter<IScoutReportRepository, ScoutReportRow, std::vector<ScoutReportInfo>> {
public:
    using PlayerPartWriter::Create;
    using PlayerPartWriter::PlayerPartWriter;
    // Leaves the counts alone, so the entry for scout reports comes from the rows of the player's
    // list.
    void Create(std::int64_t, std::int64_t, const ScoutReport&) override {}
    Task<std::shared_ptr<ScoutReport>> ReadFullAsync(Guid) override { CantRead(); }
};

class MapWriter : public Writer<IMapRepository, Map> {
public:
    using Writer::Writer;
    Task<std::shared_ptr<Map>> CreateNew(std::int32_t, std::string) override { CantRead(); }
    Task<std::shared_ptr<Map>> ReadAsync(std::int64_t, std::stop_token) override { CantRead(); }
};
class ContestWriter : public Writer<IPOIContestStatusRepository, POI::ContestStatus> {
public:
    using Writer::Writer;
    Task<OrderedMap<HexPos, Contests>> ReadAsync(std::int64_t) override { CantRead(); }
    Task<Contests> ReadForPOIAsync(std::int64_t, HexPos) override { CantRead(); }
};
class GuildWriter : public Writer<IGuildRepository, Guild> {
public:
    using Writer::Writer;
    Task<std::vector<std::int64_t>> AllocateGuildIds(std::uint32_t) override { CantRead(); }
    Task<EntityVector<Guild>> ReadAsync(std::int64_t, std::int64_t, std::stop_token) override { CantRead(); }
};
class OutArmyWriter : public Writer<IOutArmyRepository, OutArmy> {
public:
    using Writer::Writer;
    Task<OrderedMap<Guid, std::shared_ptr<OutArmy>>> ReadAsync(std::int64_t, std::int64_t) override { CantRead(); }
};
class GameStateWriter : public Writer<IGameStateRepository, GameState> {
public:
    using Writer::Writer;
    Task<std::shared_ptr<GameState>> ReadAsync(std::int64_t, std::int64_t) override { CantRead(); }
};

// Item is what a read returns for one combat: the armies of both sides for the army kinds, a
// single shared object for the input and the result.
template <class Entity, class Item>
class CombatPartWriter : public Writer<ICombatPartRepository<Entity, Item>, Entity> {
public:
    using Writer<ICombatPartRepository<Entity, Item>, Entity>::Writer;
    Task<OrderedMap<Guid, Item>> ReadUnresolvedAsync(std::int64_t) override { this->CantRead(); }
    Task<Item> ReadAsync(Guid) override { this->CantRead(); }
};

// For kinds whose repository has no functions to implement beyond the three writes.
template <class Entity>
using PlainWriter = Writer<ObjectModel::Repository<Entity>, Entity>;
using RewardItemsWriter = PlainWriter<ObjectModel::DictionaryRow<ImmutableItemCollection, std::string, std::int32_t>>;

// Gives every repository a writer on the same map. The initializers must follow the order of
// declaration in GameRepositories, as C++ requires. A member left out here would be null, and the
// constructor of the database would throw.
GameRepositories MakeWriters(Counts& counts) {
    return {
        .ArmyUnitSkills = std::make_unique<PlayerListWriter<ArmyUnitSkill>>(counts),
        .Boosts = std::make_unique<PlayerListWriter<Boost>>(counts),
        .Combats = std::make_unique<PlainWriter<Combat>>(counts),
        .CombatArmies = std::make_unique<CombatPartWriter<CombatArmy, BothSides<EntityVector<CombatArmy>>>>(counts),
        .CombatInputs = std::make_unique<CombatPartWriter<CombatInput, std::shared_ptr<CombatInput>>>(counts),
        .CombatResults = std::make_unique<CombatPartWriter<CombatResult, std::shared_ptr<CombatResult>>>(counts),
        .CombatResultArmies = std::make_unique<
            CombatPartWriter<CombatResultArmy, BothSides<OrderedMap<Guid, std::shared_ptr<CombatResultArmy>>>>>(counts),
        .GameStates = std::make_unique<GameStateWriter>(counts),
        .Guilds = std::make_unique<GuildWriter>(counts),
        .Inventories = std::make_unique<InventoryWriter>(counts),
        .Maps = std::make_unique<MapWriter>(counts),
        .OutArmies = std::make_unique<OutArmyWriter>(counts),
        .PlayerArmies = std::make_unique<PlayerListWriter<PlayerArmy>>(counts),
        .Players = std::make_unique<PlayerWriter>(counts),
        .POIs = std::make_unique<PlainWriter<POI>>(counts),
        .POIContestStatuses = std::make_unique<ContestWriter>(counts),
        .Rewards = std::make_unique<RewardWriter>(counts),
        .RewardItems = std::make_unique<RewardItemsWriter>(counts),
        .ScoutReports = std::make_unique<ScoutReportWriter>(counts),
        .Skills = std::make_unique<PlayerListWriter<Skill>>(counts),
        .Structures = std::make_unique<PlayerListWriter<Structure>>(counts),
    };
}

// Supplies the one function that is still abstract. The writers count during the call, so the
// barrier has nothing to wait for.
class CountingDatabase : public GameStateDatabase {
public:
    using GameStateDatabase::GameStateDatabase;
    Task<void> ExecuteBarrierAsync(bool) override { co_return; }
};

std::shared_ptr<const Config> MakeConfig() { return std::make_shared<const Config>(Config::TestConfig()); }

TEST(GameStateDatabaseTest, EveryKindReachesItsRepository) {
    TestWorld world;
    // What the world lacks is added from here on, because a kind without an entity would have no
    // entry in the counts.
    world.Mine.UpdateContestProgress(TestWorld::FirstGuild, std::nullopt, Duration(5));
    world.State.Armies().Add(Guid({1}), std::make_shared<OutArmy>(Guid({1}), TestWorld::AnnId, OutArmy::Values()));
    Player& ann = world.Ann;
    ann.Skills().Emplace("sk_mining_speed_1.1");
    ann.ArmyUnitSkills().Emplace("u_test.1");
    ann.Boosts().Emplace("bu_test", 0, 60);
    ann.ScoutReportInfos().Add({.Id = Guid({2})});
    // Serves two repositories: the reward itself goes to Rewards and its item to RewardItems.
    ann.Rewards().Emplace(Reward::Values{.Id = Guid({3})}, ImmutableItemCollection("(t_hc=5)"));
    // The combat brings an input and a result with it. With an attacker in the one and a resulting
    // army in the other, it covers five repositories.
    const auto combat = std::make_shared<Combat>(Guid({4}), CombatInput::Values());
    combat->Input().Attackers().Emplace(CombatArmy::Values());
    combat->Result().ResultingAttackers().Add(
        Guid({1}), std::make_shared<CombatResultArmy>(Guid({1}), CombatResultArmy::Values()));
    world.Map.ActiveCombats().Add(Guid({4}), combat);

    // Declared before the database, so it is destroyed after the writers that refer to it.
    Counts counts;
    CountingDatabase database(MakeConfig(), MakeWriters(counts));
    world.State.Persist(database);
    // GameRepositories has 21 members, and a new world is written with one operation per kind, so
    // there is one entry for each. How often a kind was written does not matter here.
    EXPECT_EQ(counts.size(), 21) << testing::PrintToString(counts);

    counts.clear();
    world.State.Persist(database);
    // The first Persist must have left everything clean, so a second one without changes writes
    // nothing.
    EXPECT_TRUE(counts.empty()) << testing::PrintToString(counts);
    // Makes one change in each of three places: a field of a reward, a field of a POI, and the
    // removal of the army added above.
    ann.Rewards()[0].Claim(TestWorld::Now);
    world.Mine.SetReserves(1);
    world.State.Armies().Clear();
    world.State.Persist(database);
    // Compares the whole map, so an extra write fails the test too, for instance one of the
    // reward's items or of the player who owns it.
    EXPECT_EQ(counts, (Counts{{"Reward updated", 1}, {"POI updated", 1}, {"OutArmy deleted", 1}}));
}

TEST(GameStateDatabaseTest, NamesWhatIsMissing) {
    Counts counts;
    // Returns the parameter named by the error. The return type is spelled out so that both
    // returns convert to std::string.
    const auto missing = [&](std::shared_ptr<const Config> config, GameRepositories repositories) -> std::string {
        try {
            CountingDatabase(std::move(config), std::move(repositories));
        } catch (const ArgumentError& error) {
            return error.parameter;
        }
        // Reached when the constructor accepts its arguments; it matches neither expected name, so
        // the test then fails.
        return "nothing";
    };
    // All the repositories are present, so the name can come from nowhere but the check of the
    // configuration.
    EXPECT_EQ(missing(nullptr, MakeWriters(counts)), "config");
    GameRepositories incomplete = MakeWriters(counts);
    // Leaves a null pointer among valid ones. The repositories listed before Guilds pass, and the
    // error must name this one.
    incomplete.Guilds.reset();
    EXPECT_EQ(missing(MakeConfig(), std::move(incomplete)), "Guilds");
}

}  // namespace
}  // namespace Korrin::Engine::Core
