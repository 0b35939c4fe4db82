// The field tables of records: for each record one, in one of the few sources that include this header.
//
//     KORRIN_TABLE(CmdSetName, FIELD(2, name), FIELD(3, purchase), FIELD(4, name_discriminant))
//
// Each member of the record has a row, in the order of the struct, `extra` excepted; the compiler refuses a table that
// forgot one. The rows are
//
//     FIELD(2, name)                         a member and its number on the wire
//     FIELD_AS(3, "_Power", PowerFormula)    the same, where its stored name can't be a name of ours
//     ONE_OF(verification, 4, 5, 6)          a std::variant, and a number for each of its types
//     DERIVED(Power)                         a member that is computed and never stored
//
// Fields are written in ascending order of their numbers.
//
// Entry<V> and Dictionary<V> have their tables here; they are for sources that include this header.
#pragma once
#include <algorithm>
#include <array>
#include <concepts>
#include <cstdint>
#include <numeric>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "Base/records/Record.h"
#include "Base/records/Wire.h"

#define KORRIN_TABLE(Type, ...)                                                                        \
    KORRIN_FIELDS(Type, __VA_ARGS__)                                                                   \
    void WriteRecord(::Korrin::Records::Writer& writer, const Type& record) { writer.Record(record); } \
    void ReadRecord(::Korrin::Records::Reader& reader, Type& record) { reader.Record(record); }

#define KORRIN_FIELDS(Type, ...)                                \
    constexpr auto FieldsOf(const Type*) {                      \
        using Self = Type;                                      \
        return ::Korrin::Records::MakeTable<Self>(__VA_ARGS__); \
    }

#define FIELD(tag, member) FIELD_AS(tag, #member, member)
#define FIELD_AS(tag, name, member) (::Korrin::Records::Field<&Self::member>{tag, name})
#define ONE_OF(member, ...) (::Korrin::Records::OneOf<&Self::member>{{__VA_ARGS__}})
#define DERIVED(member) (::Korrin::Records::Derived<&Self::member>{})

namespace Korrin::Records {

// ---- one value ----

template <class T>
concept Number = std::is_arithmetic_v<T> || std::is_enum_v<T>;

// An enumeration keeps the numbers that it doesn't name, unless `bool IsKnown(E)` stands beside it.
template <class E>
concept ClosedEnum = std::is_enum_v<E> && requires(E value) {
    { IsKnown(value) } -> std::same_as<bool>;
};

template <class T>
constexpr WireType WireTypeOf = std::is_same_v<T, float>                 ? WireType::Fixed32
                                : std::is_same_v<T, double>              ? WireType::Fixed64
                                : Number<T> || std::is_same_v<T, ZigZag> ? WireType::Varint
                                                                         : WireType::Counted;

template <class T>
void WriteValue(Writer& writer, const T& value) {
    if constexpr (std::is_floating_point_v<T>) {
        writer.Fixed(value);
    } else if constexpr (std::is_unsigned_v<T>) {
        writer.Varint(value);
    } else if constexpr (Number<T>) {
        writer.Varint(static_cast<std::uint64_t>(static_cast<std::int64_t>(value)));
    } else if constexpr (std::is_same_v<T, ZigZag>) {
        writer.Varint(static_cast<std::uint32_t>(value.value) << 1 ^ static_cast<std::uint32_t>(value.value >> 31));
    } else {
        const std::size_t behind = writer.Size();
        if constexpr (std::is_same_v<T, std::string>)
            writer.Bytes(value);
        else
            WriteRecord(writer, value);
        writer.Varint(writer.Size() - behind);
    }
}

template <class T>
void ReadValue(Reader& reader, T& value) {
    if constexpr (std::is_floating_point_v<T>) {
        value = reader.Fixed<T>();
    } else if constexpr (std::is_same_v<T, bool>) {
        value = reader.Varint() != 0;
    } else if constexpr (Number<T>) {
        value = static_cast<T>(reader.Varint());
        if constexpr (ClosedEnum<T>)
            if (!IsKnown(value)) throw FormatError("unknown enumeration number");
    } else if constexpr (std::is_same_v<T, ZigZag>) {
        const auto bits = static_cast<std::uint32_t>(reader.Varint());
        value.value = static_cast<std::int32_t>(bits >> 1 ^ (0 - (bits & 1)));
    } else {
        Reader inside = reader.Counted();
        if constexpr (std::is_same_v<T, std::string>)
            value = inside.Rest();
        else
            ReadRecord(inside, value);
    }
}

// ---- one member ----

template <class T>
void WriteMember(Writer& writer, std::uint32_t tag, const T& value) {
    WriteValue(writer, value);
    writer.Varint(Key(tag, WireTypeOf<T>));
}
template <class T>
void WriteMember(Writer& writer, std::uint32_t tag, const std::optional<T>& value) {
    if (value) WriteMember(writer, tag, *value);
}
template <class T>
void WriteMember(Writer& writer, std::uint32_t tag, const std::vector<T>& list) {
    for (auto element = list.rbegin(); element != list.rend(); ++element) WriteMember(writer, tag, *element);
}

// A value that came before is overwritten, a record that came before is completed, a list goes on.
template <class T>
void ReadMember(Reader& reader, std::uint64_t, T& value) {
    ReadValue(reader, value);
}
template <class T>
void ReadMember(Reader& reader, std::uint64_t, std::optional<T>& value) {
    ReadValue(reader, value ? *value : value.emplace());
}
template <class T>
void ReadMember(Reader& reader, std::uint64_t key, std::vector<T>& list) {
    if constexpr (WireTypeOf<T> == WireType::Counted)
        if (list.empty()) list.reserve(reader.CountElements(key));  // moving records costs more than counting them
    ReadValue(reader, list.emplace_back());
}
// Others may send the numbers of a list all in one field.
template <class T>
void ReadPacked(Reader& reader, std::vector<T>& list) {
    for (Reader packed = reader.Counted(); !packed.AtEnd();) ReadValue(packed, list.emplace_back());
}

template <class T>
struct ElementOf {
    using Type = T;
    static constexpr bool isList = false;
};
template <class T>
struct ElementOf<std::optional<T>> : ElementOf<T> {};
template <class T>
struct ElementOf<std::vector<T>> {
    using Type = T;
    static constexpr bool isList = true;
};

// ---- the rows of a table ----
//
// Each kind of row knows the type of its member, writes it, and lists the keys under which it is read.

template <class R>
struct KeyReader {
    std::uint64_t key = 0;
    void (*read)(Reader& reader, std::uint64_t key, R& record) = nullptr;
};

template <auto Member>
struct Field;
template <class R, class T, T R::*Member>
struct Field<Member> {
    using Type = T;
    static constexpr bool isStored = true;
    static constexpr WireType wireType = WireTypeOf<typename ElementOf<T>::Type>;
    static constexpr bool canBePacked = ElementOf<T>::isList && wireType != WireType::Counted;
    static constexpr std::size_t keyCount = canBePacked ? 2 : 1;

