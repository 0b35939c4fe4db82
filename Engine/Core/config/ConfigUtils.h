// The ids of configuration records.
//
//     t_hc                       an item: one record, one id
//     b_town_hall.3              something with levels, at level 3
//     b_town_hall.[$x=0-9]       the master record of the levels 0 to 9
//     u_test.1/2                 the master record of level 1 alone, where levels run from 0 to 2
//
// What stands before the first point is the base id.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

namespace Korrin::Engine::Core::ConfigUtils {

std::string_view GetBaseID(std::string_view id);  // a part of the text that it is given
std::int32_t GetLevel(std::string_view id);       // 0 when it has none
bool HasLevel(std::string_view id);
bool HasLevelRange(std::string_view id);
bool HasLevelOrLevelRange(std::string_view id);

// The same thing at another level. Empty for an empty id.
std::string GetNextLevel(std::string_view id);
std::string GetZeroLevel(std::string_view id);
std::string GetSpecificLevel(std::string_view id, std::int32_t level);

// The lowest and the highest level that an id stands for; 0 and 2147483647 when it says nothing about levels. Raises
// CoreError for a malformed range.
std::pair<std::int32_t, std::int32_t> GetIndexRange(std::string_view id);
// That of a record: its master's, or its own when it is the master.
inline std::pair<std::int32_t, std::int32_t> GetMasterRange(std::string_view masterId, std::string_view id) {
    return GetIndexRange(masterId.empty() ? id : masterId);
}
// Whether a master record has the level that the id asks for.
bool IsValidConfigId(std::string_view masterId, std::string_view id);

}  // namespace Korrin::Engine::Core::ConfigUtils
