/*
 * Hands presses, taps and double taps to the opened MapScreen, with their positions unchanged.
 * While none is open, the touches are dropped.
 */
#include "Client/map/screens/MapTouchListener.h"

#include "Client/map/screens/MapScreen.h"

namespace Korrin::Client {

void MapTouchListener::Pressed(Vector2 position) {
    if (MapScreen* screen = MapScreen::Opened()) screen->OnPointerDown(position);
}
void MapTouchListener::Tapped(Vector2 position) {
    if (MapScreen* screen = MapScreen::Opened()) screen->MapClicked(position);
}
void MapTouchListener::DoubleTapped(Vector2 position) {
    if (MapScreen* screen = MapScreen::Opened()) screen->MapDoubleClicked(position);
}

}  // namespace Korrin::Client
