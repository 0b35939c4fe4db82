#include "Client/map/armies/ArmyUpdater.h"

namespace Korrin::Client {

void ArmyUpdater::OnFrame() {}

}  // namespace Korrin::Client
