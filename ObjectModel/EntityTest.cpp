/*
 * Checks what a tree of entities writes, and in which order, after each kind of change. The
 * journal stands in for the database and turns every create, update and delete into a line of
 * text. Most tests first write the fresh tree to get it stored, then change something and compare
 * the lines of the next write. The rest cover ownership, loops that change what they walk over,
 * and refusals.
 */
#include "ObjectModel/Entity.h"

#include <gmock/gmock.h>

#include <deque>

#include "Base/Errors.h"
#include "ObjectModel/TestWorld.h"

namespace Korrin::ObjectModel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Writes down what is stored, in order.
class Journal : public Database {
public:
    // Entities and the rows of Stock and Reports need a repository each. Settings, Times, Cargo
    // and Walls have none, for they go into the town's record.
    Journal() {
        RegisterRepository<Leaf>(m_leaves);
        RegisterRepository<Town>(m_towns);
        RegisterRepository<World>(m_worlds);
        RegisterRepository<DictionaryRow<Town::Rows, std::string, int>>(m_stock);
        RegisterRepository<ListRow<ChildValueList<int>, int>>(m_reports);
    }
    std::vector<std::string> Written(Entity& root) {
        root.Persist(*this);
        // Hands over the lines and starts afresh. When Persist() throws, this is skipped, and the
        // lines written so far come first in the next answer.
        return std::exchange(m_lines, {});
    }

    std::string refused;  // what the store doesn't take

private:
    static std::string Describe(const Entity& entity) { return entity.ToString(); }
    template <class Owner>
    static std::string Describe(const DictionaryRow<Owner, std::string, int>& row) {
        // A row shows its value at the time of writing, so a delete tells which value the stored
        // row had, as in "delete a=5".
        return row.key + "=" + std::to_string(row.value);
    }
    template <class Owner>
    static std::string Describe(const ListRow<Owner, int>& row) {
        return "#" + std::to_string(row.value);
    }
    template <class T>
    struct Writer : Repository<T> {
        explicit Writer(Journal& to) : journal(to) {}
        void Create(const T& e) override { Add("create " + Describe(e)); }
        void Update(const T& e) override { Add("update " + Describe(e)); }
        void Delete(const T& e) override { Add("delete " + Describe(e)); }
        void Add(std::string line) {
            // Thrown before the line is noted, so a refused write leaves no trace in the journal.
            if (line == journal.refused) throw IoError("refused");
            journal.m_lines.push_back(std::move(line));
        }
        Journal& journal;
    };
    std::vector<std::string> m_lines;
    Writer<Leaf> m_leaves{*this};
    Writer<Town> m_towns{*this};
    Writer<World> m_worlds{*this};
    Writer<DictionaryRow<Town::Rows, std::string, int>> m_stock{*this};
    Writer<ListRow<ChildValueList<int>, int>> m_reports{*this};
};

class EntityTest : public testing::Test {
protected:
    // All of this is new: a test that needs stored entities calls Written() first. Without that,
    // removing a house makes it Ephemeral and no delete is written.
    void SetUp() override {
        town.Houses.Emplace("a");
        town.Houses.Emplace("b");
        town.Walls.Emplace("wall");
        world->Map.Set(std::make_shared<Leaf>("map"));
    }
    std::vector<std::string> Written() { return journal.Written(*world); }

    Journal journal;
    std::shared_ptr<World> world = std::make_shared<World>();
    // Refers into the world, so it must be declared after it, and it dangles once the world is
    // gone.
    Town& town = world->Towns.Add(1, std::make_shared<Town>());
};

