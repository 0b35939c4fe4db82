// Tells the map's screen where the map is touched.
#pragma once
#include "Client/screens/TouchListener.h"

namespace Korrin::Client {

class MapTouchListener : public TouchListener {
protected:
    void Pressed(Vector2 position) override;
    void Tapped(Vector2 position) override;
    void DoubleTapped(Vector2 position) override;
};

}  // namespace Korrin::Client
