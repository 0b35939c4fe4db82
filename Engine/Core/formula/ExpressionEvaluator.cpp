/*
 * Turns texts with parameters into numbers or into other texts. Both ways begin with Expand, which
 * puts in the parameter values. A plain formula then goes to EvaluateCached, which asks the
 * thread's cache before it computes. A compound goes through Compound, which copies it character
 * by character and replaces a pair of brackets as soon as it closes; square brackets end in the
 * same EvaluateCached. The conversions to float, integer and bool start from the double or from
 * the reduced text.
 */
#include "Engine/Core/formula/ExpressionEvaluator.h"

#include <algorithm>
#include <utility>

#include "Base/Numbers.h"
#include "Base/Text.h"
#include "Engine/Core/formula/ExpressionCache.h"
#include "Engine/Core/formula/ExpressionLanguage.h"
#include "Engine/Core/values/Blanks.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core::ExpressionEvaluator {

namespace {

// With LongestCached this bounds the formula texts a thread's cache holds: 4096 times 1024
// characters, 4 MiB.
constexpr std::size_t CachedFormulas = 4096;
// Formulas come from outside: without limits a hostile one could fill the memory or take hours.
constexpr std::size_t LongestCached = 1024;
constexpr std::size_t DeepestNesting = 100;

// Replaces the keys in `text`; `spare` is a buffer.
void Expand(std::string& text, ExpressionParams parameters, std::string& spare) {
    for (const ExpressionParam& parameter : parameters) {
        // An empty key would be found at the same place forever, so it is skipped.
        std::size_t at = parameter.Key.empty() ? std::string::npos : text.find(parameter.Key);
        if (at == std::string::npos) continue;
        std::size_t from = 0;
        spare.clear();
        for (; at != std::string::npos; at = text.find(parameter.Key, from)) {
            // The search goes on in the old text, so a value that contains its own key is not
            // expanded again. Only the parameters behind it see the value.
            spare.append(text, from, at - from).append(parameter.Value);
            from = at + parameter.Key.size();
        }
        spare.append(text, from);
        std::swap(text, spare);
    }
}

// The key is the text with its parameters already in it, so "$X+1" has one entry for each value of
// $X.
double EvaluateCached(std::string_view formula) {
    thread_local ExpressionCache cache(CachedFormulas);
    if (const double* known = cache.Find(formula)) return *known;
    // A malformed formula throws here, before Add, and is computed anew each time.
    const double value = EvaluateExpression(formula);
    if (formula.size() <= LongestCached) cache.Add(formula, value);
    return value;
}

// ---- choices ----

bool HoldsOnce(std::string_view text, char c) { return std::ranges::count(text, c) == 1; }

// Needs the separator to be there: without it `at + 1` wraps round to 0 and both parts are the
// whole text. The callers ask HoldsOnce first.
std::pair<std::string_view, std::string_view> Cut(std::string_view text, char separator) {
    const std::size_t at = text.find(separator);
    return {text.substr(0, at), text.substr(at + 1)};
}

// "2@10,8,6,4" is 6.
std::string_view ChooseByIndex(std::string_view choice) {
    if (!HoldsOnce(choice, '@')) return {};
    auto [indexText, options] = Cut(choice, '@');
    const auto index = ParseLooseNumber<std::int32_t>(indexText);
    if (!index) return {};
    // Ends at the last option, so a huge index costs no more steps than there are commas. A
    // negative one never enters the loop and leaves the first option.
    for (std::int32_t i = 0; i < *index; ++i) {
        const std::size_t comma = options.find(',');
        if (comma == std::string_view::npos) break;
        options.remove_prefix(comma + 1);
    }
    return options.substr(0, options.find(','));
}

// "1?a:b" is a.
std::string_view ChooseByCondition(std::string_view choice) {
    const auto fail = [choice](const char* why) { throw CoreError(why + ("{" + std::string(choice) + "}")); };
    // A missing "?" or an unreadable value raises an error, but a wrong number of ":" gives an
    // empty text.
    if (!HoldsOnce(choice, '?')) fail("EvaluateExpression: @ or ? not found inside {}: ");
    const auto [valueText, options] = Cut(choice, '?');
    const auto value = ParseLooseNumber<std::int32_t>(valueText);
    if (!value) fail("EvaluateExpression: ? has invalid value: ");
    if (!HoldsOnce(options, ':')) return {};
    const auto [one, other] = Cut(options, ':');
    return *value == 1 ? one : other;
}

// ---- compounds ----

// Reduces a compound in place: `m_text` holds what is done, and each bracket that closes is replaced by its result.
class Compound {
public:
    std::string_view Reduce(std::string_view compound, ExpressionParams parameters) {
        m_source.assign(compound);
        // m_text serves as the spare buffer here and holds remains afterwards, so it is cleared
        // only after this. Clearing m_open drops what a call that threw has left.
        Expand(m_source, parameters, m_text);
        m_text.clear();
        m_open.clear();
        for (std::size_t i = 0; i < m_source.size();) {
            const std::size_t blank = BlankLength(std::string_view(m_source).substr(i));
            if (blank == 0) Take(m_source[i]);
            i += std::max<std::size_t>(blank, 1);
        }
        // Of a bracket that never closes, only what follows it is left.
        return std::string_view(m_text).substr(m_open.empty() ? 0 : m_open.back());
    }

private:
    void Take(char c) {
        if (c == '[' || c == '{') {
            if (m_open.size() == DeepestNesting) throw CoreError("Brackets nested too deep: " + m_source);
            // Taken before the bracket is appended, so that the position is that of the bracket
            // itself.
            m_open.push_back(m_text.size());
        }
        m_text += c;
        if (c == ']' || c == '}') Close();
    }
    // Inner brackets close first, so `inside` has none left to reduce: in "[100+[3*{1@10,8,6,4}]]"
    // the braces become 8, then "[3*8]" becomes 24 and the rest 124.
    void Close() {
        if (m_open.empty()) throw CoreError("Unbalanced brackets!: " + m_source);
        const std::size_t start = m_open.back();
        m_open.pop_back();
        const std::string_view inside = std::string_view(m_text).substr(start + 1, m_text.size() - start - 2);
        // The opening bracket decides what is done: "[2*3}" is computed, while "{a]" stays as
        // text.
        if (m_text[start] == '[') {
            const bool isEmpty = inside.empty();
            const double value = isEmpty ? 0 : EvaluateCached(inside);
            // `inside` points into m_text and is of no use from here on; the value had to be
            // computed before.
            m_text.resize(start);
            if (!isEmpty) AppendPlainDecimal(m_text, value, 15);
        } else if (m_text.back() == '}') {
            const bool byIndex = inside.find('@') != std::string_view::npos;
            Keep(start, byIndex ? ChooseByIndex(inside) : ChooseByCondition(inside));
        }
    }
    // Of all from `start` on, only this part of it.
    void Keep(std::size_t start, std::string_view part) {
        // `part` lies in m_text behind `start`, so it is copied forwards, and before the resize
        // that could cut it off.
        if (!part.empty()) std::copy(part.begin(), part.end(), m_text.begin() + static_cast<std::ptrdiff_t>(start));
        m_text.resize(start + part.size());
    }

