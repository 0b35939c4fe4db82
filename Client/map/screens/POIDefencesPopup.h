// The armies that defend a point.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class POIDefencesPopup : public BLWScreen {
public:
    void Init(const Rules::POI&) {}
};

}  // namespace Korrin::Client
