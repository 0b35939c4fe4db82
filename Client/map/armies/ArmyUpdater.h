// Moves the armies before the camera, which may follow one of them.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class ArmyUpdater : public Component {
public:
    static constexpr int Order = -30;

    void OnFrame() override;
};

}  // namespace Korrin::Client
