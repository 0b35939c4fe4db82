// Turns its object to the camera in each frame: figures and signs that stand on the map.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class BLWKeepFacingCamera : public Component {
public:
    void OnLateFrame() override;
};

}  // namespace Korrin::Client
