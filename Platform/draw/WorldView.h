// What a camera sees of the world: a list of what to draw, in order.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "Platform/draw/CoveredSquares.h"
#include "Platform/scene/values/Bounds.h"
#include "Platform/scene/world/Material.h"

namespace Korrin::Platform {

class Camera;
class Mesh;
class MeshRenderer;
class SpriteRenderer;
class SpriteSheet;
class Stage;

// One thing as the graphics card gets it.
struct WorldInstance {
    std::array<Vector4, 3> place;  // the rows of its matrix
    Color first, second;           // what these three mean is up to the look: see Shaders.cpp
    Vector4 values;
};

struct WorldItem {
    std::uint64_t order;
    Look look;
    const Mesh* mesh;
    std::uint32_t instance;  // its place in the order in which they were found
};

inline bool Stands(Look look) { return look >= Look::Solid; }  // what lies on the ground hides nothing

class WorldView {
public:
    explicit WorldView(SpriteSheet& sprites);

    // Good until the next call.
    const std::vector<WorldItem>& Collect(Stage& stage, const Camera& camera);
    const std::vector<WorldInstance>& Instances() const { return m_inOrder; }  // one for each of them
    std::vector<Rect> StandingAreas() const { return m_standing.Areas(); }     // where on the screen something stands
    float PixelLength() const { return m_pixelLength; }  // of a pixel in the middle of the screen, on the ground
    const Matrix4& ToClip() const { return m_toClip; }   // from the world to what the card cuts off at its edges

private:
    bool IsSeen(const Bounds& bounds) const;
    Rect OnScreen(const Bounds& extent, const Matrix4& place) const;  // in pixels
    void Add(const MeshRenderer& renderer);
    void AddShadow(const MeshRenderer& renderer);
    void Add(const SpriteRenderer& renderer);
    void Add(Look look, const Mesh& mesh, const Matrix4& place, const Color& first, const Color& second,
             const Vector4& values, int sortingOrder = 0);

    SpriteSheet& m_sprites;
    std::shared_ptr<const Mesh> m_quad;  // flat, from -0.5 to 0.5: for shadows and sprites
    Matrix4 m_toClip;
    std::array<Vector4, 6> m_sides;  // of what the camera sees: planes that face inwards
    CoveredSquares m_standing;
    Vector2 m_screen;
    Matrix4 m_eye;
    Vector3 m_toSun;
    float m_time = 0;
    float m_pixelLength = 0;
    std::vector<WorldItem> m_items;
    std::vector<WorldInstance> m_instances, m_inOrder;
};

}  // namespace Korrin::Platform
