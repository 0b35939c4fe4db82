#include "Platform/draw/WorldPainter.h"

#include <GLES3/gl3.h>

#include <algorithm>

#include "Platform/draw/BufferPlace.h"
#include "Platform/draw/LayerClock.h"
#include "Platform/draw/ShaderProgram.h"
#include "Platform/draw/Shaders.h"
#include "Platform/scene/Camera.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Mesh.h"
#include "Platform/scene/Stage.h"

namespace Korrin::Platform {

namespace {

constexpr int Sprites = 0, Ground = 1, GroundDetail = 2;  // where the card finds its textures

struct View {  // the block of that name in the shaders
    Matrix4 toClip;
    Vector4 eye;     // and the time
    Vector4 screen;  // its size in pixels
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
    set(GL_BLEND, look != Look::Terrain);
    set(GL_DEPTH_TEST, look >= Look::Solid);  // what lies on the ground hides nothing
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
    const Vector3 toSun = camera.ToSun().Normalized();
    const View view{m_seen.ToClip(),
                    {eye.x, eye.y, eye.z, stage.Time().Now()},
                    {screen.x, screen.y, 0, 0},
                    {toSun.x, toSun.y, toSun.z, 0}};
    glBindBufferBase(GL_UNIFORM_BUFFER, Shaders::ViewBinding, m_view);
    glBufferData(GL_UNIFORM_BUFFER, sizeof view, &view, GL_STREAM_DRAW);
}

void WorldPainter::Draw(Stage& stage, const Camera& camera, LayerClock& clock) {
    const std::span items = m_seen.Collect(stage, camera);
    SetView(stage, camera);
    std::vector<WorldInstance> instances;
    instances.reserve(items.size());
    for (const WorldItem& item : items) instances.push_back(m_seen.Instances()[item.instance]);
    glBindBuffer(GL_ARRAY_BUFFER, m_instances);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(instances.size() * sizeof(WorldInstance)), instances.data(),
                 GL_STREAM_DRAW);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glFrontFace(GL_CW);
    if (!items.empty() && items.front().look == Look::Terrain) BindGround();
    m_sprites.Bind();

    clock.End("world: what is seen");
    m_isMoving = false;
    for (std::size_t first = 0, end = 0; first < items.size(); first = end) {
        const WorldItem& leader = items[first];
        while (end < items.size() && items[end].look == leader.look && items[end].mesh == leader.mesh) ++end;
        SetStateFor(leader.look);
        m_isMoving = m_isMoving || MovesByItself(leader.look);
        DrawBatch(items.subspan(first, end - first), first);
        if (end == items.size() || items[end].look != leader.look) clock.End("world: " + ToText(leader.look));
    }
    glDepthMask(true);
    m_meshes.DropUnused();
}

// Painted when it is first seen: that takes a tenth of a second.
void WorldPainter::BindGround() {
    if (!m_ground) m_ground = PaintGround(1024, false);
    if (!m_groundDetail) m_groundDetail = PaintGround(512, true);
    m_ground->Bind(Ground);
    m_groundDetail->Bind(GroundDetail);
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
