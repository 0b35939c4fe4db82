#include "Client/base/buildings/StructureWall.h"

namespace Korrin::Client {

void StructureWall::ActionClicked() { BLWScreenManager::Show(ScreenID::DefenceScreen); }

}  // namespace Korrin::Client
