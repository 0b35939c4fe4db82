// The mark over a point where a combat runs.
#pragma once
#include "Client/map/labels/POIUI.h"

namespace Korrin::Client {

class POIUI_Combat : public POIUI {
public:
    POIUI_Type GetUIType() const override { return POIUI_Type::Combat; }
};

}  // namespace Korrin::Client
