// Makes the meshes of borders and contests from the hexes of territories:
//
//     builder.Init();
//     builder.AddTerritory(territory);
//     builder.Build(*border);
//
// One builder serves them all, one after the other, and reuses its lists. Each target has a MeshRenderer beside it.
#pragma once
#include <string>
#include <vector>

#include "Client/core/Names.h"
#include "Client/map/borders/BorderWalk.h"
#include "Client/map/borders/Triangulator.h"
#include "Platform/scene/world/Mesh.h"

namespace Korrin::Engine::Core {
struct ConfigMapTerritory;
}

namespace Korrin::Platform {
class MeshRenderer;
}

namespace Korrin::Client {

class GuildTerritoryBorder3D;
class TerritoryBorder3D;
class TerritoryContestingEffect3D;

class TerritoryMeshBuilder {
public:
    void Init();
    void AddTerritory(const Rules::ConfigMapTerritory& territory);
    // Next to the land, or enclosed by it: the border runs on that side too.
    void AddNeighbour(const Rules::ConfigMapTerritory& territory);

    void Build(TerritoryBorder3D& territory3D);
    void Build(GuildTerritoryBorder3D& guildTerritory3D, const Color& guildColor, const Color& secondaryColor);
    // Within the border that was built last.
    void BuildContestingEffect(TerritoryContestingEffect3D& contestingEffect3D);

private:
    struct Band;
    std::vector<Rules::HexPos> BorderStartPoints() const;
    Rules::HexPos FirstInside(Rules::HexPos from) const;
    void FindTerritoryLine();
    void AddLine(const Band& band);
    void AddGlow(const Band& band);
    Platform::MeshRenderer& SetMesh(const Component& target, std::string name);

    Land m_land;
    std::vector<Rules::HexPos> m_neighbours;
    std::vector<Vector3> m_linePoints;
    Platform::MeshData m_mesh;  // under construction, in the world
    Triangulator m_triangulator;
    float m_territoryLineOffset = 0;
};

}  // namespace Korrin::Client
