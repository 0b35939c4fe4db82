#include "Client/screens/UseItemPopup.h"

namespace Korrin::Client {

void UseItemPopup::Open(Use) {}

}  // namespace Korrin::Client