TEST_F(EntityTest, StoresANewTreeOnceAndThenOnlyWhatChanged) {
    // An owner comes before what it holds, and the containers follow in the order of their
    // declaration. The wall has no line, as it is part of "create town".
    EXPECT_THAT(Written(), ElementsAre("create World", "create town", "create a", "create b", "create map"));
    EXPECT_THAT(Written(), IsEmpty());

    town.Houses[1].SetLevel(2);
    EXPECT_THAT(Written(), ElementsAre("update b"));
    town.Walls[0].SetLevel(2);  // stored within the town's record
    EXPECT_THAT(Written(), ElementsAre("update town"));
    town.Settings.Set(1, 1);
    EXPECT_THAT(Written(), ElementsAre("update town"));
    town.Stock.Add("wood", 5);
    EXPECT_THAT(Written(), ElementsAre("create wood=5"));
    town.Cargo.Add("wood", 5);
    EXPECT_THAT(Written(), ElementsAre("update town"));
    world->Map.Value()->SetLevel(1);
    EXPECT_THAT(Written(), ElementsAre("update map"));
}

TEST_F(EntityTest, SetCleanForgetsChangesAndRemovalsInEveryContainer) {
    town.Guests.Add(1, std::make_shared<Leaf>("guest"));
    Written();
    // Weak, so that the removed entities are kept alive by the queues of their containers alone.
    // The three stand for a list, a dictionary and a single value.
    const std::weak_ptr<Leaf> gone[]{Share(town.Houses[0]), Share(town.Guests.At(1)), Share(*world->Map.Value())};
    town.SetSize(3);
    town.Houses.RemoveAt(0);
    town.Guests.Remove(1);
    town.Stock.Add("wood", 5);
    world->Map.Set(std::make_shared<Leaf>("new map"));
    EXPECT_FALSE(gone[0].expired()) << "its stored copy is to be deleted";
    // Empties the queues as well, which lets the removed entities go and leaves no delete to
    // write.
    world->SetClean();
    for (const auto& leaf : gone) EXPECT_TRUE(leaf.expired()) << "a client never stores: it would keep every old map";
    EXPECT_THAT(Written(), IsEmpty());
}

TEST_F(EntityTest, ARemovedEntityThatComesBackIsNotLost) {
    Written();
    const auto house = Share(town.Houses[0]);
    const auto young = std::make_shared<Leaf>("young");

    town.Houses.RemoveAt(0);
    EXPECT_EQ(house->State(), EntityState::Deleting);
    EXPECT_EQ(house->Parent(), &town);
    // Adopt() finds the house in the queue, takes it out and makes it Modified, so neither a
    // delete nor a create is written.
    town.Houses.Add(house);  // its stored copy still stands
    EXPECT_THAT(Written(), ElementsAre("update a"));

    town.Houses.Remove(*house);
    EXPECT_THAT(Written(), ElementsAre("delete a"));
    // The queue was emptied by the write, yet the state is still Deleting: Adopt() doesn't find it
    // and renews it.
    town.Houses.Add(house);  // now it is gone
    EXPECT_THAT(Written(), ElementsAre("create a"));

    town.Houses.Add(young);
    // Never stored, so it turns Ephemeral and isn't queued. Adding it again makes it New.
    town.Houses.Remove(*young);
    EXPECT_THAT(Written(), IsEmpty());
    town.Houses.Add(young);
    EXPECT_THAT(Written(), ElementsAre("create young"));
}

TEST_F(EntityTest, AWholeTownComesBackWithAllThatItHolds) {
    Written();
    const auto gone = Share(town);
    world->Towns.Remove(1);
    EXPECT_THAT(Written(), ElementsAre("delete town"));
    // Renewing goes down the tree: the houses, Clean until now, become New along with their town
    // and get created again.
    world->Towns.Add(2, gone);
    EXPECT_THAT(Written(), ElementsAre("create town", "create a", "create b"));
}

