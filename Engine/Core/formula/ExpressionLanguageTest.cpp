/*
 * Pins down the rules of the arithmetic, which differ from common ones, with tables of formulas
 * and their values or error messages. Each formula is computed anew by EvaluateExpression, without
 * parameters or cache. The last test feeds it formulas of a million characters, which must end in
 * a value or in a CoreError.
 */
#include "Engine/Core/formula/ExpressionLanguage.h"

#include <cmath>

#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core::ExpressionEvaluator {

TEST(ExpressionLanguageTest, Values) {
    // Several values look odd but follow from operators waiting for the closing parenthesis. In
    // "max(1+2,3)" the + then takes the last two values, which leaves max(1,5). In "max(-1,2)" the
    // sign goes to the 2, which leaves max(1,-2).
    const std::pair<const char*, double> cases[] = {
        // What binds how.
        {"1+2*3", 7},
        {"2^3^2", 512},
        {"-2^2", -4},
        {"2^-1", 0.5},
        {"2^3*2+1", 17},
        {"5 - -2", 7},
        {"5 - + 2", 3},
        {"+3", 3},
        {"2*~3", -6},
        {"-5%3", -2},
        {"2*3%4", 2},
        {"10-4-3", 3},
        {"(10-4)*(1+1)", 12},
        {"1+2==3", 1},
        {"3==1+2", 2},
        {"1 && 0 || 1", 1},
        {"2>1 && 0.0005", 0},
        // Nearly equal is equal.
        {"1==1.0009", 1},
        {"1==1.0011", 0},
        {"1!=1.0009", 0},
        {"1.0005<=1", 1},
        {"1>=1.0005", 1},
        {"2>=1", 1},
        {"1<=2", 1},
        {"1<1.0005", 1},
        // Functions and their arguments.
        {"sin(0)+1", 1},
        {"sin 0 + 1", std::sin(1.0)},
        {"2*ceil(2.1)", 6},
        {"ceil(2.1)*2", 6},
        {"max(1+2,3)", 5},
        {"max((1+2),3)", 3},
        {"max(-1,2)", 1},
        {"MIN(4 2)*Pi", 2 * 3.141592653589793},
        {"log(e)", 1},
        {"abs(0-3)", 3},
        {"sqrt(pow(3,2)+16)", 5},
        {"floor(0-0.5)", -1},
        // Roundings.
        {"round(2.5)", 2},
        {"round(3.5)", 4},
        {"round(-2.5)", -2},
        {"round(-3.5)", -4},
        {"round(2.4999)", 2},
        {"rtz(17,5)", 15},
        {"rtz(12.5,5)", 10},
        {"rtz(17.5,5)", 20},
        {"rtr(1049.9)", 1000},
        {"rtr(1050)", 1100},
        {"rtr(81)", 80},
        {"rtr(80)", 80},
        {"rtr(27)", 30},
        {"rtr(26)", 25},
        {"rtr(23.9)", 23},
        {"lvl(10,2,3)", 40},
        {"lvl(10,2,0)", 10},
        // Arithmetic never fails.
        {"1/0", std::numeric_limits<double>::infinity()},
        {"rtr(1/0)", 9.2233720368547758e18},
        {"2)", 2},
    };
    // Allows a difference in the last bits, as the C library decides those of sin or log.
    for (const auto& [formula, value] : cases) EXPECT_DOUBLE_EQ(EvaluateExpression(formula), value) << formula;
    // Not a number equals nothing, itself included, so these two cannot stand in the table.
    EXPECT_TRUE(std::isnan(EvaluateExpression("max(1,0/0)")));
    // The inner parentheses matter: "min(0/0,1)" would divide 0 by 1 and give 0.
    EXPECT_TRUE(std::isnan(EvaluateExpression("min((0/0),1)")));
}

TEST(ExpressionLanguageTest, MalformedFormulasSayWhatIsWrong) {
    // "2PI" and "1e5" are read without trouble, as two and three values, and fail only because no
    // operator joins them.
    const std::pair<const char*, const char*> cases[] = {
        {"", "Evaluation error!: "},
        {"2 3", "Evaluation error!: 2 3"},
        {"2PI", "Evaluation error!: 2PI"},
        {"1e5", "Evaluation error!: 1e5"},
        {"lvl(1,2)", "Evaluation error!: lvl(1,2)"},
        {"*", "Evaluation error!: *"},
        {"(1+2", "Unbalanced parenthesis!: (1+2"},
        {"1+2)", "Unbalanced parenthesis!: 1+2)"},
        {"3$X", "EvaluateExpression: Op not found: $x"},
        {"* 1.5.", "EvaluateExpression: Op not found: ."},
        {"1,,2", "EvaluateExpression: Op not found: ,,"},
        {"2%%3", "EvaluateExpression: Op not found: %%"},
        {"1=1", "EvaluateExpression: Op not found: ="},
        {"Infinity", "EvaluateExpression: Op not found: infinity"},
    };
    for (const auto& [formula, message] : cases) {
        try {
            ADD_FAILURE() << formula << " gave " << EvaluateExpression(formula);
        } catch (const CoreError& error) {
            EXPECT_EQ(error.what(), "Core failure: " + std::string(message));
        }
    }
}

// Formulas are downloaded: none may end the process or keep it busy.
TEST(ExpressionLanguageTest, HugeFormulas) {
    const std::string open(1'000'000, '('), close(1'000'000, ')');
    EXPECT_EQ(EvaluateExpression(open + "7" + close), 7);
    EXPECT_THROW(EvaluateExpression(open), CoreError);
    // All of it is one unknown word, whereas the digits below are one number beyond what a double
    // holds.
    EXPECT_THROW(EvaluateExpression(std::string(1'000'000, '%')), CoreError);
    EXPECT_THROW(EvaluateExpression(std::string(1'000'000, '9')), CoreError);
    // The number of signs is even, so they cancel out.
    EXPECT_EQ(EvaluateExpression(std::string(1'000'000, '-').append("7")), 7);
}

}  // namespace Korrin::Engine::Core::ExpressionEvaluator
