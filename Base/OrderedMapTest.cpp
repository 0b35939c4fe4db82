#include "Base/OrderedMap.h"

#include <random>

#include "Base/Guid.h"

namespace Korrin {
namespace {

using Amounts = OrderedMap<std::string, int>;
static_assert(std::is_same_v<Amounts::KeyView, std::string_view>);  // found without a copy of the text
static_assert(std::forward_iterator<Amounts::iterator> && std::forward_iterator<Amounts::const_iterator>);

// "a1 b2" for the entries a → 1 and b → 2.
std::string Shown(const Amounts& map) {
    std::string text;
    for (const auto& [key, value] : map) text += (text.empty() ? "" : " ") + key + std::to_string(value);
    return text;
}

TEST(OrderedMap, ANewEntryTakesThePlaceFreedLast) {
    Amounts map{{"a", 1}, {"b", 2}, {"c", 3}, {"d", 4}};
    map.Remove("a");
    map.Remove("c");
    EXPECT_EQ(Shown(map), "b2 d4");
    map.Add("x", 5);
    EXPECT_EQ(Shown(map), "b2 x5 d4");
    map.Set("b", 6);
    map["y"] += 7;
    EXPECT_EQ(Shown(map), "y7 b6 x5 d4");
    map.Add("z", 8);
    EXPECT_EQ(Shown(map), "y7 b6 x5 d4 z8");
}

TEST(OrderedMap, OnlyClearingStartsAfresh) {
    Amounts map{{"a", 1}, {"b", 2}};
    map.Remove("a");
    map.Remove("b");
    map.Add("x", 1);
    map.Add("y", 2);
    EXPECT_EQ(Shown(map), "y2 x1");

    map.Remove("y");
    map.Clear();
    map.Add("x", 1);
    map.Add("y", 2);
    EXPECT_EQ(Shown(map), "x1 y2");
}

TEST(OrderedMap, SaysWhichKeyIsMissingOrTwice) {
    Amounts map{{"a", 1}};
    EXPECT_EQ(map.Find("b"), nullptr);
    EXPECT_FALSE(map.Remove("b"));
    EXPECT_THAT([&] { map.At("b"); }, testing::ThrowsMessage<KeyNotFound>("The map has no key \"b\""));
    EXPECT_THAT([&] { map.Add("a", 2); }, testing::ThrowsMessage<ArgumentError>("The map already has the key \"a\""));
    EXPECT_EQ(Shown(map), "a1");

    const OrderedMap<Guid, int> armies;
    EXPECT_THAT([&] { armies.At(Guid()); }, testing::ThrowsMessage<KeyNotFound>(testing::HasSubstr(ToText(Guid()))));
}

TEST(OrderedMap, CopiesStandAloneAndKeepTheFreePlaces) {
    for (const int size : {3, 100}) {
        Amounts map;
        for (int i = 0; i < size; ++i) map.Add("key" + std::to_string(i), i);
        map.Remove("key1");
        Amounts copy = map;
        EXPECT_EQ(copy, map);
        copy.Add("new", -1);
        EXPECT_EQ(copy.SlotOf("new"), 1u);
        EXPECT_NE(copy, map);
        EXPECT_FALSE(map.Contains("new"));

        const Amounts moved = std::move(copy);
        EXPECT_EQ(moved.Size(), static_cast<std::size_t>(size));
        EXPECT_TRUE(copy.Empty());  // NOLINT: a moved map can be used again
        copy.Add("first", 1);
        EXPECT_EQ(Shown(copy), "first1");
    }
}

TEST(OrderedMap, ALoopSurvivesChanges) {
    Amounts map;
    for (int i = 0; i < 20; ++i) map.Add("key" + std::to_string(i), i);
    int visited = 0;
    for (const auto& [key, value] : map) {
        ++visited;
        if (value % 2 == 0) map.Remove("key" + std::to_string(value + 1));
        map.Remove(key);  // the very text that the entry holds
    }
    EXPECT_EQ(visited, 10);
    EXPECT_TRUE(map.Empty());

    map = {{"a", 1}, {"b", 2}};
    for (const auto& entry : map)
        if (entry.Value() < 100) map.Add("more" + std::to_string(map.Size()), static_cast<int>(map.Size()) * 10);
    EXPECT_EQ(map.Size(), 10 + 2u);

    for ([[maybe_unused]] const auto& entry : map) map.Clear();
    EXPECT_TRUE(map.Empty());
}

TEST(OrderedMap, AValueThatGoesMayLookAtTheMap) {
    struct Probe {
        const OrderedMap<int, std::shared_ptr<Probe>>* map;
        std::size_t* seen;
        ~Probe() { *seen = map->Size(); }
    };
    std::size_t seen = 99;
    OrderedMap<int, std::shared_ptr<Probe>> map;
    for (int i = 0; i < 3; ++i) map.Add(i, std::make_shared<Probe>(&map, &seen));
    map.Remove(1);
    EXPECT_EQ(seen, 2u);
    map.Clear();
    EXPECT_EQ(seen, 0u);
}

// Every operation beside a plain model of the rule, through all sizes at which the map changes its ways.
TEST(OrderedMap, BehavesLikeItsRule) {
    std::mt19937 random(7);
    OrderedMap<std::int64_t, int> map;
    std::vector<std::optional<std::pair<std::int64_t, int>>> places;
    std::vector<std::size_t> freed;

    for (int step = 0; step < 200'000; ++step) {
        // Keys that differ only in their high bits are the hardest for the index.
        const std::int64_t key = static_cast<std::int64_t>(random() % (1 + step / 200)) << (step / 1000 % 2 ? 0 : 40);
        const auto place = std::ranges::find_if(places, [&](const auto& p) { return p && p->first == key; });
        const auto slot = static_cast<std::size_t>(place - places.begin());
        const bool present = place != places.end();
        ASSERT_EQ(map.SlotOf(key), present ? slot : map.NoSlot);

        if (random() % 5 < 2) {
            ASSERT_EQ(map.Remove(key), present);
            if (present) {
                place->reset();
                freed.push_back(slot);
            }
        } else {
            map.Set(key, step);
            if (present) {
                (*place)->second = step;
            } else if (freed.empty()) {
                places.emplace_back(std::pair(key, step));
            } else {
                places[freed.back()].emplace(key, step);
                freed.pop_back();
            }
        }
        if (step % 50'000 == 49'000) {
            map.Clear();
            places.clear();
            freed.clear();
        }
        if (step % 997 != 0) continue;
        ASSERT_EQ(map.SlotEnd(), places.size());
        auto entry = map.begin();
        for (std::size_t i = 0; i < places.size(); ++i) {
            ASSERT_EQ(map.EntryAt(static_cast<std::uint32_t>(i)) != nullptr, places[i].has_value());
            if (!places[i]) continue;
            ASSERT_EQ(entry.CurrentSlot(), i);
            ASSERT_EQ(entry->Key(), places[i]->first);
            ASSERT_EQ(entry->Value(), places[i]->second);
            ++entry;
        }
        ASSERT_EQ(entry, map.end());
        ASSERT_EQ(map.Size(), places.size() - freed.size());
    }
}

}  // namespace
}  // namespace Korrin
