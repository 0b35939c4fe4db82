// The armies on the map: an Army3D for each that marches, and a line home for each own one that is at a point. Map3D
// calls it.
#pragma once
#include "Base/Guid.h"
#include "Client/core/Names.h"

namespace Korrin::Client {

class Army3D;

class MapArmies : public Component {
public:
    static void Describe(Description<MapArmies>& is);

    // Takes over which armies have changed, shows those whose route crosses what the camera sees, and moves them.
    void Update();
    // The view was switched on: forgets all armies if they are not those of the game any more, and looks at each anew.
    void Reset();

    Army3D* Find(const Guid& armyId) const;  // none for one that doesn't march
};

}  // namespace Korrin::Client
