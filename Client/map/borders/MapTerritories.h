// Whose land it is: the borders of territories and of the guilds that hold them, and the stripes over those that are
// contested. Map3D calls it.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class MapTerritories : public Component {
public:
    static void Describe(Description<MapTerritories>& is);

    void Create();                                  // for the map that the game has now
    void UpdateContest(const Rules::POI& outpost);  // each time that it has changed
    void UpdateGuilds();                            // once after that: land may have changed hands
};

}  // namespace Korrin::Client
