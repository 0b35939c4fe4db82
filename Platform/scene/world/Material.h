// What a surface looks like: one of the looks that the drawing knows, and the values it asks for.
//
//     std::shared_ptr<Material> line = std::make_shared<Material>(*shared);   // a copy to change
//     line->SetColor("_AttackColor", color);
//
// A file of Assets/ holds the same: { "look": "GuildBorder", "_ReplaceG": "own" }. Resources::LoadMaterial finds it.
#pragma once
#include <memory>
#include <string_view>

#include "Base/Enum.h"
#include "Platform/scene/templates/FieldTypes.h"

namespace Korrin::Platform {

// In the order in which they are drawn. All up to Sign lie on the ground: they hide nothing but what comes before.
KORRIN_ENUM(Look,
            Terrain,          // grass, dry soil and rock by the place in the world. "_ScaleX": how fine it is
            Soil,             // "_Color": a soft patch of other ground, on a flat quad: paths and yards
            Contest,          // "_Color", offset of "_MainTex": stripes over an area. uv.x: in stripes
            HexGrid,          // "_Color". uv.y: how far from the edge of its hex, in world units
            TerritoryBorder,  // "_Color". uv: in hexes along the line; across it from 0 to 1
            GuildBorder,  // "_ReplaceG" the line, "_ReplaceB" towards which the glow fades. uv.y from 0.835: the line
            March,        // "_AttackColor", "_ScaleX", "_ScaleZ", "_DirectionToggle": arrows along x on a flat quad
            Marker,       // "_AttackColor": a ring on a flat quad
            Shadow,       // "_Color": a soft ellipse on a flat quad. Solid things get theirs by themselves
            Highlight,    // "_Color": arcs that turn, on a flat quad
            Sign,         // "_Color": the material's sprite on a flat quad
            Solid,        // "_Color" for what the mesh leaves to it: lit by the sun
            Shield,       // "_Color": a clear dome
            Burst,        // "_Color": sparks that fly apart once, from the moment it is shown, on a quad
            Sprite)       // "_Color": the material's sprite on a quad that stands

class Material {
public:
    static void Describe(Description<Material>& is);

    Platform::Look Look() const { return m_look; }
    const std::shared_ptr<const Platform::Sprite>& Sprite() const { return m_sprite; }

    // By the names above. A name that no look has is logged once; so is a number that is none, and both change nothing.
    void SetColor(std::string_view property, const Color& color);
    void SetFloat(std::string_view property, float value);
    void SetOffset(std::string_view texture, Vector2 offset);
    Color GetColor(std::string_view property) const;

    // ---- for the drawing ----
    const Color& First() const { return m_first; }    // of the one or two colours that a look has
    const Color& Second() const { return m_second; }  // "_ReplaceB"
    Vector2 Scale() const { return {m_scaleX, m_scaleZ}; }
    float Direction() const { return m_direction; }
    Vector2 Offset() const { return m_offset; }

private:
    friend struct MaterialProperties;
    Platform::Look m_look = Platform::Look::Solid;
    std::shared_ptr<const Platform::Sprite> m_sprite;
    Color m_first, m_second;
    float m_scaleX = 1, m_scaleZ = 1, m_direction = 1;
    Vector2 m_offset;
};

void ReadField(const FieldValue& value, std::shared_ptr<Material>& field);  // a resource path

}  // namespace Korrin::Platform
