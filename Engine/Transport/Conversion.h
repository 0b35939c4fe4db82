// What holds for every converter between the messages and the rules' own objects.
//
//     const auto player = PlayerExt::FromTransport(Need(reply.player, "player"), config);
//     command.target_hex_pos = HexPosExt::ToTransport(position);
//
// FromTransport makes new objects of what a server sent, ToTransport and its kin make messages. They change nothing
// that they read.
//
// A message that makes no sense raises, and then there is no result at all: CoreError for what the configuration
// doesn't know, FormatError for a missing part that nothing works without and for an id that is none,
// InvalidTimeException for a time before 1970 where there can't be one.
//
// A function that answers `auto` gives a sequence that converts each element when a loop comes to it, and anew in the
// next loop. It borrows the list and the configuration. Where all or nothing is to change, collect it first:
//
//     const auto armies = ArmyExt::ArmiesFromTransport(reply.armies, config);
//     const std::vector all(armies.begin(), armies.end());
#pragma once
#include <optional>
#include <ranges>
#include <string>
#include <string_view>

#include "Base/Errors.h"
#include "Base/Guid.h"
#include "Engine/Transport/contracts/Contract.h"

namespace Korrin::Engine::Core {
class Config;
}

namespace Korrin::Transport {

namespace Core = Engine::Core;

// The part of a message that a peer may have left out although nothing works without it. `name` is for the error.
template <class T>
const T& Need(const std::optional<T>& part, std::string_view name) {
    if (!part) throw FormatError("The message has no " + std::string(name));
    return *part;
}

// ---- ids of armies, structures, combats and reports ----
inline Guid IdFrom(const Records::Text& text) {
    return Guid::Parse(text ? std::string_view(*text) : std::string_view());
}
inline std::optional<Guid> OptionalIdFrom(const Records::Text& text) {
    return text ? std::optional(IdFrom(text)) : std::nullopt;
}
inline Records::Text TextOf(const std::optional<Guid>& id) { return id ? Records::Text(ToText(*id)) : std::nullopt; }

}  // namespace Korrin::Transport
