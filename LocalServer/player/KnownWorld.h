// What a player knows of the world: the server's messages as they came, each in its newest form.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Engine/Transport/contracts/GameMessages.h"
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

    void Take(const Transport::ReplyLoad& world);
    void Take(const Objects::Inventory& inventory);
    void Take(const std::vector<Objects::Army>& armies);
    void Take(const std::vector<Objects::Poi>& points);

    // ---- for the server's pushes ----
    void OnPlayer(const Transport::MsgUpdatePlayer& message);
    void OnInventory(const Transport::MsgUpdateInventory& message) { Take(message.inventory.value()); }
    void OnPoints(const Transport::MsgUpdatePOIs& message) { Take(message.pois); }
    void OnArmies(const Transport::MsgUpdateArmies& message) { Take(message.armies); }
    void OnNotification(const Transport::MsgPushMessage& message) { LastNotification = message.message.value_or(""); }

    static Position PositionOf(const Objects::HexPos& position) { return {position.x, position.y}; }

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
    std::int32_t DistanceTo(const Objects::Poi& poi) const;
};

}  // namespace Korrin::LocalServer
