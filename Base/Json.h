// JSON whose members keep their order, to be walked:
//
//     const Json config = Json::Parse(text);
//     for (const Json& item : config.At("Items").Members()) Add(item.Name(), item.At("Amount").Integer<int>());
//
// and to be made:
//
//     Json player = Json::Object();
//     player.Add("name", "Rambo").Add("level", 7);
//     ToText(player)                                    {"name":"Rambo","level":7}
//
// What does not suit raises a FormatError that says where: `line 12, "Radius": expected a whole number, not a text`.
//
// Tables of records read and write it by themselves: see records/JsonTable.h.
#pragma once
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace Korrin {

enum class JsonKind { Null, Bool, Integer, Float, Text, Array, Object };

class Json {
public:
    enum class Comments { Refused, Skipped };  // "// to the end of the line" and "/* between */"

    // Raises FormatError for text that is no JSON, or is nested more than 200 deep.
    static Json Parse(std::string_view text, Comments comments = Comments::Refused);

    static Json Array() { return Json(JsonKind::Array); }
    static Json Object() { return Json(JsonKind::Object); }
    Json() = default;  // null
    Json(std::same_as<bool> auto value) : m_value(value), m_kind(JsonKind::Bool) {}
    template <std::integral T>
    requires(!std::same_as<T, bool>) Json(T value)
        : m_value(static_cast<std::int64_t>(value)), m_kind(JsonKind::Integer) {
        if (!std::in_range<std::int64_t>(value)) m_value = static_cast<std::uint64_t>(value);
    }
    Json(std::floating_point auto value) : m_value(value), m_kind(JsonKind::Float) {}
    Json(std::string value) : m_value(std::move(value)), m_kind(JsonKind::Text) {}
    Json(std::string_view value) : Json(std::string(value)) {}
    Json(const char* value) : Json(std::string(value)) {}

    // To the end of an array, and of an object. They answer the array or object, for the next one.
    Json& Add(Json element);
    Json& Add(std::string name, Json member);

    JsonKind Kind() const { return m_kind; }
    bool IsNull() const { return m_kind == JsonKind::Null; }
    bool IsText() const { return m_kind == JsonKind::Text; }
    bool IsObject() const { return m_kind == JsonKind::Object; }

    // Each raises FormatError for a value of another kind, and for null.
    bool Bool() const;
    template <std::integral T = std::int64_t>
    T Integer() const;      // also for a number that T can't hold
    double Number() const;  // of either kind
    const std::string& Text() const;
    const std::vector<Json>& Elements() const;  // of an array
    const std::vector<Json>& Members() const;   // of an object
    const Json& At(std::string_view name) const;

    // The member of that name, the last one where it stands twice. None when there is no such member.
    const Json* Find(std::string_view name) const;
    // What this value is called in its object. Empty in an array.
    const std::string& Name() const { return m_name; }

    // Raises FormatError with the place of this value in front.
    [[noreturn]] void Fail(std::string_view problem) const;

private:
    class Parser;
    using Value =
        std::variant<std::monostate, bool, std::int64_t, std::uint64_t, float, double, std::string, std::vector<Json>>;

    explicit Json(JsonKind arrayOrObject) : m_value(std::vector<Json>()), m_kind(arrayOrObject) {}
    [[noreturn]] void FailAsOther(std::string_view expected) const;
    const std::vector<Json>& Inner(JsonKind kind, std::string_view expected) const;
    void AppendTo(std::string& out) const;
    friend std::string ToText(const Json& json);

    Value m_value;
    JsonKind m_kind = JsonKind::Null;
    int m_line = 0;  // 0 for what was made here
    std::string m_name;
};

// Without white space, and always the same for the same document. Numbers have their shortest form that reads back, and
// a Float is seen to be one: 1.7, 2.0, 1E+20.
std::string ToText(const Json& json);

template <std::integral T>
T Json::Integer() const {
    if (const auto* number = std::get_if<std::int64_t>(&m_value); number && std::in_range<T>(*number))
        return static_cast<T>(*number);
    if (const auto* number = std::get_if<std::uint64_t>(&m_value); number && std::in_range<T>(*number))
        return static_cast<T>(*number);
    FailAsOther(m_kind == JsonKind::Integer ? "a number that fits" : "a whole number");
}

}  // namespace Korrin
