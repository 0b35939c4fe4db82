/*
 * Takes ids apart at their first point and reads the level or the range of levels behind it.
 * Reading a level does not fail: one that is absent or unreadable counts as 0. GetIndexRange is
 * stricter and raises CoreError for a malformed range, which IsValidConfigId passes on. Ids for
 * other levels are built anew from the base id, so a range or leading zeros are lost.
 */
#include "Engine/Core/config/ConfigUtils.h"

#include <algorithm>
#include <limits>
#include <optional>

#include "Base/Numbers.h"
#include "Base/Text.h"
#include "Engine/Core/values/Blanks.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core::ConfigUtils {
namespace {

// What stands behind the first of these characters. None when there is no such character.
std::optional<std::string_view> Behind(std::string_view text, char separator) {
    const std::size_t at = text.find(separator);
    return at == std::string_view::npos ? std::nullopt : std::optional(text.substr(at + 1));
}

// Keeps "no level" apart from level 0, which GetLevel merges and HasLevel needs.
std::optional<std::int32_t> ParseLevel(std::string_view id) {
    const auto level = Behind(id, '.');
    return level ? ParseLooseNumber<std::int32_t>(*level) : std::nullopt;
}

// "$x=0-9]" is 0 to 9, "$x=4]" is 4 alone.
std::optional<std::pair<std::int32_t, std::int32_t>> ParseRange(std::string_view text) {
    // The caller has made sure that there is an equals sign; without one this would read an empty
    // optional.
    std::string range = WithoutBlanks(*Behind(text, '='));
    // When nothing but "]" is left, the search gives npos, and npos + 1 is 0, so the whole text is
    // erased and the parsing below fails.
    range.erase(range.find_last_not_of(']') + 1);

    const std::string_view first = std::string_view(range).substr(0, range.find('-'));
    const auto min = ParseLooseNumber<std::int32_t>(first);
    const auto max = ParseLooseNumber<std::int32_t>(Behind(range, '-').value_or(first));
    if (!min || !max || *max < *min || std::ranges::count(range, '-') > 1) return std::nullopt;
    return std::pair(*min, *max);
}

}  // namespace

std::string_view GetBaseID(std::string_view id) {
    const std::size_t point = id.find('.');
    // An id that starts with a point is its own base id, so ".x" does not end up with an empty
    // one.
    return point == 0 ? id : id.substr(0, point);
}

std::int32_t GetLevel(std::string_view id) { return ParseLevel(id).value_or(0); }
bool HasLevel(std::string_view id) { return ParseLevel(id).has_value(); }
bool HasLevelRange(std::string_view id) { return Behind(id, '.').value_or("").starts_with('['); }
bool HasLevelOrLevelRange(std::string_view id) { return id.find('.') != std::string_view::npos; }

// The highest level stays where it is instead of overflowing.
std::string GetNextLevel(std::string_view id) { return GetSpecificLevel(id, SaturatingAdd(GetLevel(id), 1)); }
std::string GetZeroLevel(std::string_view id) { return GetSpecificLevel(id, 0); }
std::string GetSpecificLevel(std::string_view id, std::int32_t level) {
    if (id.empty()) return {};
    return std::string(GetBaseID(id)).append(".").append(NumberToText(level));
}

std::pair<std::int32_t, std::int32_t> GetIndexRange(std::string_view id) {
    const auto fail = [id]() { return CoreError("Invalid config ID: " + std::string(id)); };
    if (const auto equalSigns = std::ranges::count(id, '='); equalSigns != 0) {
        const auto range = equalSigns == 1 ? ParseRange(id) : std::nullopt;
        if (!range) throw fail();
        return *range;
    }

    const std::pair anyLevel(0, std::numeric_limits<std::int32_t>::max());
    // Both "t_hc" and "a.b.c" say nothing about levels.
    if (std::ranges::count(id, '.') != 1) return anyLevel;
    const std::string_view level = *Behind(id, '.');
    // For "1/2" only the 2 counts here, which gives 0 to 2.
    if (std::ranges::count(level, '/') == 1) {
        const auto highest = ParseLooseNumber<std::int32_t>(*Behind(level, '/'));
        if (!highest) throw fail();
        return {0, *highest};
    }
    const auto only = ParseLooseNumber<std::int32_t>(level);
    return only ? std::pair(*only, *only) : anyLevel;
}

bool IsValidConfigId(std::string_view masterId, std::string_view id) {
    // "b_town_hall" would otherwise count as level 0 and pass for a range that starts at 0.
    if (HasLevelRange(masterId) && !HasLevel(id)) return false;
    const auto [min, max] = GetIndexRange(masterId);
    const std::int32_t level = GetLevel(id);
    return min <= level && level <= max;
}

}  // namespace Korrin::Engine::Core::ConfigUtils
