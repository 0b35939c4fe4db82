#include "Client/map/terrain/InstanceStream.h"

#include "Platform/scene/Object.h"
#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {

void InstanceStream::OnStart() {
    auto* const renderer = Owner().Find<Platform::MeshRenderer>();
    if (renderer && renderer->Mesh() && renderer->Mesh()->Data().colors != m_colors)
        renderer->SetVertexColors(m_colors);
}

void InstanceStream::RebuildForTerrain() {
    auto* const renderer = Owner().Find<Platform::MeshRenderer>();
    if (renderer && renderer->Mesh()) renderer->Mesh()->SetColors(m_colors);
}

void TerrainStream::StreamToTerrainTrees() {
    for (auto* const stream : Owner().FindAllBelow<InstanceStream>()) stream->RebuildForTerrain();
}

}  // namespace Korrin::Client
