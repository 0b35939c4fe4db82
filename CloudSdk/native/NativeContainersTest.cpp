/*
 * Tests the maps and lists against the real library, through texts, numbers, enumerations and
 * records. Each test carries one container through a chain of changes, so a step relies on the
 * contents the steps before it left. The copies are read after their source is cleared or disposed
 * of, which shows that they share nothing with it. ExpectEnumeration() is run on both families and
 * needs an empty container, one of exactly two elements and a function that makes the latter grow.
 */
#include "CloudSdk/CloudTest.h"
#include "CloudSdk/native/StringDict.h"
#include "CloudSdk/native/StringList.h"
#include "CloudSdk/native/VariantDict.h"
#include "CloudSdk/services/ConsentItems.h"
#include "CloudSdk/session/NetworkProviderDict.h"

namespace Nimbo {
namespace {

using testing::ElementsAre;
using testing::Pair;

// What both families of containers promise of their enumerators.
template <class Container, class Grow>
void ExpectEnumeration(const Container& empty, Container& two, Grow grow) {
    // With no elements the first MoveNext() already fails, and the enumerator still counts as not
    // started.
    auto none = empty.GetEnumerator();
    EXPECT_FALSE(none.MoveNext());
    EXPECT_CLOUD_ERROR(none.Current(), InvalidOperation, "Enumeration not started.");

    auto walk = two.GetEnumerator();
    EXPECT_CLOUD_ERROR(walk.Current(), InvalidOperation, "Enumeration not started.");
    EXPECT_TRUE(walk.MoveNext());
    EXPECT_TRUE(walk.MoveNext());
    EXPECT_NO_THROW(walk.Current());
    // Stepping past the end leaves no current element. Current() then reports a modified
    // collection, although nothing changed; Reset() still works, because the size is the same.
    EXPECT_FALSE(walk.MoveNext());
    EXPECT_CLOUD_ERROR(walk.Current(), InvalidOperation, "Collection modified.");
    EXPECT_NO_THROW(walk.Reset());
    EXPECT_TRUE(walk.MoveNext());
    // The enumerator is given only a count and a way to read an item, so a change of size is what
    // it can notice. From then on even Reset() raises.
    grow();
    EXPECT_FALSE(walk.MoveNext());
    EXPECT_CLOUD_ERROR(walk.Reset(), InvalidOperation, "Collection modified.");
}

TEST(NativeMap, KeepsWhatItIsGiven) {
    StringDict map;
    EXPECT_TRUE(map.empty());
    EXPECT_TRUE(map.Keys().empty());
    map.Add("b", "1");
    map.Add("a", "2");
    // Add() refuses a key that is there and leaves its value alone: "a" still gives "2" below.
    // SetItem() replaces the value and keeps the key's place in the order.
    EXPECT_CLOUD_ERROR(map.Add("a", "3"), Argument, "\"a\"");
    map.SetItem("b", "ü");
    EXPECT_THAT(map.Keys(), ElementsAre("b", "a"));
    EXPECT_THAT(map.Values(), ElementsAre("ü", "2"));
    EXPECT_EQ(map.TryGetValue("a"), "2");
    EXPECT_EQ(map.TryGetValue("c"), std::nullopt);
    EXPECT_CLOUD_ERROR(map.Item("c"), ArgumentOutOfRange, "\"c\"");

    std::vector<StringDict::Pair> pairs(3);
    // Two pairs from index 2 would need four places, and there are three. From index 1 they just
    // fit, and the first place stays untouched.
    EXPECT_CLOUD_ERROR(map.CopyTo(pairs, 2), Argument, "Number of elements to copy is too large.");
    EXPECT_CLOUD_ERROR(map.CopyTo(pairs, -1), ArgumentOutOfRange, "Value is less than zero");
    map.CopyTo(pairs, 1);
    EXPECT_THAT(pairs, ElementsAre(Pair("", ""), Pair("b", "ü"), Pair("a", "2")));

    ExpectEnumeration(StringDict(), map, [&] { map.Add("c", ""); });
    // Made after the enumeration test added "c", hence the three entries that outlast Clear().
    const StringDict copy(map);
    EXPECT_FALSE(map.Remove("a", "other"));
    EXPECT_TRUE(map.Remove("a", "2"));
    // An absent key is no error for this overload. The one that also takes a value would raise,
    // since it reads the item first.
    EXPECT_FALSE(map.Remove("a"));
    map.Clear();
    EXPECT_EQ(map.Count(), 0);
    EXPECT_EQ(ToDictionary(copy).Size(), 3);
}

TEST(NativeMap, HoldsNumbersAndRecords) {
    const Korrin::OrderedMap<NetworkProvider, std::string> networks{{NetworkProvider::ProviderGoogle, "g"},
                                                                    {NetworkProvider::ProviderDummy, "d"}};
    EXPECT_EQ(ToDictionary(ToSwigDict(networks)), networks);

    VariantDict fields;
    fields.Add("text", Variant("a"));
    fields.Add("bool", Variant(true));
    // Needs more than 32 bits, so a narrowed value would show.
    fields.Add("long", Variant(std::int64_t{1} << 40));
    fields.Add("double", Variant(0.5));
    const auto plain = ToDictionary(fields);
    fields.Dispose();  // what was copied stays
    EXPECT_EQ(plain.At("text").StringValue(), "a");
    EXPECT_TRUE(plain.At("bool").BoolValue());
    EXPECT_EQ(plain.At("long").IntValue(), std::int64_t{1} << 40);
    EXPECT_EQ(plain.At("double").DoubleValue(), 0.5);
    EXPECT_EQ(plain.At("double").GetVariantType(), Variant::VariantType::TypeDouble);
}

TEST(NativeList, KeepsWhatItIsGiven) {
    StringList list = ToSwigList(std::vector<std::string>{"a", "b", "a"});
    EXPECT_EQ(list.IndexOf("a"), 0);
    EXPECT_EQ(list.LastIndexOf("a"), 2);
    EXPECT_EQ(list.IndexOf("c"), -1);
    EXPECT_FALSE(list.Contains("c"));
    EXPECT_CLOUD_ERROR(list.Item(3), ArgumentOutOfRange, "index");

    // An index equal to the count appends. The list goes from a b a to a b a d.
    list.Insert(3, "d");
    list.SetItem(0, "x");
    list.InsertRange(1, *StringList::Repeat("y", 2));
    EXPECT_THAT(ToList(list), ElementsAre("x", "y", "y", "b", "a", "d"));
    // Turns the first four around: b y y x a d. The removals then leave b x a d, b x d and b x.
    list.Reverse(0, 4);
    list.RemoveRange(1, 2);
    EXPECT_TRUE(list.Remove("a"));
    list.RemoveAt(2);
    EXPECT_THAT(ToList(list), ElementsAre("b", "x"));
    // Overwrites b with the x taken from index 1. Adding the list to itself then doubles x x to
    // four elements.
    list.SetRange(0, *list.GetRange(1, 1));
    list.AddRange(list);
    EXPECT_THAT(ToList(list), ElementsAre("x", "x", "x", "x"));
    // Four values from index 4 on would end behind the last element, and SetRange() doesn't grow
    // the list.
    EXPECT_CLOUD_ERROR(list.SetRange(4, list), Argument, "range");

    std::vector<std::string> array(4);
    EXPECT_CLOUD_ERROR(list.CopyTo(1, array, 0, 4), Argument, "Number of elements to copy is too large.");
    // The sum is 4294967294, which 32 bits with a sign can't hold. The check has to add in 64 bits
    // to refuse it.
    EXPECT_CLOUD_ERROR(list.CopyTo(INT32_MAX, array, 0, INT32_MAX), Argument, "Number of elements to copy");
    EXPECT_CLOUD_ERROR(list.CopyTo(0, array, 0, -1), ArgumentOutOfRange, "Value is less than zero");
    list.CopyTo(0, array, 3, 1);
    EXPECT_THAT(array, ElementsAre("", "", "", "x"));

    EXPECT_CLOUD_ERROR(list.SetCapacity(3), ArgumentOutOfRange, "");
    list.SetCapacity(100);
    EXPECT_GE(list.Capacity(), 100);
    EXPECT_CLOUD_ERROR(StringList(-1), ArgumentOutOfRange, "negative");
    StringList two(*list.GetRange(0, 2));
    ExpectEnumeration(StringList(), two, [&] { two.Add("z"); });
}

TEST(NativeList, CopiesOfRecordsOutliveIt) {
    ConsentItems items;
    items.Add(Consents::Consent("tos", "2", Consents::Answer::No, {}, {{"k", "v"}}, {"grant"}, 5));
    const auto copies = ToList(items);
    items.Item(0).SetVersion("3");  // a view: it changes the record in the list
    EXPECT_EQ(items.Item(0).Version(), "3");
    // Disposed of before the copies are read, so they can't lean on the list's records.
    items.Dispose();
    ASSERT_EQ(copies.size(), 1);
    EXPECT_EQ(copies[0].Id(), "tos");
    EXPECT_EQ(copies[0].Version(), "2");
    EXPECT_EQ(copies[0].Answer(), Consents::Answer::No);
    EXPECT_EQ(copies[0].Modified(), 5);
    EXPECT_TRUE(copies[0].Sections()->empty());
    EXPECT_EQ(copies[0].Properties()->At("k"), "v");
    EXPECT_THAT(*copies[0].Grants(), ElementsAre("grant"));
}

}  // namespace
}  // namespace Nimbo
