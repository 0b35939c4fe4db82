#include "Utils/DictionaryList.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>

namespace Brellow::Utils {

namespace {

using testing::ElementsAre;

TEST(DictionaryListTest, KeepsTheOrderInWhichKeysCame) {
    DictionaryList<std::string, int> list;
    list.Set("c", 1);
    list.Set("a", 2);
    list.Set("b", 3);
    list.Set("c", 4);
    EXPECT_THAT(list.Keys(), ElementsAre("c", "a", "b"));
    EXPECT_EQ(list.At("c"), 4);
    list.Remove("x");
    list.RemoveAt(1);
    list.Set("a", 5);
    EXPECT_THAT(list.Keys(), ElementsAre("c", "b", "a"));
    EXPECT_THROW(list.RemoveAt(3), Korrin::OutOfRange);
    EXPECT_THROW(list.At("x"), Korrin::KeyNotFound);
    EXPECT_EQ(list.Count(), 3);
}

}  // namespace
}  // namespace Brellow::Utils
