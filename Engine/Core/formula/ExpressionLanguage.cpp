/*
 * Computes a plain formula in one pass with two stacks, one for operators and one for values.
 * Tokens cuts the text into tokens and tells signs from operations; Evaluation pushes numbers at
 * once and lets operators wait until a weaker one, a closing parenthesis or the end makes them
 * apply. Compute does the arithmetic on the operands lying last on the value stack. Nothing calls
 * itself, so nesting costs memory in the vectors and not on the call stack. Text that cannot be
 * read fails as soon as it is met, missing operands only at the end.
 */
#include "Engine/Core/formula/ExpressionLanguage.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "Base/Numbers.h"
#include "Base/Text.h"
#include "Engine/Core/values/Blanks.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core::ExpressionEvaluator {

namespace {

// The order says what binds how: see the functions below.
enum class TokenType : std::uint8_t {
    // clang-format off
    None, Comma, Number, Constant,
    // The functions below test ranges from Plus to Or, to Exponent, and from Sine to Lvl. A new
    // type has to stand inside the range whose rules it follows.
    Plus, Minus,
    Multiply, Divide, Modulo, EqualTo, NotEqualTo, GreaterThan, LessThan, GreaterThanOrEqualTo, LessThanOrEqualTo, And, Or,
    // Outside the binary range on purpose: these do not make waiting operators apply, so they pile
    // up and are worked off from the right. 2^3^2 is 2^9, and -2^2 negates 4.
    UnaryMinus, Exponent,
    Sine, Cosine, Tangent, Ceil, Floor, Round, Abs, Log, Sqrt, Pow, Rtr, Rtz, Max, Min, Lvl,
    LeftParenthesis, RightParenthesis
    // clang-format on
};
bool IsSum(TokenType type) { return type == TokenType::Plus || type == TokenType::Minus; }
bool IsBinary(TokenType type) { return type >= TokenType::Plus && type <= TokenType::Or; }
bool IsOperator(TokenType type) { return type >= TokenType::Plus && type <= TokenType::Exponent; }
bool IsFunction(TokenType type) { return type >= TokenType::Sine && type <= TokenType::Lvl; }

// ---- the tokens ----

struct Symbol {
    std::string_view text;
    TokenType type;
};
// Those with the same first character stand together, the longer before its own beginning.
constexpr Symbol Symbols[] = {
    {"+", TokenType::Plus},
    {"-", TokenType::Minus},
    {"*", TokenType::Multiply},
    {"/", TokenType::Divide},
    {"^", TokenType::Exponent},
    {"(", TokenType::LeftParenthesis},
    {")", TokenType::RightParenthesis},
    {"==", TokenType::EqualTo},
    {"!=", TokenType::NotEqualTo},
    {">=", TokenType::GreaterThanOrEqualTo},
    {">", TokenType::GreaterThan},
    {"<=", TokenType::LessThanOrEqualTo},
    {"<", TokenType::LessThan},
    {"&&", TokenType::And},
    {"||", TokenType::Or},
    {"abs", TokenType::Abs},
    {"cos", TokenType::Cosine},
    {"ceil", TokenType::Ceil},
    {"e", TokenType::Constant},
    {"floor", TokenType::Floor},
    {"log", TokenType::Log},
    {"lvl", TokenType::Lvl},
    {"max", TokenType::Max},
    {"min", TokenType::Min},
    {"pi", TokenType::Constant},
    {"pow", TokenType::Pow},
    {"round", TokenType::Round},
    {"rtr", TokenType::Rtr},
    {"rtz", TokenType::Rtz},
    {"sin", TokenType::Sine},
    {"sqrt", TokenType::Sqrt},
    {"tan", TokenType::Tangent},
};
// Also means "none" in FirstSymbol, whose entries are bytes, so the table must not grow beyond 255
// symbols.
constexpr std::size_t NoSymbol = std::size(Symbols);

// For each possible byte, the index of the first symbol that begins with it; letters lead there in
// both cases.
constexpr auto FirstSymbol = [] {
    std::array<std::uint8_t, 256> first{};
    first.fill(NoSymbol);
    // Runs backwards so that the foremost symbol is written last and stays: for "c" first ceil,
    // then cos, which stands before it.
    for (std::size_t i = NoSymbol; i-- > 0;) {
        const char c = Symbols[i].text[0];
        first[static_cast<std::uint8_t>(c)] = static_cast<std::uint8_t>(i);
        if (c >= 'a' && c <= 'z') first[static_cast<std::uint8_t>(c - 'a' + 'A')] = static_cast<std::uint8_t>(i);
    }
    return first;
}();

// Only ASCII letters change, whatever the locale.
char Lowered(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }

bool BeginsWith(std::string_view text, std::string_view symbol) {
    if (text.size() < symbol.size()) return false;
    for (std::size_t i = 1; i < symbol.size(); ++i)
        if (Lowered(text[i]) != symbol[i]) return false;
    return true;  // the first character has chosen the symbol
}

// `text` must not be empty. The search ends where the first character changes, which is why
// symbols with the same one have to stand together, and the first hit wins: were ">" before ">=",
// the "=" would be left over as an unknown word.
const Symbol* FindSymbol(std::string_view text) {
    const std::size_t first = FirstSymbol[static_cast<std::uint8_t>(text[0])];
    for (std::size_t i = first; i < NoSymbol && Symbols[i].text[0] == Symbols[first].text[0]; ++i)
        if (BeginsWith(text, Symbols[i].text)) return &Symbols[i];
    return nullptr;
}

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

[[noreturn]] void FailUnknown(std::string_view token) {
    throw CoreError("EvaluateExpression: Op not found: " + ToLower(token));
}

double ReadNumber(std::string_view digits) {
    if (const auto number = ParseNumber<double>(digits)) return *number;
    FailUnknown(digits);  // beyond what a double holds
}

// Cuts a formula into tokens. Signs are told from the operations of the same look: a "+" that is a sign is left out.
class Tokens {
public:
    explicit Tokens(std::string_view formula) : m_rest(formula) {}

