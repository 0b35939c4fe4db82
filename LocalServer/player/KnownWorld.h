// What a player knows of the world: the server's messages as they came, each in its newest form.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Engine/Transport/contracts/Pushes.h"

namespace Korrin::LocalServer {

class KnownWorld {
public:
    using Position = std::pair<std::int32_t, std::int32_t>;

    Objects::Player Self{};
    std::vector<Objects::Structure> Structures{};
    std::map<Position, Objects::Poi> Points{};
    std::map<std::string, Objects::Army> Armies{};  // those that are gone are not among them
    std::map<std::string, std::int32_t> Items{};
    std::string LastNotification{};

    // Takes over what a message tells of the player, the base, the points and the armies. Messages have to be given in
    // the order in which they come.
    template <class Message>
    void Learn(const Message& message) {
        if constexpr (requires { message.player; })
            if (Self.player_id == 0 || message.player->player_id == Self.player_id) Self = message.player.value();
        if constexpr (requires { message.structures; }) Structures = message.structures;
        if constexpr (requires { message.inventory; })
            if (message.inventory) Take(*message.inventory);
        if constexpr (requires { message.pois; })
            for (const Objects::Poi& poi : message.pois) Take(poi);
        if constexpr (requires { message.armies; })
            for (const Objects::Army& army : message.armies) Take(army);
        if constexpr (requires { message.army; })
            if (message.army) Take(*message.army);
    }
    void OnNotification(const Transport::MsgPushMessage& message) { LastNotification = message.message.value_or(""); }

    static Position PositionOf(const Objects::HexPos& position) { return {position.x, position.y}; }

    std::int32_t Resources() const;  // of all kinds

    // ---- looking things up; null when there is none ----
    const Objects::Structure* FindStructure(std::string_view configId) const;
    const Objects::Army* FindArmy(const std::string& id) const;
    const Objects::Army* FindOwnArmy(std::int32_t type) const;
    // The nearest that fits.
    template <class Fits>
    const Objects::Poi* FindPoint(Fits fits) const {
        const Objects::Poi* nearest = nullptr;
        for (const auto& [position, poi] : Points)
            if (fits(poi) && (!nearest || DistanceTo(poi) < DistanceTo(*nearest))) nearest = &poi;
        return nearest;
    }

private:
    void Take(const Objects::Inventory& inventory);
    void Take(const Objects::Poi& poi);
    void Take(const Objects::Army& army);
    std::int32_t DistanceTo(const Objects::Poi& poi) const;
};

}  // namespace Korrin::LocalServer