TEST_F(EntityTest, AnEntityBelongsToOneContainer) {
    Town& other = world->Towns.Add(2, std::make_shared<Town>("other"));
    const auto house = Share(town.Houses[0]);
    // Even its own list refuses it, since it is held there already.
    EXPECT_THROW(town.Houses.Add(house), InvalidOperation);
    EXPECT_THROW(town.Walls.Add(house), InvalidOperation);
    try {
        other.Houses.Add(house);
        FAIL();
    } catch (const InvalidOperation& error) {
        EXPECT_STREQ(error.what(),
                     "entity must be detached before being added to a new parent: a is being added to\n[Town] other\n"
                     "but is already attached to\n[Town] town");
    }
    town.Houses.RemoveAt(0);
    // No container holds the house now, but town held it last and its stored copy may still wait
    // there for deletion. Another town is refused, while a second container of the same town is
    // accepted.
    EXPECT_THROW(other.Houses.Add(house), InvalidOperation);
    EXPECT_NO_THROW(town.Walls.Add(house));
    EXPECT_THROW(town.Houses.Add(nullptr), ArgumentError);
    EXPECT_THROW(world->Map.Set(house), InvalidOperation);

    // The leaf's parent is null here, so the refusal rests on its holder alone.
    ChildEntityList<Leaf> free;
    EXPECT_THROW(world->Map.Set(Share(free.Emplace("held"))), InvalidOperation);
    // The refused calls have left the old map in place. A single value bears the token of its
    // container, having no position of its own.
    EXPECT_EQ(world->Map.Value()->Token(), world->Map.Token());
}

TEST_F(EntityTest, WrittenToItsOwnPlaceAnEntityStays) {
    Written();
    town.Houses.Set(0, Share(town.Houses[0]));
    world->Towns.Set(1, Share(town));
    world->Map.Set(Share(*world->Map.Value()));
    EXPECT_EQ(town.Houses.Count(), 2);
    // The house was marked before the town, but a record is written before the containers below
    // it. No delete appears, as nothing was dismissed.
    EXPECT_THAT(Written(), ElementsAre("update town", "update a", "update map"));
}

TEST_F(EntityTest, ListsKeepPositionsMarksAndOrder) {
    Written();
    town.Houses.Insert(0, std::make_shared<Leaf>("x"));
    // The list is now x, a, b, and the mark of b sits at position 2. Removing x and a must carry
    // that mark to position 0, or the update of b would be lost. x was never stored and goes
    // without a line.
    town.Houses[2].SetLevel(1);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(town.Houses[i].Token(), i);
    EXPECT_EQ(town.Houses.RemoveAll([](const Leaf& leaf) { return leaf.ToString() != "b"; }), 2);
    EXPECT_EQ(town.Houses[0].Token(), 0);
    EXPECT_THAT(Written(), ElementsAre("delete a", "update b"));
    EXPECT_THROW(town.Houses[1], OutOfRange);
    // The remaining b is Clean after the write, and detaching demands New.
    EXPECT_THROW(town.Houses.DetachAll(), InvalidOperation);
}

TEST_F(EntityTest, ContentsChangeHands) {
    Written();
    Town fresh;
    fresh.Houses.Emplace("c");
    // The old houses are dismissed and queued, whereas c is still New and gets created under its
    // new owner.
    town.Houses.TakeFrom(fresh.Houses);
    EXPECT_TRUE(fresh.Houses.Empty());
    EXPECT_EQ(town.Houses[0].Parent(), &town);
    EXPECT_THAT(Written(), ElementsAre("delete a", "delete b", "create c"));
    // Must return before clearing, or the list would lose its own contents.
    town.Houses.TakeFrom(town.Houses);
    EXPECT_EQ(town.Houses.Count(), 1);

    Town& other = world->Towns.Add(2, std::make_shared<Town>("other"));
    Written();
    other.Houses.TakeFrom(town.Houses);
    EXPECT_THAT(Written(), ElementsAre("update c")) << "its stored copy knows the old owner";
    // Shows that the element reports to its new holder, not to the list it came from.
    other.Houses[0].SetLevel(1);
    EXPECT_THAT(Written(), ElementsAre("update c"));

    EmbeddedEntityList<Leaf> walls;
    walls.Emplace("d");
    const EmbeddedEntityList<Leaf> moved = std::move(walls);
    // Reading the list after the move is intended: it is promised to be empty.
    EXPECT_TRUE(walls.Empty());
    EXPECT_EQ(moved[0].ToString(), "d");
    EXPECT_THROW(town.Walls.Add(Share(const_cast<Leaf&>(moved[0]))), InvalidOperation);
}

