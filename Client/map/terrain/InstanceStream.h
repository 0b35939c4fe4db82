// Colours of its own for one copy of a mesh that many share, such as the shade under a wood.
#pragma once
#include <vector>

#include "Client/core/Names.h"

namespace Korrin::Client {

class InstanceStream : public Component {
public:
    static void Describe(Description<InstanceStream>& is) { is.Field("_colors", &InstanceStream::m_colors); }

    void OnStart() override;   // colours this copy
    void RebuildForTerrain();  // colours the mesh itself, for all that show it

private:
    std::vector<Color> m_colors;  // one for each vertex of the mesh
};

// Does the latter for all trees that the TerrainTrees beside it has planted, before any of them makes a copy.
class TerrainStream : public Component {
public:
    void OnEnable() override { StreamToTerrainTrees(); }
    void StreamToTerrainTrees();
};

}  // namespace Korrin::Client
