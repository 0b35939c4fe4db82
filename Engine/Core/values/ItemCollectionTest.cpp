#include "Engine/Core/values/ItemCollection.h"

#include <gtest/gtest.h>

#include <limits>

#include "Base/Json.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core {
namespace {

constexpr std::int32_t Most = std::numeric_limits<std::int32_t>::max();

TEST(ItemCollectionTest, Texts) {
    struct Case {
        const char* text;
        const char* written;  // null: refused
    };
    const Case cases[] = {
        {"(t_rss_a=100,t_rss_b=200)", "(t_rss_a=100),(t_rss_b=200)"},
        {"(t_rss_a=100)(t_rss_b=200)", "(t_rss_a=100),(t_rss_b=200)"},
        {" t_hc = 5 ,\n t_x=-3", "(t_hc=5),(t_x=-3)"},
        {"", ""},
        {"()", ""},
        {"(t_hc=+7)", "(t_hc=7)"},
        {"(t_hc\u00A0=\u00A07)", "(t_hc=7)"},
        {"(t_hc)", nullptr},
        {"(=5)", nullptr},
        {"(t_hc=)", nullptr},
        {"(t_hc=1=2)", nullptr},
        {"(t_hc=1.5)", nullptr},
        {"(t_hc=2147483648)", nullptr},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text);
        if (c.written)
            EXPECT_EQ(ItemCollection(c.text).ToString(), c.written);
        else
            EXPECT_THROW(ItemCollection{c.text}, CoreError);
    }
    EXPECT_THROW(ItemCollection{"(t_hc=5),(t_hc=6)"}, ArgumentError);
    try {
        ItemCollection("( t_hc )");
    } catch (const CoreError& error) {
        EXPECT_STREQ(error.what(), "Core failure: Invalid item list: (t_hc)");
    }
}

TEST(ItemCollectionTest, AmountsOfNothing) {
    const ItemCollection none("(t_rss_a=0)");
    EXPECT_EQ(none.Length(), 1);
    EXPECT_TRUE(none.IsEmpty());
    EXPECT_FALSE(none.HasItem("t_rss_a"));
    EXPECT_TRUE(none.Has(ItemCollection()));
    EXPECT_TRUE(none.Has(ItemCollection("(t_b=0)")));
    EXPECT_FALSE(none.Has("t_b", 0));
    EXPECT_EQ(ItemCollection().FirstItem(), ItemAmount("t_none", 0));
    EXPECT_EQ((none + ItemCollection("(t_b=-1)")).Length(), 0);
}

TEST(ItemCollectionTest, Changes) {
    ItemCollection items("(a=10,b=5)");
    items.Add("a", 0);
    items.Add("a", -3);
    items.Subtract("a", 9);
    items.Subtract("b", 5);
    items.Subtract("c", 5);
    EXPECT_EQ(items.ToString(), "(a=1)");
    items.Add("c", 2);  // takes the place of b
    items.SetTo("a", 0);
    ItemCollection copy = items;  // begins an order of its own
    copy.Add("d", 1);
    items.Add("d", 1);
    EXPECT_EQ(copy.ToString(), "(c=2),(d=1)");
    EXPECT_EQ(items.ToString(), "(d=1),(c=2)");
    EXPECT_THROW(items.AddRange(items), ArgumentError);
}

TEST(ItemCollectionTest, AmountsStopAtTheLimit) {
    ItemCollection items;
    items.Add("a", Most);
    items.Add("a", Most);
    items.Add("b", 5);
    EXPECT_EQ(items.Num("a"), Most);
    EXPECT_EQ(items.SumOfAllItems(), Most);
    EXPECT_EQ((ImmutableItemCollection("(t_hc=200)") * 21474837).Num("t_hc"), Most);  // a wrapped product would be 104
    EXPECT_EQ((items * 1e9f).Num("b"), Most);
    items.Subtract("a", std::numeric_limits<std::int32_t>::min());
    EXPECT_EQ(items.Num("a"), Most);
}