TEST_F(EntityTest, ADictionaryChangesHands) {
    Written();
    const auto copy = std::make_shared<World>();
    copy->Towns.Add(7, std::make_shared<Town>("seven"));
    copy->Towns.Add(8, std::make_shared<Town>("eight"));
    // Never stored, so "seven" vanishes without a delete, and the swap brings over "eight" alone.
    copy->Towns.Remove(7);
    world->Towns.TakeFrom(copy->Towns);
    EXPECT_TRUE(copy->Towns.Empty());
    EXPECT_THAT(Written(), ElementsAre("delete town", "create eight"));

    copy->Towns.Add(9, std::make_shared<Town>("nine"));
    // Takes the contents as already stored: neither the dropped "eight" nor the new "nine" is
    // written, and a later change of "nine" is an update, not a create.
    world->Towns.TakeUnmarked(copy->Towns);
    EXPECT_THAT(Written(), IsEmpty());
    EXPECT_EQ(world->Towns.At(9).Parent(), world.get());
    world->Towns.At(9).SetSize(1);
    EXPECT_THAT(Written(), ElementsAre("update nine")) << "later changes are heard";

    // Unlike a removal, this leaves no former owner behind, so another world may take the town at
    // once.
    const auto released = world->Towns.Release(9);
    EXPECT_EQ(released->Parent(), nullptr);
    EXPECT_NO_THROW(copy->Towns.Add(9, released));
}

TEST_F(EntityTest, OnlyChangesOfValuesMarkTheirOwner) {
    // None of these may mark the town, the two that throw included. Times holds one element, so 1
    // is the last place to insert at and 2 is refused.
    const std::pair<const char*, std::function<void(Town&)>> quiet[] = {
        {"an absent key", [](Town& t) { t.Settings.Remove(9); }},
        {"an absent value", [](Town& t) { t.Times.Remove(9); }},
        {"a key that is there", [](Town& t) { EXPECT_THROW(t.Settings.Add(1, 5), ArgumentError); }},
        {"beyond the end", [](Town& t) { EXPECT_THROW(t.Times.Insert(2, 5), OutOfRange); }},
        {"itself", [](Town& t) { t.Settings = t.Settings; }},
        {"nothing to clear", [](Town& t) { t.Reports.Clear(); }},
        {"an absent row", [](Town& t) { t.Stock.Remove("gold"); }},
    };
    // These run in turn on the same town. The third leaves Times empty, so the fourth clears an
    // empty list and is still heard, while clearing the empty Reports above is not.
    const std::pair<const char*, std::function<void(Town&)>> heard[] = {
        {"an equal value", [](Town& t) { t.Settings.Set(1, 1); }},
        {"an equal element", [](Town& t) { t.Times.Set(0, 1); }},
        {"a removed element", [](Town& t) { t.Times.Remove(1); }},
        {"an empty list", [](Town& t) { t.Times.Clear(); }},
        {"other contents", [](Town& t) { t.Settings = EmbeddedValueDictionary<int, int>(); }},
    };
    town.Settings.Set(1, 1);
    town.Times.Add(1);
    // Drops the marks of the setup, which would otherwise show up in the first write.
    world->SetClean();
    for (const auto& [what, change] : quiet) {
        change(town);
        EXPECT_THAT(Written(), IsEmpty()) << what;
    }
    for (const auto& [what, change] : heard) {
        change(town);
        EXPECT_THAT(Written(), ElementsAre("update town")) << what;
    }
}

TEST_F(EntityTest, AnEntityOutlivesItsContainer) {
    const auto house = Share(town.Houses[0]);
    world.reset();
    // The list let the house go in its destructor, without dismissing it, so there is neither a
    // holder nor a former owner. SetLevel() then has nobody to report to and must not touch the
    // dead list.
    EXPECT_EQ(house->Parent(), nullptr);
    house->SetLevel(3);
}

