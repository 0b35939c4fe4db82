/*
 * Hands a tap to the base's screen, or drops it when none is open.
 */
#include "Client/base/BaseTouchListener.h"

#include "Client/base/screens/BaseScreen.h"

namespace Korrin::Client {

void BaseTouchListener::Tapped(Vector2 position) {
    if (BaseScreen* screen = BaseScreen::Opened()) screen->BaseClicked(position);
}

}  // namespace Korrin::Client
