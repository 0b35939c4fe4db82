#include "Client/map/borders/MapTerritories.h"

namespace Korrin::Client {

void MapTerritories::Describe(Description<MapTerritories>&) {}

void MapTerritories::Create() {}
void MapTerritories::UpdateContest(const Rules::POI&) {}
void MapTerritories::UpdateGuilds() {}

}  // namespace Korrin::Client