    std::string m_source, m_text;
    std::vector<std::size_t> m_open;  // where the open brackets begin in m_text
};

// Valid until the thread's next call.
std::string_view Reduce(std::string_view compound, ExpressionParams parameters) {
    thread_local Compound buffers;
    return buffers.Reduce(compound, parameters);
}

}  // namespace

std::string ExpandParams(std::string_view text, ExpressionParams parameters) {
    std::string expanded(text), spare;
    Expand(expanded, parameters, spare);
    return expanded;
}

double EvaluateToDouble(std::string_view formula, ExpressionParams parameters) {
    // Kept from call to call so that their memory is used again.
    thread_local std::string expanded, spare;
    expanded.assign(formula);
    Expand(expanded, parameters, spare);
    return EvaluateCached(expanded);
}
float EvaluateToFloat(std::string_view formula, ExpressionParams parameters) {
    return static_cast<float>(EvaluateToDouble(formula, parameters));
}
std::int32_t EvaluateInt(std::string_view formula, ExpressionParams parameters) {
    return ToInt32(EvaluateToDouble(formula, parameters));
}
bool EvaluateToBool(std::string_view formula, ExpressionParams parameters) {
    // Values closer to 0 than 0.001 are false; not a number is true, as it is near to nothing.
    return DoubleToBool(EvaluateToDouble(formula, parameters));
}

std::string EvaluateCompoundToString(std::string_view compound, ExpressionParams parameters) {
    return std::string(Reduce(compound, parameters));
}
double EvaluateCompoundToDouble(std::string_view compound, ExpressionParams parameters) {
    return ParseLooseNumber<double>(Reduce(compound, parameters)).value_or(0);
}
float EvaluateCompoundToFloat(std::string_view compound, ExpressionParams parameters) {
    return static_cast<float>(EvaluateCompoundToDouble(compound, parameters));
}
std::int32_t EvaluateCompoundToInt(std::string_view compound, ExpressionParams parameters) {
    // Cutting at the point drops the fraction towards zero: "-2.9" is read as "-2". Unlike
    // EvaluateInt, a number too large for 32 bits gives 0 and not the limit.
    const std::string_view text = Reduce(compound, parameters);
    return ParseLooseNumber<std::int32_t>(text.substr(0, text.find('.'))).value_or(0);
}
bool EvaluateCompoundToBool(std::string_view compound, ExpressionParams parameters) {
    return DoubleToBool(EvaluateCompoundToDouble(compound, parameters));
}

}  // namespace Korrin::Engine::Core::ExpressionEvaluator
