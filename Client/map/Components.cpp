#include "Client/map/Components.h"

#include "Client/screens/Components.h"

namespace Korrin::Client {

void AddMapComponents() { AddScreenComponents(); }

}  // namespace Korrin::Client
