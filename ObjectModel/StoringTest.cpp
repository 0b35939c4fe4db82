// Whatever happens to a world, its store holds the same after each write.
#include <gtest/gtest.h>

#include <map>
#include <random>

#include "Base/Errors.h"
#include "ObjectModel/TestWorld.h"

namespace Korrin::ObjectModel {
namespace {

// What two stores are compared by. The parent is compared as an address and never followed, so a
// row stays comparable whatever becomes of the entity.
struct Row {
    const Entity* parent = nullptr;  // it goes with this one
    std::string content;
    bool operator==(const Row&) const = default;
};
// By the entity itself, or by the owner of a value and the value's name.
using Rows = std::map<std::pair<const Entity*, std::string>, Row>;

// ---- what a world is in a store ----

std::pair<Rows::key_type, Row> RowOf(const Leaf& leaf) {
    return {{&leaf, ""}, {leaf.Parent(), std::to_string(leaf.Level())}};
}
// Walls and cargo have no rows of their own: they are part of the town's content, so a change in
// them has to arrive as an update of the town. Size 3, a wall "wall" of level 2 and cargo 5 under
// "1" give "3 wall2 15".
std::pair<Rows::key_type, Row> RowOf(const Town& town) {
    std::string content = std::to_string(town.Size());
    for (const Leaf& wall : town.Walls) content += " " + wall.ToString() + std::to_string(wall.Level());
    for (const auto& [key, value] : town.Cargo) content += " " + key + std::to_string(value);
    return {{&town, ""}, {town.Parent(), content}};
}
// No parent and no content: of a world, nothing but its being there is compared.
std::pair<Rows::key_type, Row> RowOf(const World& world) { return {{&world, ""}, {}}; }
// The owner is both half of the key and the parent, so the value goes when its town is deleted.
// The keys used here are "0" to "3", never empty, which keeps them apart from the town's own row.
std::pair<Rows::key_type, Row> RowOf(const DictionaryRow<Town::Rows, std::string, int>& row) {
    return {{row.owner.Owner(), row.key}, {row.owner.Owner(), std::to_string(row.value)}};
}
// The "#" keeps report 3 ("#3") apart from the stock value under "3" of the same town. The value
// serves as the name, so reports of one town have to differ, and their order is not compared.
std::pair<Rows::key_type, Row> RowOf(const ListRow<ChildValueList<int>, int>& row) {
    return {{row.owner.Owner(), "#" + std::to_string(row.value)}, {row.owner.Owner(), ""}};
}

// What the store should hold, worked out from the world alone. An entity that is reached twice
// still gives one row, since insert passes over a key that is there.
Rows RowsOf(const World& world) {
    Rows rows{RowOf(world)};
    for (const auto& [id, town] : world.Towns) {
        rows.insert(RowOf(town));
        for (const Leaf& house : town.Houses) rows.insert(RowOf(house));
        for (const auto& [key, guest] : town.Guests) rows.insert(RowOf(guest));
        for (const auto& [key, value] : town.Stock)
            rows.insert(RowOf(DictionaryRow<Town::Rows, std::string, int>{town.Stock, key, value}));
        for (const int report : town.Reports)
            rows.insert(RowOf(ListRow<ChildValueList<int>, int>{town.Reports, report}));
    }
    return rows;
}

// A database in memory that keeps its rows in the form that RowsOf makes, so that both can be
// compared with ==. The tables also check the order of the writes: nothing is created twice, and
// nothing is updated or deleted that wasn't created.
class Store : public Database {
public:
    Store() {
        RegisterRepository<Leaf>(m_leaves);
        RegisterRepository<Town>(m_towns);
        RegisterRepository<World>(m_worlds);
        RegisterRepository<DictionaryRow<Town::Rows, std::string, int>>(m_stock);
        RegisterRepository<ListRow<ChildValueList<int>, int>>(m_reports);
    }

