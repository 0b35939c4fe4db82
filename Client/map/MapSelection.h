// What the player has selected on the map: nothing, a hex, or an army on the march.
//
// Fingers select by way of MapScreen, and so does the end of a journey (MapZoomer). MapScreen opens the menu that
// belongs to it; the view marks it and keeps it in sight. So the view knows no screen.
#pragma once
#include "Base/Event.h"
#include "Client/core/Names.h"
#include "Engine/Core/values/HexPos.h"

namespace Korrin::Client {

class Army3D;

namespace MapSelection {

void Select(Rules::HexPos position);  // whether or not something stands there
void Select(Army3D& army);
void Clear();

Rules::HexPos Hex();  // HexPos::Bad without one
// None without one, and once it has arrived or gone, also when its figure serves another army by now.
Army3D* Army();

inline Event<> OnChanged;  // also when the same is selected again
inline Event<> OnNews;     // the game has news of what is selected

}  // namespace MapSelection
}  // namespace Korrin::Client
