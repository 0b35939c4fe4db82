#include "Base/Guid.h"

#include <unordered_set>

#include "Base/Errors.h"

namespace Korrin {
namespace {

constexpr std::string_view Usual = "01020304-0506-0708-090a-0b0c0d0eff10";

TEST(Guid, ReadsFourFormsAndWritesOne) {
    for (const std::string_view text : {Usual, std::string_view("0102030405060708090a0b0c0d0eff10"),
                                        std::string_view("{01020304-0506-0708-090A-0B0C0D0EFF10}"),
                                        std::string_view("(01020304-0506-0708-090a-0b0c0d0eff10)")})
        EXPECT_EQ(ToText(Guid::Parse(text)), Usual) << text;
}

TEST(Guid, RefusesEverythingElse) {
    for (const std::string_view text :
         {"", "{}", "01020304-0506-0708-090a-0b0c0d0eff1", "01020304-0506-0708-090a-0b0c0d0eff100",
          "01020304-0506-0708-090a-0b0c0d0effg0", "010203040-506-0708-090a-0b0c0d0eff10",
          "01020304-0506-0708-090a00b0c0d0eff10", "{01020304-0506-0708-090a-0b0c0d0eff10)",
          "{0102030405060708090a0b0c0d0eff10}", " 1020304-0506-0708-090a-0b0c0d0eff10",
          "+1020304-0506-0708-090a-0b0c0d0eff10", "------------------------------------",
          " 01020304-0506-0708-090a-0b0c0d0eff10 "})
        EXPECT_EQ(Guid::TryParse(text), std::nullopt) << text;
    EXPECT_THROW(Guid::Parse("none"), FormatError);
}

TEST(Guid, GroupsAndBytesStandInTheOrderOfTheText) {
    const Guid id = Guid::Parse(Usual);
    EXPECT_EQ(id.FirstGroup(), 0x01020304u);
    EXPECT_EQ(id.SecondGroup(), 0x0506);
    EXPECT_EQ(id.ThirdGroup(), 0x0708);
    EXPECT_EQ(id.Byte(10), 0x0b);
    EXPECT_EQ(id.Byte(15), 0x10);
    EXPECT_EQ(Guid::Parse("ffffffff-ffff-ffff-0000-000000000000").FirstGroup(), 0xFFFFFFFFu);
    EXPECT_LT(id, Guid::Parse("01020305-0000-0000-0000-000000000000"));
}

TEST(Guid, RandomIdsDifferAndSayTheirVersion) {
    std::unordered_set<Guid> seen{Guid()};
    for (int i = 0; i < 1000; ++i) {
        const Guid id = Guid::Random();
        EXPECT_TRUE(seen.insert(id).second);
        EXPECT_EQ(id.ThirdGroup() >> 12, 4);
        EXPECT_EQ(id.Byte(8) >> 6, 2);
    }
}

}  // namespace
}  // namespace Korrin
