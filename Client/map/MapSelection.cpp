#include "Client/map/MapSelection.h"

#include "Client/map/armies/Army3D.h"
#include "Engine/Core/army/OutArmy.h"

namespace Korrin::Client {

using Rules::HexPos;

namespace {

HexPos s_hex = HexPos::Bad;
Ref<Army3D> s_figure;
Guid s_armyId;

void Change(HexPos hex, Army3D* army) {
    if (Army3D* const before = MapSelection::Army()) before->SetSelected(false);
    s_hex = hex;
    s_figure = army;
    s_armyId = army ? army->Army()->Id() : Guid();
    if (army) army->SetSelected(true);
    MapSelection::OnChanged.Raise();
}

}  // namespace

void MapSelection::Select(HexPos position) { Change(position, nullptr); }
void MapSelection::Select(Army3D& army) { Change(HexPos::Bad, &army); }

void MapSelection::Clear() {
    if (s_hex != HexPos::Bad || s_armyId != Guid()) Change(HexPos::Bad, nullptr);
}

HexPos MapSelection::Hex() { return s_hex; }

Army3D* MapSelection::Army() {
    return s_figure && s_figure->Army() && s_figure->Army()->Id() == s_armyId ? s_figure.Get() : nullptr;
}

}  // namespace Korrin::Client