    Rows rows;
    // At 2, two writes go through and the third fails.
    int writesBeforeFailure = -1;  // never fails below 0

private:
    template <class T>
    struct Table : Repository<T> {
        explicit Table(Store& to) : store(to) {}
        // Counting comes before the row is touched, here and in the other two, so a write that
        // fails leaves the store as it was.
        void Create(const T& value) override {
            store.CountWrite();
            EXPECT_TRUE(store.rows.insert(RowOf(value)).second) << "created twice";
        }
        void Update(const T& value) override {
            store.CountWrite();
            const auto [key, row] = RowOf(value);
            EXPECT_TRUE(store.rows.contains(key)) << "updated, but never created";
            store.rows[key] = row;
        }
        // An empty name marks the row of an entity, and with it go the rows that name it as
        // parent: for a town its houses, guests, stock and reports. This reaches one level down,
        // not to the children of those. A value has a name, so it goes alone.
        void Delete(const T& value) override {
            store.CountWrite();
            const auto key = RowOf(value).first;
            EXPECT_EQ(store.rows.erase(key), 1u) << "deleted, but never created";
            if (key.second.empty())
                std::erase_if(store.rows, [&](const auto& row) { return row.second.parent == key.first; });
        }
        Store& store;
    };
    // The count is lowered even when it throws: 0 becomes -1, and the writes after the failure go
    // through again.
    void CountWrite() {
        if (writesBeforeFailure-- == 0) throw IoError("The store is full");
    }

    Table<Leaf> m_leaves{*this};
    Table<Town> m_towns{*this};
    Table<World> m_worlds{*this};
    Table<DictionaryRow<Town::Rows, std::string, int>> m_stock{*this};
    Table<ListRow<ChildValueList<int>, int>> m_reports{*this};
};

// ---- what happens to it ----

class Fate {
public:
    // Looks at one of three ids. An empty one may bring a town; a town that is there is taken away
    // once in 12 times and changed inside otherwise.
    void ChangeSomething(World& world) {
        Town* const town = world.Towns.Find(Any(3));
        if (!town)
            BringATown(world);
        else if (Any(12) == 0)
            TakeATown(world, *town);
        else
            ChangeSomethingIn(*town);
    }
    // From 0 to count - 1. The count has to be above 0, or this divides by zero; callers look for
    // an empty list first.
    int Any(int count) { return static_cast<int>(m_random() % static_cast<unsigned>(count)); }

private:
    // The id is drawn anew, so it may be a taken one, and then nothing happens. Half the time a
    // town that was taken away comes back with all it holds, and its deleted rows have to be
    // created again.
    void BringATown(World& world) {
        const int id = Any(3);
        if (world.Towns.Contains(id)) return;
        if (m_goneTowns.empty() || Any(2) == 0) {
            world.Towns.Add(id, std::make_shared<Town>());
        } else {
            world.Towns.Add(id, m_goneTowns.back());
            m_goneTowns.pop_back();
        }
    }
    // Shared before it is removed: the map may hold the last owner, and the loop still compares
    // the address afterwards.
    void TakeATown(World& world, Town& town) {
        m_goneTowns.push_back(Share(town));
        for (const int id : {0, 1, 2})
            if (world.Towns.Find(id) == &town) world.Towns.Remove(id);
    }

