// Takes the camera to a point or an army and selects it, once it is near enough. Map3D calls it.
//
// One journey at a time: a new one takes the place of the last.
#pragma once
#include <functional>

#include "Client/core/Names.h"
#include "Engine/Core/values/HexPos.h"
#include "Platform/scene/Routine.h"

namespace Korrin::Client {

class MapZoomer : public Component {
public:
    void ToPOI(Rules::HexPos position, float zoom, bool showMenu);
    void Stop();
    void ToArmy(const Rules::OutArmy& army);
    void ToBaseAndPOI(Rules::HexPos position);  // until both are seen

private:
    // Selects it once the camera is near enough. Not at all when the player does something else meanwhile.
    static Platform::Routine SelectWhenNear(float zoom, std::function<void()> select);

    Platform::RoutineId m_journey = 0;
};

}  // namespace Korrin::Client
