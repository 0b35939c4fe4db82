#include "Client/map/armies/MapArmies.h"

#include "Client/map/armies/Army3D.h"

namespace Korrin::Client {

void MapArmies::Describe(Description<MapArmies>&) {}

void MapArmies::Update() {}
void MapArmies::Reset() {}
Army3D* MapArmies::Find(const Guid&) const { return nullptr; }

}  // namespace Korrin::Client
