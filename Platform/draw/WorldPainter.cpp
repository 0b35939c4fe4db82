#include "Platform/draw/WorldPainter.h"

#include <GLES3/gl3.h>

#include <algorithm>

#include "Platform/draw/BufferPlace.h"
#include "Platform/draw/LayerClock.h"
#include "Platform/draw/ShaderProgram.h"
#include "Platform/draw/Shaders.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/world/Camera.h"
#include "Platform/scene/world/Mesh.h"

namespace Korrin::Platform {

namespace {

constexpr float HazeAlongGround = 0.34f;                  // at the upper edge, looking down at 45 degrees
constexpr int Sprites = 0, Ground = 1, GroundDetail = 2;  // where the card finds its textures

struct View {  // the block of that name in the shaders
    Matrix4 toClip;
    Vector4 eye;     // and the time
    Vector4 screen;  // one by its size in pixels, and the haze
    Vector4 toSun;
};

std::unique_ptr<Texture> PaintGround(int size, bool isDetail) {
    auto ground = std::make_unique<Texture>(size, size, Texture::Use::Repeated);
    const auto source = Shaders::OfGround(isDetail);
    const ShaderProgram program(source.vertex, source.fragment);
    unsigned array = 0;  // of nothing: the corners are numbers only
    glGenVertexArrays(1, &array);
    glBindVertexArray(array);
    ground->DrawInto([&] {
        glDisable(GL_BLEND);
        glDisable(GL_DEPTH_TEST);
        glDisable(GL_CULL_FACE);
        program.Use();
        glDrawArrays(GL_TRIANGLES, 0, 3);
    });
    glDeleteVertexArrays(1, &array);
    ground->MakeSmallerOnes();
    return ground;
}

bool MovesByItself(Look look) {
    return look == Look::March || look == Look::Highlight || look == Look::Shield || look == Look::Burst;
}

void SetStateFor(Look look) {
    const auto set = [](unsigned what, bool on) { on ? glEnable(what) : glDisable(what); };
    set(GL_BLEND, look != Look::Terrain && look != Look::Solid);
    set(GL_DEPTH_TEST, Stands(look) && look != Look::Burst);  // no roof cuts off sparks
    set(GL_CULL_FACE, look == Look::Solid);
    glDepthMask(look == Look::Solid);
}

}  // namespace

WorldPainter::WorldPainter(Fonts& fonts) : m_sprites(fonts, Texture::Use::Scaled), m_seen(m_sprites) {
    glGenBuffers(1, &m_view);
    glGenBuffers(1, &m_instances);
    for (const EnumMember& look : EnumMembers<Look>()) {
        const auto source = Shaders::Of(static_cast<Look>(look.number));
        const auto& program = m_programs.emplace_back(std::make_unique<ShaderProgram>(source.vertex, source.fragment));
        program->Use();
        program->Set("sprites", Sprites);
        program->Set("ground", Ground);
        program->Set("groundDetail", GroundDetail);
    }
}

WorldPainter::~WorldPainter() {
    const unsigned buffers[] = {m_view, m_instances};
    glDeleteBuffers(2, buffers);
}

void WorldPainter::SetView(Stage& stage, const Camera& camera) {
    const Vector3 eye = camera.Place().Position();
    const Vector2 screen = stage.ScreenSize();
    const Vector3 toSun = camera.ToSun().Normalized(), forward = camera.Owner().Forward();
    // None for whoever looks straight down, or has no ground before them.
    const float haze = HazeAlongGround * 2 * std::abs(forward.y) * std::hypot(forward.x, forward.z);
    const View view{m_seen.ToClip(),
                    {eye.x, eye.y, eye.z, stage.Time().Now()},
                    {1 / screen.x, 1 / screen.y, haze, 0},
                    {toSun.x, toSun.y, toSun.z, 0}};
    glBindBufferBase(GL_UNIFORM_BUFFER, Shaders::ViewBinding, m_view);
    glBufferData(GL_UNIFORM_BUFFER, sizeof view, &view, GL_STREAM_DRAW);
}

void WorldPainter::Draw(Stage& stage, const Camera& camera, LayerClock& clock) {
    Finish(clock);  // for the camera before
    const std::span items = m_seen.Collect(stage, camera);
    SetView(stage, camera);
    const auto& instances = m_seen.Instances();
    glBindBuffer(GL_ARRAY_BUFFER, m_instances);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(instances.size() * sizeof(WorldInstance)), instances.data(),
                 GL_STREAM_DRAW);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glFrontFace(GL_CW);
    clock.End("world: what is seen");
    m_isMoving = std::ranges::any_of(items, MovesByItself, &WorldItem::look);
    const auto countUntil = [&](auto isNext) {
        return static_cast<std::size_t>(std::ranges::find_if(items, isNext, &WorldItem::look) - items.begin());
    };
    const std::size_t still = countUntil([](Look look) { return look > Look::GuildBorder; }), flat = countUntil(Stands);
    if (still > 0) DrawGround(stage.ScreenSize(), items.first(still), clock);
    m_sprites.Bind();
    DrawItems(items.subspan(still, flat - still), still, clock);
    if (flat < items.size()) {
        m_standing.Begin(stage.ScreenSize());
        DrawItems(items.subspan(flat), flat, clock);
        glFlush();  // Finish waits until it is drawn
        m_isUnfinished = true;
    }
    m_meshes.DropUnused();
}

