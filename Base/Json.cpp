#include "Base/Json.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <nlohmann/json.hpp>

#include "Base/Errors.h"
#include "Base/Text.h"

namespace Korrin {

// ---- reading ----

namespace {

constexpr std::size_t MaxDepth = 200;

// Gives the library the characters and knows the line of the last one. The library reads one character past a number to
// see its end, so a line counts as begun once its first character is read.
class Characters {
public:
    using iterator_category = std::input_iterator_tag;
    using value_type = char;
    using difference_type = std::ptrdiff_t;
    using pointer = const char*;
    using reference = const char&;

    Characters(const char* at, int& line) : m_at(at), m_line(&line) {}

    reference operator*() const { return *m_at; }
    Characters& operator++() {
        if (m_afterBreak) ++*m_line;
        m_afterBreak = *m_at++ == '\n';
        return *this;
    }
    bool operator==(const Characters& other) const { return m_at == other.m_at; }

private:
    const char* m_at;
    int* m_line;
    bool m_afterBreak = false;
};

// From `[...] parse error at line 2, column 3: syntax error while parsing value - REASON; last read: '...'` or
// `[...] REASON`. What was read stays out of our logs.
std::string ReasonOf(std::string_view text) {
    for (const std::string_view front : {"] ", " - "})
        if (const auto at = text.find(front); at != text.npos) text.remove_prefix(at + front.size());
    return std::string(text.substr(0, std::min(text.find("; last read"), text.find(" parsing '"))));
}

}  // namespace

class Json::Parser : public nlohmann::json_sax<nlohmann::ordered_json> {
public:
    explicit Parser(const int& line) : m_line(line) {}

    Json Take() { return std::move(m_root); }

    bool null() override { return Add(Json()); }
    bool boolean(bool value) override { return Add(value); }
    bool number_integer(std::int64_t value) override { return Add(value); }
    bool number_unsigned(std::uint64_t value) override { return Add(value); }
    bool number_float(double value, const std::string&) override { return Add(value); }
    bool string(std::string& value) override { return Add(std::move(value)); }
    bool binary(nlohmann::ordered_json::binary_t&) override { return false; }  // JSON text has none

    bool start_object(std::size_t) override { return Open(Json::Object()); }
    bool start_array(std::size_t) override { return Open(Json::Array()); }
    bool end_object() override { return Close(); }
    bool end_array() override { return Close(); }
    bool key(std::string& name) override {
        m_name = std::move(name);
        return true;
    }

    bool parse_error(std::size_t, const std::string&, const nlohmann::detail::exception& error) override {
        Fail(ReasonOf(error.what()));
    }

private:
    [[noreturn]] void Fail(const std::string& problem) const {
        throw FormatError("line " + std::to_string(m_line) + ": " + problem);
    }
    bool Add(Json value) {
        value.m_line = m_line;
        value.m_name = std::exchange(m_name, {});
        if (m_open.empty())
            m_root = std::move(value);
        else
            InnermostValues().push_back(std::move(value));
        return true;
    }
    bool Open(Json value) {
        if (m_open.size() == MaxDepth) Fail("nested too deep");
        Add(std::move(value));
        m_open.push_back(m_open.empty() ? &m_root : &InnermostValues().back());
        return true;
    }
    bool Close() {
        m_open.pop_back();
        return true;
    }
    std::vector<Json>& InnermostValues() { return std::get<std::vector<Json>>(m_open.back()->m_value); }