    struct Token {
        TokenType type;
        std::string_view text;
    };
    // None at the end.
    Token Next() {
        // Goes round again for what is left out, a "+" as a sign or a comma.
        while (true) {
            SkipBlanks();
            if (m_rest.empty()) return {TokenType::None, {}};
            const Token token = Read();
            // A "+" or "-" is an operation only behind a number, a constant or a closing
            // parenthesis. At the start and behind an operator, a function, a "(" or a comma it is
            // a sign: in "5 - -2" the second one is.
            const bool isSign = IsSum(token.type) && !m_afterValue;
            m_afterValue = token.type == TokenType::Number || token.type == TokenType::Constant ||
                           token.type == TokenType::RightParenthesis;
            if (isSign && token.type == TokenType::Minus) return {TokenType::UnaryMinus, token.text};
            if (!isSign && token.type != TokenType::Comma) return token;
        }
    }

private:
    void SkipBlanks() {
        while (const std::size_t length = BlankLength(m_rest)) m_rest.remove_prefix(length);
    }
    Token Read() {
        // Needs at least one character left, which Next has made sure of.
        if (IsDigit(m_rest[0])) return {TokenType::Number, Take(NumberLength())};
        if (const Symbol* symbol = FindSymbol(m_rest)) return {symbol->type, Take(symbol->text.size())};
        const std::string_view word = Take(WordLength());
        // These three are not in Symbols, so a run of them is read as one word: ",," and "%%" are
        // unknown and not two tokens.
        if (word == ",") return {TokenType::Comma, word};
        if (word == "%") return {TokenType::Modulo, word};
        if (word == "~") return {TokenType::UnaryMinus, word};
        FailUnknown(word);
    }
    std::size_t NumberLength() const {
        const std::size_t whole = DigitsEnd(0);
        const std::size_t end = whole < m_rest.size() && m_rest[whole] == '.' ? DigitsEnd(whole + 1) : whole;
        // "2." gives the number 2 and leaves the point, which then fails as an unknown word.
        return end == whole + 1 ? whole : end;  // a point needs a digit behind it
    }
    std::size_t DigitsEnd(std::size_t at) const {
        while (at < m_rest.size() && IsDigit(m_rest[at])) ++at;
        return at;
    }
    // Up to where something known begins.
    std::size_t WordLength() const {
        // The first character is already known to begin nothing, and taking it means that a word
        // is never empty. Symbols end the word even in the middle: a forgotten $LEVEL is reported
        // as "$l", because the next letter is the constant e.
        std::size_t end = 1;
        for (; end < m_rest.size(); ++end) {
            const std::string_view next = m_rest.substr(end);
            if (IsDigit(next[0]) || BlankLength(next) != 0 || FindSymbol(next)) break;
        }
        return end;
    }
    std::string_view Take(std::size_t length) {
        const std::string_view text = m_rest.substr(0, length);
        m_rest.remove_prefix(length);
        return text;
    }

