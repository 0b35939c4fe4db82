// Tells the base's screen where the base is touched.
#pragma once
#include "Client/screens/TouchListener.h"

namespace Korrin::Client {

class BaseTouchListener : public TouchListener {
protected:
    void Tapped(Vector2 position) override;
};

}  // namespace Korrin::Client
