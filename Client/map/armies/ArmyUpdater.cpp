#include "Client/map/armies/ArmyUpdater.h"

#include "Client/map/Map3D.h"

namespace Korrin::Client {

void ArmyUpdater::OnFrame() {
    if (Map3D* map = Map3D::Instance()) map->PreCameraUpdate();
}

}  // namespace Korrin::Client