    // A view of what is still unread. The tokens point into the same text, so the formula has to
    // outlive them.
    std::string_view m_rest;
    bool m_afterValue = false;
};

// ---- the arithmetic ----

int OperandCount(TokenType type) {
    switch (type) {
        case TokenType::Lvl:
            return 3;
        case TokenType::Pow:
        case TokenType::Rtz:
        case TokenType::Max:
        case TokenType::Min:
            return 2;
        default:
            return IsFunction(type) || type == TokenType::UnaryMinus ? 1 : 2;
    }
}

// Halves go to the even neighbour.
double RoundHalfToEven(double x) {
    const double whole = std::trunc(x);
    // Only exact halves get here: 2.5 has the even whole part 2 and stays 2, 3.5 goes on to 4, and
    // -3.5 goes away from zero to -4.
    if (std::abs(x - whole) == 0.5) return std::fmod(whole, 2) == 0 ? whole : whole + std::copysign(1, x);
    return x >= 0 ? std::floor(x + 0.5) : std::ceil(x - 0.5);
}

// Not a number on either side is the result: as `a` it is asked for, and as `b` it makes the
// comparison false.
double Larger(double a, double b) { return std::isnan(a) || a > b ? a : b; }
double Smaller(double a, double b) { return std::isnan(a) || a < b ? a : b; }

// The step through float comes before rounding down, so 16777217 is already 16777216 when
// RoundToRounder gets it.
double RoundFigure(double x) { return static_cast<double>(RoundToRounder(ToInt64(std::floor(static_cast<float>(x))))); }

// `x` are the operands as they were written.
double Compute(TokenType type, const double* x) {
    switch (type) {
        case TokenType::Plus:
            return x[0] + x[1];
        case TokenType::Minus:
            return x[0] - x[1];
        case TokenType::Multiply:
            return x[0] * x[1];
        case TokenType::Divide:
            return x[0] / x[1];
        case TokenType::Modulo:
            // The result has the sign of the first operand: -5%3 is -2.
            return std::fmod(x[0], x[1]);
        case TokenType::EqualTo:
            return Near(x[0], x[1]);
        case TokenType::NotEqualTo:
            return !Near(x[0], x[1]);
        case TokenType::GreaterThan:
            return x[0] > x[1];
        case TokenType::LessThan:
            return x[0] < x[1];
        case TokenType::GreaterThanOrEqualTo:
            // Near makes this wider than ">" alone: 1>=1.0005 is 1. The strict comparisons have no
            // such margin, so 1<1.0005 is 1 as well.
            return x[0] > x[1] || Near(x[0], x[1]);
        case TokenType::LessThanOrEqualTo:
            return x[0] < x[1] || Near(x[0], x[1]);
        case TokenType::And:
            return DoubleToBool(x[0]) && DoubleToBool(x[1]);
        case TokenType::Or:
            return DoubleToBool(x[0]) || DoubleToBool(x[1]);
        case TokenType::UnaryMinus:
            return -x[0];
        case TokenType::Exponent:
        case TokenType::Pow:
            return std::pow(x[0], x[1]);
        case TokenType::Sine:
            return std::sin(x[0]);
        case TokenType::Cosine:
            return std::cos(x[0]);
        case TokenType::Tangent:
            return std::tan(x[0]);
        case TokenType::Ceil:
            return std::ceil(x[0]);
        case TokenType::Floor:
            return std::floor(x[0]);
        case TokenType::Round:
            return RoundHalfToEven(x[0]);
        case TokenType::Abs:
            return std::abs(x[0]);
        case TokenType::Log:
            return std::log(x[0]);
        case TokenType::Sqrt:
            return std::sqrt(x[0]);
        case TokenType::Rtr:
            return RoundFigure(x[0]);
        case TokenType::Rtz:
            // The nearest multiple of the second operand, halves to the even one: 12.5 by 5 is 2.5
            // steps, so 2, which gives 10.
            return RoundHalfToEven(x[0] / x[1]) * x[1];
        case TokenType::Max:
            return Larger(x[0], x[1]);
        case TokenType::Min:
            return Smaller(x[0], x[1]);
        case TokenType::Lvl:
            // The first level has the factor 1, and levels below it do too: lvl(10,2,3) is 10*2^2,
            // 40, and lvl(10,2,0) is 10.
            return RoundHalfToEven(x[0] * std::pow(x[1], Larger(x[2] - 1, 0)));
        default:
            return 0;
    }
}

// ---- the evaluation ----

// Operators wait until what follows binds less; then they take their operands from the values.
class Evaluation {
public:
    Evaluation(std::string_view formula, std::vector<TokenType>& operators, std::vector<double>& values)
        : m_formula(formula), m_operators(operators), m_values(values) {
        // The stacks are borrowed from the thread and may hold what a formula that failed has
        // left.
        m_operators.clear();
        m_values.clear();
    }

