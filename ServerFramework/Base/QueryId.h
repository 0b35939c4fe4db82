// The number of a query: who asked, and how many that side had asked by then. Each side counts for itself.
#pragma once
#include <concepts>
#include <cstdint>
#include <functional>
#include <string>

#include "Base/Text.h"

namespace ServerFramework {

enum class ConnectionEntity { SERVER = 0, CLIENT = 1 };

// `wire` is what connections read and write.
template <std::unsigned_integral Word>
struct QueryID {
    static constexpr Word EntityMask = 0x80000000;  // set when the server asked
    static constexpr Word SequenceMask = 0x7FFFFFFF;

    Word wire = 0;

    constexpr std::uint32_t Sequence() const { return static_cast<std::uint32_t>(wire & SequenceMask); }
    constexpr void SetSequence(std::uint32_t value) { wire = (wire & ~SequenceMask) | (value & SequenceMask); }
    constexpr ConnectionEntity Entity() const {
        return wire & EntityMask ? ConnectionEntity::SERVER : ConnectionEntity::CLIENT;
    }
    // Clears whatever stands above the entity.
    constexpr void SetEntity(ConnectionEntity value) {
        wire = (wire & SequenceMask) | (value == ConnectionEntity::SERVER ? EntityMask : 0);
    }

    constexpr bool operator==(const QueryID&) const = default;
    // "S17" for the server's 17th, "C5" for the client's 5th.
    friend std::string ToText(const QueryID& id) {
        return (id.Entity() == ConnectionEntity::SERVER ? "S" : "C") + Korrin::NumberToText(id.Sequence());
    }
};
using QueryID32 = QueryID<std::uint32_t>;
// What the query framework works with. A connection whose ids are shorter widens them.
using QueryID64 = QueryID<std::uint64_t>;

}  // namespace ServerFramework

template <class Word>
struct std::hash<ServerFramework::QueryID<Word>> {
    std::size_t operator()(const ServerFramework::QueryID<Word>& id) const noexcept {
        return static_cast<std::uint32_t>(std::hash<Word>()(id.wire) + 0xB0C49958);
    }
};
