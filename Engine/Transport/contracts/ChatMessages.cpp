/*
 * Builds chat channels and users from a type and an id, and converts both to and from their text
 * form. Address splits a text for both TryParse functions, and AddressText joins the parts again.
 */
#include "Engine/Transport/contracts/ChatMessages.h"

#include "Base/Text.h"

namespace Korrin::Transport {
namespace {

// Only tests the trimmed text: an id that isn't blank keeps the spaces around it.
Records::Text UnlessBlank(std::string_view id) { return Trim(id).empty() ? std::nullopt : Records::Text(id); }

// What stands before the first hyphen, and behind it.
struct Address {
    // Points into the parsed text, so an Address must not outlive it.
    std::string_view type;
    Records::Text id;

    // Without a hyphen the type takes the whole text and the id stays none, as in "map". Only the
    // first hyphen splits: "guild-a-b" gives the id "a-b".
    explicit Address(std::string_view text) : type(text.substr(0, text.find('-'))) {
        if (type.size() != text.size()) id = text.substr(type.size() + 1);
    }
    template <class Type>
    std::optional<Type> TypeAs() const {
        return Parse<Type>(type, {.anyCase = true, .numbers = true});
    }
};

template <class Channel>
std::string AddressText(const Channel& channel) {
    // GuildBoard becomes "guildboard", which TypeAs can read because it ignores case.
    std::string text = ToLower(ToText(channel.type));
    return channel.id ? text + '-' + *channel.id : text;
}

}  // namespace

TilloChannel TilloChannel::Of(TilloChannelType type, std::string_view id) {
    return {.type = type, .id = UnlessBlank(id)};
}
TilloChannel TilloChannel::Of(TilloChannelType type, std::int64_t id) { return {.type = type, .id = NumberToText(id)}; }

std::optional<TilloChannel> TilloChannel::TryParse(std::string_view text) {
    const Address address(text);
    const auto type = address.TypeAs<TilloChannelType>();
    if (!type) return std::nullopt;
    return TilloChannel{.type = *type, .id = address.id};
}

std::string ToText(const TilloChannel& channel) { return AddressText(channel); }

TilloUser TilloUser::Of(TilloUserType type, std::string_view id) { return {.type = type, .id = UnlessBlank(id)}; }
TilloUser TilloUser::Of(TilloUserType type, std::int64_t id) { return {.type = type, .id = NumberToText(id)}; }

TilloUser TilloUser::TryParse(std::string_view text) {
    const Address address(text);
    // An unknown type is not kept: "bot-5" becomes External with the id "5", and its text is then
    // "external-5".
    return {.type = address.TypeAs<TilloUserType>().value_or(TilloUserType::External), .id = address.id};
}

std::string ToText(const TilloUser& user) { return AddressText(user); }

}  // namespace Korrin::Transport