    double Run() {
        Tokens tokens(m_formula);
        for (auto token = tokens.Next(); token.type != TokenType::None; token = tokens.Next()) Take(token);
        while (!m_operators.empty()) {
            if (m_operators.back() == TokenType::LeftParenthesis) FailUnbalanced();
            ApplyLast();
        }
        // Just one value may remain. "2 3" leaves two because no operator joins them, and an empty
        // formula leaves none.
        if (m_operandMissing || m_values.size() != 1) throw CoreError("Evaluation error!: " + std::string(m_formula));
        return m_values[0];
    }

private:
    void Take(const Tokens::Token& token) {
        if (token.type == TokenType::Number) {
            m_values.push_back(ReadNumber(token.text));
        } else if (token.type == TokenType::Constant) {
            // The constants share a type and are told apart by length, "e" having one character
            // and "pi" two. A third one would need more than that.
            m_values.push_back(token.text.size() == 1 ? 2.718281828459045 : 3.141592653589793);
        } else if (token.type == TokenType::RightParenthesis) {
            CloseParenthesis();
        } else {
            // The rest only wait: in "2^-1" the sign is pushed on top of ^ and so applies to the 1
            // first.
            if (IsBinary(token.type)) ApplyWhatBinds(token.type);
            m_operators.push_back(token.type);
        }
    }
    // Applies the operators that come before this one.
    void ApplyWhatBinds(TokenType next) {
        // A sum applies all waiting operators, the others all but sums: in 1+2*3 the + stays below
        // the *, in 3==1+2 the == is done before the +. A "(" or a function ends the loop, so "sin
        // 0 + 1" adds before it takes the sine.
        while (!m_operators.empty() && IsOperator(m_operators.back()) && (IsSum(next) || !IsSum(m_operators.back())))
            ApplyLast();
    }
    // One without a counterpart is ignored where no operator waits.
    void CloseParenthesis() {
        // So "2)" is 2, but in "1+2)" the + is applied, no "(" turns up below it, and the formula
        // fails.
        if (m_operators.empty()) return;
        while (m_operators.back() != TokenType::LeftParenthesis) {
            ApplyLast();
            if (m_operators.empty()) FailUnbalanced();
        }
        m_operators.pop_back();
        // Applied at once, so that "sin(0)+1" does not draw the +1 into the sine.
        if (!m_operators.empty() && IsFunction(m_operators.back())) ApplyLast();
    }
    // A missing operand is reported at the end: what is wrong with the text itself comes first.
    void ApplyLast() {
        const TokenType type = m_operators.back();
        m_operators.pop_back();
        const auto count = static_cast<std::size_t>(OperandCount(type));
        // Stays set once it is, and from then on operators are only popped. In "**$" the second *
        // finds the first without operands, yet "$" is what gets reported.
        m_operandMissing |= m_values.size() < count;
        if (m_operandMissing) return;
        // The operands are the last values in the order they were written, wherever they stand. In
        // "1+lvl(1,2)" lvl takes the leading 1 as well, and the mistake shows when the + lacks a
        // value.
        const std::size_t first = m_values.size() - count;
        m_values[first] = Compute(type, &m_values[first]);
        m_values.resize(first + 1);
    }
    [[noreturn]] void FailUnbalanced() const { throw CoreError("Unbalanced parenthesis!: " + std::string(m_formula)); }

    std::string_view m_formula;
    std::vector<TokenType>& m_operators;
    std::vector<double>& m_values;
    bool m_operandMissing = false;
};

}  // namespace

double EvaluateExpression(std::string_view formula) {
    // Kept by the thread so that later formulas reuse the memory. Evaluation never starts another
    // one, so a single pair is enough.
    thread_local std::vector<TokenType> operators;
    thread_local std::vector<double> values;
    return Evaluation(formula, operators, values).Run();
}

}  // namespace Korrin::Engine::Core::ExpressionEvaluator