TEST_F(EntityTest, RowsOfValues) {
    Written();
    town.Stock.Add("a", 1);
    // The row is still unwritten, so the change goes into its create: "a=5" and no update.
    town.Stock.Set("a", 5);
    town.Stock.Add("b", 2);
    town.Stock.Add("c", 3);
    town.Stock.Remove("c");
    town.Reports.Add(1);
    town.Reports.Add(2);
    EXPECT_THAT(Written(), ElementsAre("create a=5", "create b=2", "create #1", "create #2"));
    town.Stock.Remove("a");
    // The key is back but its stored row was removed, so the old row is deleted with its old value
    // before the new one is created.
    town.Stock.Add("a", 4);
    // An equal value counts as a change for rows too, hence "update b=2".
    town.Stock.Set("b", 2);
    town.Reports.RemoveAt(0);
    // The list goes from 2 to 2, 1 and back to 2. The stored #1 is deleted once, and the added one
    // leaves nothing.
    town.Reports.Add(1);
    town.Reports.RemoveAt(1);  // never stored: no row to delete
    EXPECT_THAT(Written(), ElementsAre("delete a=5", "create a=4", "update b=2", "delete #1"));
}

TEST_F(EntityTest, AFailureCostsNoLaterChange) {
    Written();
    town.Walls[0].SetLevel(1);
    town.Stock.Add("a", 1);
    // The town's own record precedes its rows, so the first call gets past "update town" before
    // this row throws. The row must then still be there for the second call.
    journal.refused = "create a=1";
    EXPECT_THROW(Written(), IoError);
    journal.refused.clear();
    town.Walls[0].SetLevel(2);
    EXPECT_THAT(Written(), testing::IsSupersetOf({"update town", "create a=1"}));
}

TEST_F(EntityTest, LoopsSurviveChanges) {
    for (const int number : {1, 2, 3}) {
        town.Reports.Add(number);
        town.Times.Add(number);
    }
    // The walk goes by position: removing 1 moves 2 to the place just visited, so the next step
    // meets 3, and 2 remains.
    for (const int& report : town.Reports) town.Reports.Remove(report);
    for (const int& time : town.Times) town.Times.Remove(time);
    EXPECT_EQ(town.Reports.Count() + town.Times.Count(), 2);  // each loop has skipped one

    town.Guests.Add(1, std::make_shared<Leaf>("guest"));
    for (const auto& [key, guest] : town.Guests) {
        // Every pass adds the next key, so a walk that meets the new ones would never end by
        // itself.
        if (key == 100) break;
        town.Guests.Add(town.Guests.Count() + 1, std::make_shared<Leaf>("guest"));
        // The reference must still name the held guest after the dictionary has grown.
        EXPECT_EQ(&town.Guests.At(key), &guest);
    }
}

TEST_F(EntityTest, RefusesMoreContainersThanItCanMark) {
    struct Crowded : EntityOf<Crowded> {
        // A deque doesn't move its elements when it grows at the end, which the owner's links to
        // its containers rely on.
        std::deque<EmbeddedValueList<int>> lists;
    } crowded;
    // Uses up the 32 bits of m_changed, one for each container. The next one would have no bit to
    // be marked by.
    for (int i = 0; i < 32; ++i) crowded.lists.emplace_back(&crowded);
    EXPECT_THROW(crowded.lists.emplace_back(&crowded), InvalidOperation);
}

TEST_F(EntityTest, AnUnknownTypeNamesItself) {
    // Has no repositories, so the root's own record, the first to be written, fails.
    Database empty;
    try {
        world->Persist(empty);
        FAIL();
    } catch (const InvalidOperation& error) {
        EXPECT_STREQ(error.what(), "Trying to get repository for World from Database but it has not been created.");
    }
    // The failed write hasn't touched the state, so a later one would still create the world.
    EXPECT_EQ(world->State(), EntityState::New);
}

}  // namespace
}  // namespace Korrin::ObjectModel
