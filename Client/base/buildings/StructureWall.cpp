#include "Client/base/buildings/StructureWall.h"

#include "Client/base/screens/DefenceScreen.h"

namespace Korrin::Client {

void StructureWall::ActionClicked() { DefenceScreen::Open(); }

}  // namespace Korrin::Client