    std::uint32_t tag;
    std::string_view name;

    static T& In(R& record) { return record.*Member; }
    static const T& In(const R& record) { return record.*Member; }

    void Write(Writer& writer, const R& record) const { WriteMember(writer, tag, In(record)); }

    constexpr void ListKeys(KeyReader<R>* keys) const {
        keys[0] = {Key(tag, wireType), Read};
        if constexpr (canBePacked) keys[1] = {Key(tag, WireType::Counted), ReadAll};
    }

private:
    static void Read(Reader& reader, std::uint64_t key, R& record) { ReadMember(reader, key, In(record)); }
    static void ReadAll(Reader& reader, std::uint64_t, R& record) { ReadPacked(reader, In(record)); }
};

template <auto Member>
struct OneOf;
template <class R, class... T, std::variant<std::monostate, T...> R::*Member>
struct OneOf<Member> {
    using Type = std::variant<std::monostate, T...>;
    static constexpr std::size_t keyCount = sizeof...(T);

    std::array<std::uint32_t, sizeof...(T)> tags;
    std::uint32_t tag = tags[0];

    void Write(Writer& writer, const R& record) const {
        const auto write = [&]<class V>(const V& value) {
            if constexpr (!std::is_same_v<V, std::monostate>)
                WriteMember(writer, tags[(record.*Member).index() - 1], value);
        };
        std::visit(write, record.*Member);
    }

    constexpr void ListKeys(KeyReader<R>* keys) const {
        const auto list = [&]<std::size_t... I>(std::index_sequence<I...>) {
            ((keys[I] = {Key(tags[I], WireTypeOf<T>), Read<I + 1>}), ...);
        };
        list(std::index_sequence_for<T...>());
    }

private:
    template <std::size_t I>
    static void Read(Reader& reader, std::uint64_t, R& record) {
        auto& member = record.*Member;
        ReadValue(reader, member.index() == I ? std::get<I>(member) : member.template emplace<I>());
    }
};

template <auto Member>
struct Derived;
template <class R, class T, T R::*Member>
struct Derived<Member> {
    using Type = T;
    static constexpr bool isStored = false;
    static constexpr std::size_t keyCount = 0;

