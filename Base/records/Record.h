// What the header of a record needs, and no more.
//
// A record is a plain struct that travels between client and server, or stands in a configuration file:
//
//     struct CmdSetName {
//         static constexpr std::uint16_t Opcode = 22;
//         Text name{};                                       // written when present
//         bool purchase{};                                   // always written, also when false
//         std::optional<std::uint32_t> name_discriminant{};  // written when present, also when 0
//         Extra extra{};                                     // last: the fields that we don't know
//     };
//     KORRIN_RECORD(CmdSetName);
//
// The type of a member says how it travels: a plain value is always written, an optional when it is present, a vector
// is a repeated field, a std::variant<std::monostate, ...> is one of several. Another record is a member like any
// other: std::optional<HexPos>, std::vector<Player>. `{}` stands behind every member, so that a new record is all zero
// and absent and CmdSetName{.purchase = true} compiles without warnings.
//
// An enumeration is a number, and keeps one that it has no name for. Where such a number has to fail the message,
// `bool IsKnown(ClientBlockReason)` stands beside the enumeration.
//
// The numbers of the fields stand in one table for each record, in a source that includes RecordTable.h. What a table
// makes of a record takes the compiler a tenth of a second, and hundreds of sources include records: so no header ever
// includes that one.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

// Declares what the record's table defines. It stands in the namespace of the record.
#define KORRIN_RECORD(Type)                                    \
    void WriteRecord(::Korrin::Records::Writer&, const Type&); \
    void ReadRecord(::Korrin::Records::Reader&, Type&)

// The same for a record that has a JSON form, alone or beside the other. Whoever calls these includes Base/Json.h.
#define KORRIN_JSON_RECORD(Type)        \
    ::Korrin::Json ToJson(const Type&); \
    void FromJson(const ::Korrin::Json&, Type&)

namespace Korrin {
class Json;
}

namespace Korrin::Records {

class Writer;
class Reader;

// A text or bytes, which may be absent. An empty one is present and is written.
using Text = std::optional<std::string>;

// The fields of a received record that its table does not name, as they came. They are written back behind all others,
// so that a message which passes through an older program loses nothing. Almost always empty, hence one pointer.
class Extra {
public:
    Extra() = default;
    Extra(const Extra& other) : m_bytes(other.m_bytes ? std::make_unique<std::string>(*other.m_bytes) : nullptr) {}
    Extra(Extra&&) noexcept = default;
    Extra& operator=(Extra other) noexcept {
        m_bytes.swap(other.m_bytes);
        return *this;
    }

    std::string_view View() const { return m_bytes ? std::string_view(*m_bytes) : std::string_view(); }
    void Append(std::string_view more) {
        if (!m_bytes) m_bytes = std::make_unique<std::string>();
        m_bytes->append(more);
    }
    bool operator==(const Extra& other) const { return View() == other.View(); }

private:
    std::unique_ptr<std::string> m_bytes;
};

// A signed number that travels in zig-zag form ("sint32"): small negative numbers stay short.
struct ZigZag {
    std::int32_t value = 0;
    bool operator==(const ZigZag&) const = default;
};

// A map travels as a list of its entries: a member of type std::vector<Entry<StoredIdentity>>.
template <class V>
struct Entry {
    std::string key{};
    V value{};
};

// A record that is nothing but a map.
template <class V>
struct Dictionary {
    std::vector<Entry<V>> entries{};
};

}  // namespace Korrin::Records
