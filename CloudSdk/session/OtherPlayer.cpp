/*
 * Wraps what the native library tells of another player. Both classes hold a native object through
 * Proxy and pass each question on to the library. What comes back as a native map is turned into
 * an OrderedMap before the native wrapper goes.
 */
#include "CloudSdk/session/OtherPlayer.h"

#include "CloudSdk/native/StringDict.h"
#include "CloudSdk/session/NetworkProviderDict.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

OtherPlayerData::OtherPlayerData(Created created) : Proxy("OtherPlayerData", created, delete_OtherPlayerData) {}
OtherPlayerData::OtherPlayerData(const PlayerData& data) : OtherPlayerData(new_OtherPlayerData_0(data)) {}
OtherPlayerData::OtherPlayerData(const OtherPlayerData& other) : OtherPlayerData(new_OtherPlayerData_1(other)) {}

Korrin::OrderedMap<std::string, std::string> OtherPlayerData::GetPublic() const {
    return ToDictionary(StringDict(OtherPlayerData_GetPublic(*this)));
}

// A view names no delete function, while the copy below is made by the library and names one.
OtherPlayer::OtherPlayer(Abi::Object view) : Proxy("OtherPlayer", view) {}
OtherPlayer::OtherPlayer(const OtherPlayer& other)
    : Proxy("OtherPlayer", new_OtherPlayer_1(other), delete_OtherPlayer) {}

OptionalText OtherPlayer::GetPlayerId() const { return OtherPlayer_GetPlayerId(*this); }
OtherPlayerData OtherPlayer::GetData() const { return OtherPlayerData(OtherPlayer_GetData(*this)); }
Korrin::OrderedMap<NetworkProvider, std::string> OtherPlayer::GetNetworks() const {
    return ToDictionary(NetworkProviderDict(OtherPlayer_GetNetworks(*this)));
}

}  // namespace Nimbo