void WorldPainter::Finish(LayerClock& clock) {
    if (!std::exchange(m_isUnfinished, false)) return;
    m_standing.PutOver(m_seen.StandingAreas());
    clock.End("world: smooth edges");
}

// While armies march and the camera rests, nothing of it changes.
void WorldPainter::DrawGround(Vector2 screen, std::span<const WorldItem> items, LayerClock& clock) {
    std::vector<std::byte> what;
    const auto add = [&](const auto& value) {
        const auto bytes = std::as_bytes(std::span(&value, 1));
        what.insert(what.end(), bytes.begin(), bytes.end());
    };
    add(m_seen.ToClip());
    for (std::size_t i = 0; i < items.size(); ++i) {
        add(items[i].look);
        add(items[i].mesh->Id());
        add(items[i].mesh->Revision());
        add(m_seen.Instances()[i]);
    }
    m_ground.Show(screen, std::move(what), [&] {
        if (items.front().look == Look::Terrain) BindSoil(m_seen.PixelLength());
        DrawItems(items, 0, clock);
    });
    clock.End("world: still ground");
}

// `first` is the place of the first one's instance.
void WorldPainter::DrawItems(std::span<const WorldItem> items, std::size_t first, LayerClock& clock) {
    for (std::size_t begin = 0, end = 0; begin < items.size(); begin = end) {
        const WorldItem& leader = items[begin];
        while (end < items.size() && items[end].look == leader.look && items[end].mesh == leader.mesh) ++end;
        SetStateFor(leader.look);
        DrawBatch(items.subspan(begin, end - begin), first + begin);
        if (end < items.size() && items[end].look == leader.look) continue;
        // These two take long: the card begins with them while the next ones are prepared.
        if (leader.look == Look::Terrain || leader.look == Look::HexGrid) glFlush();
        clock.End("world: " + ToText(leader.look));
    }
}

// Painted when it is first seen: that takes a tenth of a second.
void WorldPainter::BindSoil(float pixelLength) {
    constexpr int size = 1024, detailSize = 512;
    if (!m_soil) m_soil = PaintGround(size, false);
    if (!m_soilDetail) m_soilDetail = PaintGround(detailSize, true);
    m_soil->Bind(Ground);
    m_soil->DrawSmaller(pixelLength * size / Shaders::GroundLength);
    m_soilDetail->Bind(GroundDetail);
    m_soilDetail->DrawSmaller(pixelLength * detailSize / Shaders::GroundDetailLength);
}

// All in one go, for they differ only in their instances.
void WorldPainter::DrawBatch(std::span<const WorldItem> items, std::size_t first) {
    const WorldItem& leader = items.front();
    m_programs[static_cast<std::size_t>(leader.look)]->Use();
    const auto& mesh = m_meshes.Find(*leader.mesh);
    glBindVertexArray(mesh.array);
    glBindBuffer(GL_ARRAY_BUFFER, m_instances);
    constexpr unsigned firstPlace = 4, count = sizeof(WorldInstance) / sizeof(Vector4);
    for (unsigned i = 0; i < count; ++i) {
        const std::size_t offset = first * sizeof(WorldInstance) + i * sizeof(Vector4);
        glEnableVertexAttribArray(firstPlace + i);
        glVertexAttribPointer(firstPlace + i, 4, GL_FLOAT, false, sizeof(WorldInstance), BufferPlace(offset));
        glVertexAttribDivisor(firstPlace + i, 1);
    }
    glDrawElementsInstanced(GL_TRIANGLES, mesh.indexCount, GL_UNSIGNED_INT, nullptr, static_cast<int>(items.size()));
}

}  // namespace Korrin::Platform
