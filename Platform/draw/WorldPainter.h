// Draws the world as a camera sees it.
#pragma once
#include <memory>
#include <span>
#include <vector>

#include "Platform/draw/MeshStore.h"
#include "Platform/draw/SmoothLayer.h"
#include "Platform/draw/SpriteSheet.h"
#include "Platform/draw/StillLayer.h"
#include "Platform/draw/WorldView.h"

namespace Korrin::Platform {

class LayerClock;
class ShaderProgram;

class WorldPainter {
public:
    explicit WorldPainter(Fonts& fonts);
    ~WorldPainter();

    // Finish puts the last part of it over the screen: until then there is time for other work.
    void Draw(Stage& stage, const Camera& camera, LayerClock& clock);
    void Finish(LayerClock& clock);
    // Whether the last picture held something that moves by itself.
    bool IsMoving() const { return m_isMoving; }

private:
    void SetView(Stage& stage, const Camera& camera);
    void BindSoil(float pixelLength);
    void DrawGround(Vector2 screen, std::span<const WorldItem> items, LayerClock& clock);
    void DrawItems(std::span<const WorldItem> items, std::size_t first, LayerClock& clock);
    void DrawBatch(std::span<const WorldItem> items, std::size_t first);

    SpriteSheet m_sprites;
    WorldView m_seen;
    MeshStore m_meshes;
    StillLayer m_ground;                                     // what lies there and does not move by itself
    SmoothLayer m_standing;                                  // all that isn't flat on the ground
    std::vector<std::unique_ptr<ShaderProgram>> m_programs;  // by Look
    std::unique_ptr<Texture> m_soil, m_soilDetail;
    unsigned m_view = 0, m_instances = 0;  // buffers
    bool m_isMoving = false;
    bool m_isUnfinished = false;
};

}  // namespace Korrin::Platform
