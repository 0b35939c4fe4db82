// The JSON form of records, by their field tables. It is as heavy as RecordTable.h and for the same few sources.
//
//     KORRIN_TABLE(ConfigHQ, FIELD(1, ID), FIELD(2, Prefab), FIELD(3, MiniMaterial))
//     KORRIN_JSON_FORM(ConfigHQ)                                      a record that has both forms
//
//     KORRIN_JSON_TABLE(ConfigMapPOI, NAMED(h), DERIVED(HexPos), NAMED(i))      one that is only read from JSON
//
// A record is an object with the rows of its table, in their order. Reading raises FormatError when a member is
// missing, null or of another type; only a std::optional may be missing or null. Members that the table does not name
// are passed over. Enumerations are numbers, an OrderedMap is an object.
//
// A type with another form has functions of its own, which stand in its namespace:
//
//     Json ToJson(const ItemCollection& items);
//     void FromJson(const Json& json, ItemCollection& items);
#pragma once
#include <optional>
#include <string>
#include <tuple>
#include <type_traits>
#include <vector>

#include "Base/Json.h"
#include "Base/OrderedMap.h"
#include "Base/records/RecordTable.h"

#define KORRIN_JSON_FORM(Type)                                                                    \
    ::Korrin::Json ToJson(const Type& record) { return ::Korrin::Records::RecordToJson(record); } \
    void FromJson(const ::Korrin::Json& json, Type& record) { ::Korrin::Records::ReadObject(json, record); }

#define KORRIN_JSON_TABLE(Type, ...) \
    KORRIN_FIELDS(Type, __VA_ARGS__) \
    KORRIN_JSON_FORM(Type)

#define NAMED(member) FIELD(0, member)

namespace Korrin::Records {

template <class T>
concept HasJsonForm = requires(const Json& json, T& value) {
    { ToJson(std::as_const(value)) } -> std::same_as<Json>;
    FromJson(json, value);
};

// ---- writing ----

template <class T>
Json ValueToJson(const T& value) {
    if constexpr (HasJsonForm<T>)
        return ToJson(value);
    else if constexpr (std::is_enum_v<T>)
        return static_cast<std::underlying_type_t<T>>(value);
    else
        return value;
}
template <class T>
Json ValueToJson(const std::optional<T>& value) {
    return value ? ValueToJson(*value) : Json();
}
template <class T>
Json ValueToJson(const std::vector<T>& list) {
    Json json = Json::Array();
    for (const T& element : list) json.Add(ValueToJson(element));
    return json;
}
template <class T>
Json ValueToJson(const OrderedMap<std::string, T>& map) {
    Json json = Json::Object();
    for (const auto& [key, value] : map) json.Add(key, ValueToJson(value));
    return json;
}

template <class R>
Json RecordToJson(const R& record) {
    Json json = Json::Object();
    const auto add = [&]<class Row>(const Row& row) {
        if constexpr (Row::isStored) json.Add(std::string(row.name), ValueToJson(row.In(record)));
    };
    std::apply([&](const auto&... rows) { (add(rows), ...); }, tableOf<R>);
    return json;
}

// ---- reading ----

template <class T>
void ReadJson(const Json& json, T& value) {
    if constexpr (HasJsonForm<T>)
        FromJson(json, value);
    else if constexpr (std::is_same_v<T, bool>)
        value = json.Bool();
    else if constexpr (std::is_enum_v<T>)
        value = static_cast<T>(json.Integer<std::underlying_type_t<T>>());
    else if constexpr (std::is_integral_v<T>)
        value = json.Integer<T>();
    else if constexpr (std::is_floating_point_v<T>)
        value = static_cast<T>(json.Number());
    else
        value = json.Text();
}
template <class T>
void ReadJson(const Json& json, std::vector<T>& list) {
    list.clear();
    for (const Json& element : json.Elements()) ReadJson(element, list.emplace_back());
}
template <class T>
void ReadJson(const Json& json, OrderedMap<std::string, T>& map) {
    map.Clear();
    for (const Json& member : json.Members()) ReadJson(member, map[member.Name()]);
}

template <class T>
void ReadJsonMember(const Json& json, std::string_view name, T& member) {
    ReadJson(json.At(name), member);
}
template <class T>
void ReadJsonMember(const Json& json, std::string_view name, std::optional<T>& member) {
    member.reset();
    if (const Json* value = json.Find(name); value && !value->IsNull()) ReadJson(*value, member.emplace());
}

template <class R>
void ReadObject(const Json& json, R& record) {
    const auto read = [&]<class Row>(const Row& row) {
        if constexpr (Row::isStored) ReadJsonMember(json, row.name, row.In(record));
    };
    std::apply([&](const auto&... rows) { (read(rows), ...); }, tableOf<R>);
}

}  // namespace Korrin::Records
