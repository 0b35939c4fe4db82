/*
 * Checks the evaluator from the outside: how parameters are put in, how compounds become text and
 * then numbers, and which message a malformed one raises. Most tests run tables of inputs and
 * expected results through EvaluateCompoundToString. They share the thread's cache and buffers, so
 * a failure in one case must not show in the next. The last test covers the cache alone.
 */
#include "Engine/Core/formula/ExpressionEvaluator.h"

#include <cmath>

#include "Engine/Core/formula/ExpressionCache.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core::ExpressionEvaluator {

TEST(ExpressionEvaluatorTest, ParametersGoInAsText) {
    // $A has had its turn when $B brings in another one, so that one stays. $a is a different key,
    // as case counts.
    EXPECT_EQ(ExpandParams("$A+$B*$a", {{"$A", 1}, {"$B", "$A"}}), "1+$A*$a") << "one after the other";
    // The other way round $B first gives "$A+$A", and then both are replaced.
    EXPECT_EQ(ExpandParams("$B+$A", {{"$B", "$A"}, {"$A", std::int64_t{1} << 40}}), "1099511627776+1099511627776");
    EXPECT_EQ(EvaluateToDouble("$X^2", {{"$X", -2}}), -4);
    EXPECT_EQ(EvaluateInt("$X*2.6", {{"$X", -1}}), -2);
    EXPECT_EQ(EvaluateInt("10^10"), 2147483647);
    EXPECT_EQ(EvaluateInt("0/0"), 0);
    EXPECT_FALSE(EvaluateToBool("0.0005"));
    // 0/0 is not a number, which is not near 0 and so counts as true, though EvaluateInt makes it
    // 0.
    EXPECT_TRUE(EvaluateToBool("0/0"));
}

// Large and small numbers were once written with an exponent, which no formula understands.
TEST(ExpressionEvaluatorTest, NumbersAreAlwaysPlain) {
    EXPECT_EQ(ExpressionParam("$X", 12'000'000.0F).Value, "12000000");
    EXPECT_EQ(ExpressionParam("$X", 0.1F).Value, "0.1");
    EXPECT_EQ(ExpressionParam("$X", 1.0 / 3).Value, "0.333333333333333");
    EXPECT_EQ(EvaluateCompoundToInt("[$STRUCTURE]", {{"$STRUCTURE", 12'000'000.0F}}), 12'000'000);
    // Written as 1.5E-06 and cut at the point, this would be 1.
    EXPECT_EQ(EvaluateCompoundToInt("[0.0000015]"), 0);
    EXPECT_EQ(EvaluateCompoundToString("[10^20]"), "100000000000000000000");
}

TEST(ExpressionEvaluatorTest, Compounds) {
    const struct {
        const char* compound;
        std::vector<ExpressionParam> parameters;
        const char* text;
    } cases[] = {
        {"[1+$SKILLS+$BOOSTS+$HEROSKILLS+$STRUCTURE]",
         {{"$SKILLS", 0.1F}, {"$BOOSTS", 0.0F}, {"$HEROSKILLS", 0.25F}, {"$STRUCTURE", 0.0F}},
         "1.35"},
        {"[100+[$LEVEL*{$RSS@10,8,6,4}]]", {{"$LEVEL", 3}, {"$RSS", 1}}, "124"},
        // A choice by index: beyond the ends the first or the last option.
        {"{$T@0,0,1,1,1,1}", {{"$T", 2}}, "1"},
        {"{9@a,b,c}", {}, "c"},
        {"{-1@a,b,c}", {}, "a"},
        {"{2147483647@a}", {}, "a"},
        {"<{1.5@a,b}{1@a@b}>", {}, "<>"},
        // A choice by condition.
        {"{1?a:b}{0?a:b}{2?a:b}", {}, "abb"},
        {"<{1?a}{1?a:b:c}>", {}, "<>"},
        // Text around brackets stays, blanks go.
        {"a b[1 + 1]\tc\xC2\xA0\xE2\x80\x89"
         "d\xC3\xA9",
         {},
         "ab2cd\xC3\xA9"},
        {"(t_rss_a=100,t_rss_b=[2*100])", {}, "(t_rss_a=100,t_rss_b=200)"},
        {"[]", {}, ""},
        {"[1/3]", {}, "0.333333333333333"},
        // Brackets that do not fit.
        {"{a]", {}, "{a]"},
        {"[2*3}", {}, "6"},
        {"a[1+1][b", {}, "[b"},
    };
    // The signs < and > in some cases stand around choices that give nothing, to show that only
    // the choice vanished.
    for (const auto& [compound, parameters, text] : cases)
        EXPECT_EQ(EvaluateCompoundToString(compound, parameters), text) << compound;
}

