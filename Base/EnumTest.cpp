#include "Base/Enum.h"

#include "Base/Text.h"

using namespace Korrin;

namespace Elsewhere {

KORRIN_ENUM(Answer, Yes = 1, No, /* once "Unsure" */ Maybe = -5, Later, Nearly = 1, )

struct Bundle {
    KORRIN_MEMBER_ENUM(Kind, None, Gift = 10)
};

}  // namespace Elsewhere

using Elsewhere::Answer;
using Kind = Elsewhere::Bundle::Kind;

TEST(Enum, NamesItsMembers) {
    EXPECT_EQ(ToText(Answer::Yes), "Yes");
    EXPECT_EQ(ToText(Answer::No), "No");
    EXPECT_EQ(ToText(Answer::Maybe), "Maybe");
    EXPECT_EQ(ToText(Answer::Later), "Later");
    EXPECT_EQ(ToText(Answer::Nearly), "Yes");
    EXPECT_EQ(ToText(static_cast<Answer>(-77)), "-77");
    EXPECT_EQ(ToText(Kind::Gift), "Gift");
    EXPECT_EQ(FormatText("{0} {1}", Kind::None, static_cast<Kind>(3)), "None 3");
    EXPECT_EQ(EnumMembers<Answer>().size(), 5u);
}

TEST(Enum, ReadsNamesAndNumbers) {
    const struct {
        std::string_view text;
        EnumParsing accepted;
        std::optional<Answer> answer;
    } cases[] = {
        {"Maybe", {}, Answer::Maybe},
        {"Nearly", {}, Answer::Yes},
        {"maybe", {}, std::nullopt},
        {"mAYBE", {.anyCase = true}, Answer::Maybe},
        {"", {.anyCase = true, .numbers = true}, std::nullopt},
        {"Ye", {.anyCase = true}, std::nullopt},
        {"2", {}, std::nullopt},
        {"2", {.numbers = true}, Answer::No},
        {"77", {.numbers = true}, static_cast<Answer>(77)},
        {"4294967298", {.numbers = true}, std::nullopt},
    };
    for (const auto& row : cases) EXPECT_EQ(Parse<Answer>(row.text, row.accepted), row.answer) << row.text;
    EXPECT_EQ(Parse<Kind>("Gift"), Kind::Gift);
}

TEST(Enum, RefusesValuesThatItCannotRead) {
    static_assert(HasPlainValues("A, B = 2, C = -3,"));
    static_assert(!HasPlainValues("A, B = A"));
    static_assert(!HasPlainValues("A = 1 << 3"));
    static_assert(!HasPlainValues("A = 0x10"));
    static_assert(!HasPlainValues("A = 3 - 1"));
}
