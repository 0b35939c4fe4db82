// Which places on the map deserve the player's attention. It reads the game's state alone: no scene has to be there.
#pragma once
#include <cstdint>
#include <vector>

#include "Client/core/Names.h"
#include "Engine/Core/values/HexPos.h"

namespace Korrin::Client {

struct StateMapAlert {
    enum class AlertType : std::int32_t {
        PlayerBase = 0,  // leads home
        Player = 1,      // somebody marches on a point of the player, or on one where an army of theirs stands
        Guild = 2        // or on a point of the guild
    };
    AlertType Type{};
    Rules::HexPos HexPos{};

    bool operator==(const StateMapAlert&) const = default;
};

namespace StateMap {

const std::vector<StateMapAlert>& MapAlerts();
void UpdateMapAlerts();              // as the game's state is now
void MarkMapAlertsDirty();           // points or armies have changed
std::int64_t MapAlertsTemperTime();  // rises with each such change

}  // namespace StateMap
}  // namespace Korrin::Client
