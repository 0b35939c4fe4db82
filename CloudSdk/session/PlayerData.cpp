/*
 * Wraps the native record of a player's data. Each constructor defined here ends in the first one,
 * which pairs the native object with its delete function. Getters and setters go straight to that
 * object, and whole maps pass through a temporary native dictionary on the way.
 */
#include "CloudSdk/session/PlayerData.h"

#include "CloudSdk/native/StringDict.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

PlayerData::PlayerData(Created created) : Proxy("PlayerData", created, delete_PlayerData) {}
PlayerData::PlayerData() : PlayerData(new_PlayerData_0()) {}
PlayerData::PlayerData(const PlayerData& other) : PlayerData(new_PlayerData_1(other)) {}

Korrin::OrderedMap<std::string, std::string> PlayerData::GetPublic() const {
    // The native wrapper is a temporary that goes at the end of this statement, so a plain map is
    // returned.
    return ToDictionary(StringDict(PlayerData_GetPublic(*this)));
}
Korrin::OrderedMap<std::string, std::string> PlayerData::GetPrivate() const {
    return ToDictionary(StringDict(PlayerData_GetPrivate(*this)));
}
bool PlayerData::SetPublic(const Korrin::OrderedMap<std::string, std::string>& data) {
    return PlayerData_SetPublic_0(*this, ToSwigDict(data));
}
bool PlayerData::SetPublic(const OptionalText& key, const OptionalText& value) {
    return PlayerData_SetPublic_1(*this, key, value);
}
bool PlayerData::SetPrivate(const Korrin::OrderedMap<std::string, std::string>& data) {
    return PlayerData_SetPrivate_0(*this, ToSwigDict(data));
}
bool PlayerData::SetPrivate(const OptionalText& key, const OptionalText& value) {
    return PlayerData_SetPrivate_1(*this, key, value);
}

void PlayerData::SetBirthday(const OptionalText& date) { PlayerData_SetBirthday(*this, date); }
void PlayerData::SetBirthdayFromAge(std::uint32_t age) { PlayerData_SetBirthdayFromAge(*this, age); }
OptionalText PlayerData::GetBirthday() const { return PlayerData_GetBirthday(*this); }
void PlayerData::SetGender(Gender gender) { PlayerData_SetGender(*this, gender); }
// The library's number is cast without a check, so the values of Gender have to agree with the
// library's.
PlayerData::Gender PlayerData::GetGender() const { return static_cast<Gender>(PlayerData_GetGender(*this)); }

}  // namespace Nimbo
