// The thin line around each territory, whoever holds it. TerritoryMeshBuilder makes its mesh.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class TerritoryBorder3D : public Component {
public:
    static void Describe(Description<TerritoryBorder3D>& is) {
        is.Field("m_lineWidth", &TerritoryBorder3D::m_lineWidth);
        is.Field("m_lineOffset", &TerritoryBorder3D::m_lineOffset);
    }

    float LineWidth() const { return m_lineWidth; }
    float LineOffset() const { return m_lineOffset; }  // from the edge of the land inwards

private:
    float m_lineWidth = 4;
    float m_lineOffset = 7;
};

}  // namespace Korrin::Client