    // A new one, or one that was in this town before.
    std::shared_ptr<Leaf> SomeLeaf(const Town& town) {
        // A gone leaf is fit for this town while its Parent still names it. Other leaves are
        // passed over.
        const auto gone = std::ranges::find_if(m_goneLeaves, [&](const auto& leaf) { return leaf->Parent() == &town; });
        if (gone == m_goneLeaves.end() || Any(2) == 0) return std::make_shared<Leaf>(std::to_string(++m_last));
        // Copied before the erase, which ends the iterator.
        auto leaf = *gone;
        m_goneLeaves.erase(gone);
        return leaf;
    }
    void ChangeSomethingIn(Town& town) {
        switch (Any(3)) {
            case 0:
                // Any can't draw from an empty list, so the first house is brought here.
                return town.Houses.Empty() ? BringAHouse(town) : ChangeTheHouse(town, Any(town.Houses.Count()));
            case 1:
                return ChangeTheGuest(town, Any(4));
            default:
                return ChangeTheValues(town);
        }
    }
    void BringAHouse(Town& town) { town.Houses.Insert(Any(town.Houses.Count() + 1), SomeLeaf(town)); }
    // The house is held from the start, since the first two cases take it out of the list and
    // remember it afterwards. In the second, SomeLeaf has chosen before that, so a house is not
    // replaced by itself. What RemoveAll takes is not remembered and doesn't come back. Half of
    // the draws bring another house, so that towns grow.
    void ChangeTheHouse(Town& town, int place) {
        const auto house = Share(town.Houses[place]);
        switch (Any(8)) {
            case 0:
                town.Houses.RemoveAt(place);
                return m_goneLeaves.push_back(house);
            case 1:
                town.Houses.Set(place, SomeLeaf(town));
                return m_goneLeaves.push_back(house);
            case 2:
                town.Houses.RemoveAll([this](const Leaf&) { return Any(3) == 0; });
                return;
            case 3:
                return house->SetLevel(++m_last);
            default:
                return BringAHouse(town);
        }
    }
    // Of ten draws, 0 clears all guests, 1 to 4 change the level of a guest who is there, 5 and 6
    // remove, and 7 to 9 set. Without a guest, 1 to 6 remove a key that isn't there. The old guest
    // is among the gone before SomeLeaf chooses, so Set may also put the same one back in its
    // place.
    void ChangeTheGuest(Town& town, int key) {
        Leaf* const guest = town.Guests.Find(key);
        const int what = Any(10);
        if (what == 0) return town.Guests.Clear();
        if (guest && what < 5) return guest->SetLevel(++m_last);
        if (guest) m_goneLeaves.push_back(Share(*guest));
        if (what < 7)
            town.Guests.Remove(key);
        else
            town.Guests.Set(key, SomeLeaf(town));
    }
    void ChangeTheValues(Town& town) {
        const std::string key = std::to_string(Any(4));
        switch (Any(9)) {
            case 0:
                town.Walls.Emplace("wall");
                return;
            case 1:
                return town.Walls.Empty() ? town.SetSize(++m_last) : town.Walls[0].SetLevel(++m_last);
            case 2:
                town.Stock.Remove(key);
                return;
            case 3:
                // Replaces the whole dictionary by an equal copy: whatever that writes, the rows
                // have to come out the same.
                town.Stock = Town::Rows(town.Stock);
                return;
            case 4:
                return town.Cargo.Set(key, ++m_last);
            case 5:
                return town.Reports.Insert(Any(town.Reports.Count() + 1), ++m_last);
            case 6:
                return town.Reports.Empty() ? town.Reports.Add(++m_last)
                                            : town.Reports.RemoveAt(Any(town.Reports.Count()));
            default:
                return town.Stock.Set(key, ++m_last);
        }
    }

    // A fixed seed, so that a failure comes back at the same write in the next run.
    std::mt19937 m_random{7};
    // Only grows. Each new level, size and value thus differs from those before, and a change that
    // wasn't written can't hide behind an equal number.
    int m_last = 0;
    std::vector<std::shared_ptr<Town>> m_goneTowns;
    std::vector<std::shared_ptr<Leaf>> m_goneLeaves;
};

// Each round makes 0 to 19 changes, then writes with a store that fails after 0 to 9 writes, or
// not at all if the round needs no more than that. After a failure the second Persist has to bring
// the store to the state of the world. The loop ends at the first failed check, since a wrong row
// would show up again in the rounds after it.
TEST(StoringTest, TheStoreHoldsWhatTheWorldIs) {
    Fate fate;
    Store store;
    const auto world = std::make_shared<World>();
    std::size_t largest = 0;
    for (int write = 0; write < 1000 && !HasFailure(); ++write) {
        for (int changes = fate.Any(20); changes > 0; --changes) fate.ChangeSomething(*world);
        // A write that fails somewhere is gone on with by the next one.
        store.writesBeforeFailure = fate.Any(10);
        try {
            world->Persist(store);
        } catch (const IoError&) {
            store.writesBeforeFailure = -1;
            world->Persist(store);
        }
        EXPECT_EQ(store.rows, RowsOf(*world)) << "after write " << write;
        largest = std::max(largest, store.rows.size());
    }
    // Guards the test itself: with worlds that stay nearly empty, the comparison would prove
    // little.
    EXPECT_GE(largest, 40u);
}

}  // namespace
}  // namespace Korrin::ObjectModel