TEST(ItemCollectionTest, Arithmetic) {
    EXPECT_EQ(ItemCollection("(a=5,b=7,c=1)") * 0.5f, ItemCollection("(b=4,a=2)"));
    EXPECT_EQ(ItemCollection("(a=5)") - ItemCollection("(a=2,b=3)"), ImmutableItemCollection("(a=3)"));
    EXPECT_EQ(ItemCollection("(a=5,b=-7)") * -1, ItemCollection());
    EXPECT_EQ((ItemCollection("(a=-1,b=5)") + ItemCollection("(c=1)")).ToString(), "(b=5),(c=1)");
    EXPECT_EQ((ItemCollection("(a=1,b=5)") - ItemCollection("(a=1)") + ItemCollection("(c=1)")).ToString(),
              "(b=5),(c=1)");
    EXPECT_NE(ItemCollection("(a=5)"), ItemCollection("(a=5,b=0)"));
}

// ---- in an entity ----

class Chest final : public ObjectModel::EntityOf<Chest> {
public:
    Inventory Items{this};
};

class ChestStore : public ObjectModel::Database, ObjectModel::Repository<Chest> {
public:
    ChestStore() {
        RegisterRepository<Chest>(*this);
        RegisterRepository<Row>(m_rows);
    }
    std::string Written(Chest& chest) {
        chest.Persist(*this);
        return std::exchange(m_rows.lines, {});
    }

private:
    using Row = ObjectModel::DictionaryRow<Inventory, std::string, std::int32_t>;
    struct Rows : ObjectModel::Repository<Row> {
        void Create(const Row& row) override { Note("+", row); }
        void Update(const Row& row) override { Note("=", row); }
        void Delete(const Row& row) override { Note("-", row); }
        void Note(const char* what, const Row& row) { lines += what + row.key + std::to_string(row.value) + " "; }
        std::string lines;
    };
    void Create(const Chest&) override {}
    void Update(const Chest&) override { ADD_FAILURE() << "the items have rows of their own"; }
    void Delete(const Chest&) override {}
    Rows m_rows;
};

TEST(ItemCollectionTest, RowsOfAnInventory) {
    Chest chest;
    ChestStore store;
    Inventory& items = chest.Items;
    items.Add(ItemCollection("(a=5,b=1)"));
    EXPECT_EQ(store.Written(chest), "+a5 +b1 ");
    items.Add("a", 2);
    EXPECT_EQ(store.Written(chest), "=a7 ");
    items.Subtract("a", 7);
    items.Add("c", 1);
    items.Subtract("c", 1);
    EXPECT_EQ(store.Written(chest), "-a7 ");

    // What is taken from an inventory leaves it as it is, and what is written to it gets rows.
    ItemCollection taken = std::move(items);
    EXPECT_EQ(taken, items);
    EXPECT_EQ(taken.Owner(), nullptr);
    items = Inventory();
    EXPECT_EQ(items.Owner(), &chest);
    EXPECT_EQ(store.Written(chest), "-b1 ");
    taken.Add("b", 1);
    items.Update(taken);
    EXPECT_EQ(store.Written(chest), "+b2 ");
    items = items;
    items.Update(items);
    EXPECT_EQ(store.Written(chest), "");
}

TEST(ItemCollectionTest, Json) {
    EXPECT_EQ(ToText(ToJson(ItemCollection("(t_hc=10,t_rss_a=-5)"))), R"({"t_hc":10,"t_rss_a":-5})");

    ItemCollection items("(a=1)");
    FromJson(Json::Parse(R"({"t_rss_a":3,"t_rss_b":0,"t_rss_c":null,"t_rss_d":"7"})"), items);
    EXPECT_EQ(items.ToString(), "(a=1),(t_rss_a=3),(t_rss_d=7)");

    const std::pair<std::string, std::string> faults[]{
        {"null", "ItemCollection can only be deserialized from Object, got TokenType.Null"},
        {"[]", "ItemCollection can only be deserialized from Object, got TokenType.StartArray"},
        {"1.5", "ItemCollection can only be deserialized from Object, got TokenType.Float"},
        {R"({"b":2,"c":"x"})", "line 1, \"c\": expected a whole number, not a text"},
        {R"({"b":2,"a":5})", "The map already has the key \"a\""},
    };
    for (const auto& [json, text] : faults)
        EXPECT_THAT([&] { FromJson(Json::Parse(json), items); }, testing::ThrowsMessage<Failure>(text)) << json;
    EXPECT_EQ(items.Length(), 3);
}

}  // namespace
}  // namespace Korrin::Engine::Core
