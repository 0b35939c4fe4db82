// The border of land that one guild holds: a solid line in its colours, and a glow inside. TerritoryMeshBuilder makes
// its mesh.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class GuildTerritoryBorder3D : public Component {
public:
    static void Describe(Description<GuildTerritoryBorder3D>& is) {
        is.Field("m_lineWidth", &GuildTerritoryBorder3D::m_lineWidth);
        is.Field("m_lineOffset", &GuildTerritoryBorder3D::m_lineOffset);
        is.Field("m_solidLineTexCoordY", &GuildTerritoryBorder3D::m_solidLineTexCoordY);
    }

    float LineWidth() const { return m_lineWidth; }  // with the glow
    float LineOffset() const { return m_lineOffset; }
    float SolidLineTexCoordY() const { return m_solidLineTexCoordY; }  // the part of the width that is solid

private:
    float m_lineWidth = 4;
    float m_lineOffset = 0;
    float m_solidLineTexCoordY = 0.165f;
};

}  // namespace Korrin::Client
