// Another player, as a session finds one.
#pragma once
#include <string>

#include "Base/OrderedMap.h"
#include "CloudSdk/native/Proxy.h"
#include "CloudSdk/session/NetworkProvider.h"
#include "CloudSdk/session/PlayerData.h"

namespace Nimbo {

// What others may see of a player's data.
class OtherPlayerData : public Proxy {
public:
    explicit OtherPlayerData(const PlayerData& data);
    // Copying is explicit as it makes a new native object, so passing one on by value takes
    // std::move or a temporary.
    explicit OtherPlayerData(const OtherPlayerData& other);
    explicit OtherPlayerData(Created created);
    OtherPlayerData(OtherPlayerData&&) noexcept = default;
    // Declaring the moves deletes copy assignment, so a variable can take over another object only
    // by a move.
    OtherPlayerData& operator=(OtherPlayerData&&) noexcept = default;

    Korrin::OrderedMap<std::string, std::string> GetPublic() const;
};

class OtherPlayer : public Proxy {
public:
    explicit OtherPlayer(const OtherPlayer& other);
    // Doesn't delete the view, so its owner has to outlive this object.
    explicit OtherPlayer(Abi::Object view);
    OtherPlayer(OtherPlayer&&) noexcept = default;
    OtherPlayer& operator=(OtherPlayer&&) noexcept = default;

    OptionalText GetPlayerId() const;
    OtherPlayerData GetData() const;
    Korrin::OrderedMap<NetworkProvider, std::string> GetNetworks() const;
};

}  // namespace Nimbo