    const int& m_line;
    Json m_root;
    std::vector<Json*> m_open;  // they stay where they are: only the innermost one grows
    std::string m_name;
};

Json Json::Parse(std::string_view text, Comments comments) {
    int line = 1;
    Parser parser(line);
    const char* const end = text.data() + text.size();
    nlohmann::ordered_json::sax_parse(Characters(text.data(), line), Characters(end, line), &parser,
                                      nlohmann::ordered_json::input_format_t::json, true,
                                      comments == Comments::Skipped);
    return parser.Take();
}

// ---- walking ----

bool Json::Bool() const {
    if (const auto* value = std::get_if<bool>(&m_value)) return *value;
    FailAsOther("true or false");
}

double Json::Number() const {
    return std::visit(
        [this]<class T>(const T& value) -> double {
            if constexpr (std::is_arithmetic_v<T> && !std::is_same_v<T, bool>)
                return static_cast<double>(value);
            else
                FailAsOther("a number");
        },
        m_value);
}

const std::string& Json::Text() const {
    if (const auto* value = std::get_if<std::string>(&m_value)) return *value;
    FailAsOther("a text");
}

const std::vector<Json>& Json::Inner(JsonKind kind, std::string_view expected) const {
    if (m_kind != kind) FailAsOther(expected);
    return std::get<std::vector<Json>>(m_value);
}
const std::vector<Json>& Json::Elements() const { return Inner(JsonKind::Array, "an array"); }
const std::vector<Json>& Json::Members() const { return Inner(JsonKind::Object, "an object"); }

const Json* Json::Find(std::string_view name) const {
    const auto& members = Members();
    const auto found = std::find_if(members.rbegin(), members.rend(), [&](const Json& m) { return m.m_name == name; });
    return found == members.rend() ? nullptr : &*found;
}

const Json& Json::At(std::string_view name) const {
    if (const Json* member = Find(name)) return *member;
    Fail(FormatText("\"{0}\" is missing", name));
}

void Json::Fail(std::string_view problem) const {
    std::string text;
    if (m_line != 0) text = "line " + std::to_string(m_line);
    if (!m_name.empty()) text += (text.empty() ? "\"" : ", \"") + m_name + '"';
    if (!text.empty()) text += ": ";
    throw FormatError(text.append(problem));
}

void Json::FailAsOther(std::string_view expected) const {
    constexpr std::array names{"null",   "true or false", "a whole number", "a number with a fraction",
                               "a text", "an array",      "an object"};
    Fail(FormatText("expected {0}, not {1}", expected, names[static_cast<std::size_t>(m_kind)]));
}

// ---- making ----

Json& Json::Add(Json element) {
    if (m_kind != JsonKind::Array) FailAsOther("an array");
    std::get<std::vector<Json>>(m_value).push_back(std::move(element));
    return *this;
}

Json& Json::Add(std::string name, Json member) {
    if (m_kind != JsonKind::Object) FailAsOther("an object");
    member.m_name = std::move(name);
    std::get<std::vector<Json>>(m_value).push_back(std::move(member));
    return *this;
}

// ---- writing ----

namespace {

void AppendQuoted(std::string& out, std::string_view text) {
    constexpr std::string_view special = "\"\\\b\t\n\f\r";
    constexpr std::string_view letters = "\"\\btnfr";
    constexpr std::string_view digits = "0123456789abcdef";
    out += '"';
    for (const char c : text) {
        if (const auto at = special.find(c); at != special.npos)
            (out += '\\') += letters[at];
        else if (static_cast<unsigned char>(c) < ' ')
            ((out += "\\u00") += digits[static_cast<std::size_t>(c) >> 4]) += digits[static_cast<std::size_t>(c) & 15];
        else
            out += c;
    }
    out += '"';
}

template <std::floating_point T>
void AppendNumber(std::string& out, T number) {
    const std::string text = NumberToText(number);
    if (!std::isfinite(number)) return AppendQuoted(out, text);  // JSON has no number for it
    out += text;
    if (text.find_first_of(".E") == text.npos) out += ".0";
}

void AppendNumber(std::string& out, std::integral auto number) { out += NumberToText(number); }

}  // namespace

void Json::AppendTo(std::string& out) const {
    const auto append = [&]<class T>(const T& value) {
        if constexpr (std::is_same_v<T, std::monostate>) {
            out += "null";
        } else if constexpr (std::is_same_v<T, bool>) {
            out += value ? "true" : "false";
        } else if constexpr (std::is_arithmetic_v<T>) {
            AppendNumber(out, value);
        } else if constexpr (std::is_same_v<T, std::string>) {
            AppendQuoted(out, value);
        } else {
            out += IsObject() ? '{' : '[';
            for (const Json& inner : value) {
                if (&inner != &value.front()) out += ',';
                if (IsObject()) {
                    AppendQuoted(out, inner.m_name);
                    out += ':';
                }
                inner.AppendTo(out);
            }
            out += IsObject() ? '}' : ']';
        }
    };
    std::visit(append, m_value);
}

std::string ToText(const Json& json) {
    std::string text;
    json.AppendTo(text);
    return text;
}

}  // namespace Korrin