    std::uint32_t tag = 0;

    void Write(Writer&, const R&) const {}
    constexpr void ListKeys(KeyReader<R>*) const {}
};

// ---- the table ----

template <class R>
concept KeepsExtra = requires(R record) {
    { record.extra } -> std::same_as<Extra&>;
};

template <class R, class... Values>
concept MadeOf = requires {
    R{std::declval<Values>()...};
};
template <class R, class... Values>
concept MadeOfMoreThan = requires {
    R{std::declval<Values>()..., {}};
};

template <class R, class... Members>
constexpr bool consistsOf = MadeOf<R, Members...> && !MadeOfMoreThan<R, Members...>;
template <KeepsExtra R, class... Members>
constexpr bool consistsOf<R, Members...> = MadeOf<R, Members..., Extra> && !MadeOfMoreThan<R, Members..., Extra>;

template <class R, class... Rows>
constexpr auto MakeTable(Rows... rows) {
    static_assert(consistsOf<R, typename Rows::Type...>, "each member needs its row, in the order of the struct");
    return std::tuple(rows...);
}

template <class R>
constexpr auto tableOf = FieldsOf(static_cast<const R*>(nullptr));

// ---- writing by a table ----

// The places of the rows, the highest number first: bytes are written from the last to the first.
template <class... Rows>
constexpr auto PlacesToWrite(const std::tuple<Rows...>& table) {
    std::array<std::uint32_t, sizeof...(Rows)> tags{};
    std::apply([&](const auto&... row) { tags = {row.tag...}; }, table);
    std::array<std::size_t, sizeof...(Rows)> places{};
    std::iota(places.begin(), places.end(), std::size_t{0});
    std::sort(places.begin(), places.end(), [&](std::size_t a, std::size_t b) { return tags[a] > tags[b]; });
    return places;
}

template <class R>
void Writer::Record(const R& record) {
    if constexpr (KeepsExtra<R>) Bytes(record.extra.View());
    constexpr auto places = PlacesToWrite(tableOf<R>);
    const auto write = [&]<std::size_t... I>(std::index_sequence<I...>) {
        (std::get<places[I]>(tableOf<R>).Write(*this, record), ...);
    };
    write(std::make_index_sequence<places.size()>());
}

// ---- reading by a table ----

template <class R, class... Rows>
constexpr auto KeysOf(const std::tuple<Rows...>& table) {
    std::array<KeyReader<R>, (0 + ... + Rows::keyCount)> keys{};
    KeyReader<R>* next = keys.data();
    std::apply([&](const auto&... row) { ((row.ListKeys(next), next += row.keyCount), ...); }, table);
    return keys;
}

constexpr bool AllDiffer(const auto& keys) {
    for (const auto& one : keys)
        for (const auto& other : keys)
            if (&one != &other && one.key == other.key) return false;
    return true;
}

template <class R>
void Reader::Record(R& record) {
    static constexpr auto keys = KeysOf<R>(tableOf<R>);
    static_assert(AllDiffer(keys), "two fields have the same number");
    std::size_t next = 0;
    while (!AtEnd()) {
        const std::uint8_t* const field = m_at;
        const std::uint64_t key = Varint();
        // Fields come in the table's order: the row that fitted last is tried first, then those behind it.
        std::size_t untried = keys.size();
        for (; untried != 0 && keys[next].key != key; --untried)
            if (++next == keys.size()) next = 0;
        if (untried != 0) {
            keys[next].read(*this, key, record);
            continue;
        }
        Skip(key);
        if constexpr (KeepsExtra<R>)
            record.extra.Append({reinterpret_cast<const char*>(field), static_cast<std::size_t>(m_at - field)});
    }
}

// ---- maps ----

template <class V>
constexpr auto FieldsOf(const Entry<V>*) {
    using Self = Entry<V>;
    return MakeTable<Self>(FIELD(1, key), FIELD(2, value));
}
template <class V>
void WriteRecord(Writer& writer, const Entry<V>& entry) {
    writer.Record(entry);
}
template <class V>
void ReadRecord(Reader& reader, Entry<V>& entry) {
    reader.Record(entry);
}

template <class V>
constexpr auto FieldsOf(const Dictionary<V>*) {
    using Self = Dictionary<V>;
    return MakeTable<Self>(FIELD(1, entries));
}
template <class V>
void WriteRecord(Writer& writer, const Dictionary<V>& dictionary) {
    writer.Record(dictionary);
}
template <class V>
void ReadRecord(Reader& reader, Dictionary<V>& dictionary) {
    reader.Record(dictionary);
}

}  // namespace Korrin::Records