TEST(ExpressionEvaluatorTest, CompoundsAsNumbers) {
    // The result passes through a text of 15 digits, so it is not the double nearest to 1/3.
    EXPECT_EQ(EvaluateCompoundToDouble("[1/3]"), 0.333333333333333);
    EXPECT_EQ(EvaluateCompoundToFloat("[1/10]"), 0.1F);
    EXPECT_EQ(EvaluateCompoundToDouble("1E5"), 100'000) << "only formulas have no exponents";
    EXPECT_EQ(EvaluateCompoundToDouble("[1/0]"), INFINITY);
    EXPECT_EQ(EvaluateCompoundToDouble("[]"), 0);
    EXPECT_EQ(EvaluateCompoundToDouble("1,5"), 0);

    EXPECT_EQ(EvaluateCompoundToInt("2.9"), 2);
    EXPECT_EQ(EvaluateCompoundToInt("[0-2.9]"), -2);
    // 2147483648 does not fit 32 bits. EvaluateInt would give 2147483647 instead.
    EXPECT_EQ(EvaluateCompoundToInt("[2147483647+1]"), 0) << "a peer reads it as 0 too";
    EXPECT_EQ(EvaluateCompoundToInt("[1/0]"), 0);

    EXPECT_TRUE(EvaluateCompoundToBool("[2>1]"));
    EXPECT_FALSE(EvaluateCompoundToBool("yes"));
}

TEST(ExpressionEvaluatorTest, MalformedCompoundsSayWhatIsWrong) {
    // The messages quote the compound as far as it was reduced, so the blank in "{1 ?2?3}" is
    // gone. An error inside square brackets comes from the formula and names only the token, in
    // lower case.
    const std::pair<const char*, const char*> cases[] = {
        {"{1}", "EvaluateExpression: @ or ? not found inside {}: {1}"},
        {"{1 ?2?3}", "EvaluateExpression: @ or ? not found inside {}: {1?2?3}"},
        {"{a?b:c}", "EvaluateExpression: ? has invalid value: {a?b:c}"},
        {"x[1+$Y]", "EvaluateExpression: Op not found: $y"},
        {"[1+1]]", "Unbalanced brackets!: [1+1]]"},
        {"}", "Unbalanced brackets!: }"},
    };
    for (const auto& [compound, message] : cases) {
        try {
            // The failure is recorded only once its whole message is built, so a call that throws
            // goes to the catch without one.
            ADD_FAILURE() << compound << " gave " << EvaluateCompoundToString(compound);
        } catch (const CoreError& error) {
            EXPECT_EQ(error.what(), "Core failure: " + std::string(message));
        }
    }
    // The throws above left half-built text and open brackets in the thread's buffers; Reduce has
    // to clear them first.
    EXPECT_EQ(EvaluateCompoundToString("[1+1]"), "2") << "a failure leaves nothing behind";
}

// Each level of brackets copies what is inside it.
TEST(ExpressionEvaluatorTest, DeepNestingIsRefused) {
    std::string compound;
    // Without the limit each of the 200,000 levels would copy the million characters inside it,
    // 200 billion in all.
    for (int i = 0; i < 200'000; ++i) compound += "{0@";
    EXPECT_THROW(EvaluateCompoundToString(compound + std::string(1'000'000, 'x') + std::string(200'000, '}')),
                 CoreError);
}

TEST(ExpressionCacheTest, ForgetsWhatWasNotAskedForTheLongest) {
    ExpressionCache cache(2);
    cache.Add("A", 1);
    cache.Add("B", 2);
    // Being found counts as being asked for: it makes A younger than B, so adding C to the full
    // cache drops B.
    ASSERT_NE(cache.Find("A"), nullptr);
    EXPECT_EQ(*cache.Find("A"), 1);
    cache.Add("C", 3);
    EXPECT_TRUE(cache.ContainsKey("A"));
    EXPECT_FALSE(cache.ContainsKey("B"));
    EXPECT_EQ(*cache.Find("C"), 3);
}

}  // namespace Korrin::Engine::Core::ExpressionEvaluator
