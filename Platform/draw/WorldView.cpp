#include "Platform/draw/WorldView.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "Platform/draw/SpriteSheet.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/templates/Resources.h"
#include "Platform/scene/world/Camera.h"
#include "Platform/scene/world/MeshRenderer.h"
#include "Platform/scene/world/SpriteRenderer.h"

namespace Korrin::Platform {

namespace {

constexpr float SpriteResolution = 160;  // pixels of a sprite's longer side, however large it is seen

bool IsClear(Look look) { return look >= Look::Shield; }

// Looks one after the other. Clear things from the furthest to the nearest, whatever their look; of the others those
// with the same mesh together, for they are drawn at once.
std::uint64_t OrderOf(Look look, const Mesh& mesh, float depth, int sortingOrder) {
    const auto queue = static_cast<std::uint64_t>(std::min(look, Look::Shield)) << 56;
    if (!IsClear(look)) return queue | (mesh.Id() & 0xFFFFFFFF);
    constexpr int middle = 1 << 23;
    const auto sorting = static_cast<std::uint64_t>(std::clamp(sortingOrder, -middle, middle - 1) + middle) << 32;
    return queue | sorting | ~std::bit_cast<std::uint32_t>(std::max(depth, 0.0f));
}

Vector3 Column(const Matrix4& place, int column) {
    return {place.m[column][0], place.m[column][1], place.m[column][2]};
}

Matrix4 FromColumns(const Vector3& x, const Vector3& y, const Vector3& z, const Vector3& position) {
    return {{{x.x, x.y, x.z, 0}, {y.x, y.y, y.z, 0}, {z.x, z.y, z.z, 0}, {position.x, position.y, position.z, 1}}};
}

Vector4 UvOf(const Rect& uv, bool mirrored) {
    return mirrored ? Vector4{uv.x + uv.width, uv.y, -uv.width, uv.height} : Vector4{uv.x, uv.y, uv.width, uv.height};
}

// Scaled so that it is sharp wherever it stands.
const SpriteSheet::Part* FindPart(SpriteSheet& sheet, const std::shared_ptr<const Sprite>& sprite) {
    const float longer = std::max(sprite->size.x, sprite->size.y);
    const float scale = longer > 0 ? SpriteResolution / longer : 0;
    return sheet.Find(sprite, {scale, scale});
}

}  // namespace

WorldView::WorldView(SpriteSheet& sprites) : m_sprites(sprites), m_quad(Resources::LoadMesh("Quad")) {}

const std::vector<WorldItem>& WorldView::Collect(Stage& stage, const Camera& camera) {
    m_eye = camera.Place();
    m_time = stage.Time().Now();
    m_screen = stage.ScreenSize();
    m_toSun = camera.ToSun().Normalized();
    const Vector3 right = Column(m_eye, 0).Normalized(), up = Column(m_eye, 1).Normalized(),
                  forward = Column(m_eye, 2).Normalized(), at = m_eye.Position();
    const Matrix4 toEye{{{right.x, up.x, forward.x, 0},
                         {right.y, up.y, forward.y, 0},
                         {right.z, up.z, forward.z, 0},
                         {-Dot(right, at), -Dot(up, at), -Dot(forward, at), 1}}};
    m_toClip = camera.Projection() * toEye;
    for (std::size_t i = 0; i < m_sides.size(); ++i) {
        const int row = static_cast<int>(i / 2);
        const float sign = i % 2 ? -1 : 1;
        const auto part = [&](int column) { return m_toClip.m[column][3] + sign * m_toClip.m[column][row]; };
        m_sides[i] = {part(0), part(1), part(2), part(3)};
    }

    const float distance = std::abs(at.y / std::min(forward.y, -0.1f));
    m_pixelLength = 2 * distance * std::tan(ToRadians(camera.FieldOfView()) / 2) / m_screen.y;

    // Should the sheet begin anew on the way, the places of the sprites before are void: then once more.
    for (int attempt = 0, age = -1; attempt < 2 && age != m_sprites.Age(); ++attempt) {
        age = m_sprites.Age();
        m_items.clear();
        m_instances.clear();
        m_standing.Clear(m_screen);
        for (const MeshRenderer* renderer : stage.Running<MeshRenderer>())
            if (renderer->IsAlive()) Add(*renderer);
        for (const SpriteRenderer* renderer : stage.Running<SpriteRenderer>())
            if (renderer->IsAlive()) Add(*renderer);
    }
    std::ranges::stable_sort(m_items, {}, &WorldItem::order);
    m_inOrder.clear();
    for (const WorldItem& item : m_items) m_inOrder.push_back(m_instances[item.instance]);
    return m_items;
}

// False also for bounds that are no numbers.
bool WorldView::IsSeen(const Bounds& bounds) const {
    if (bounds.IsEmpty()) return false;
    const Vector3 center = bounds.Center(), half = bounds.Size() / 2;
    return std::isfinite(half.x + half.y + half.z) && std::ranges::all_of(m_sides, [&](const Vector4& side) {
               const Vector3 inwards(side.x, side.y, side.z);
               return Dot(inwards, center) + side.w + std::abs(side.x) * half.x + std::abs(side.y) * half.y +
                          std::abs(side.z) * half.z >=
                      0;
           });
}

Rect WorldView::OnScreen(const Bounds& extent, const Matrix4& place) const {
    const Matrix4 toClip = m_toClip * place;
    Vector2 min{Bounds::Infinity, Bounds::Infinity}, max = -min;
    for (int corner = 0; corner < 8; ++corner) {
        const auto pick = [&](int bit, float low, float high) { return corner & bit ? high : low; };
        const Vector4 clip = toClip * Vector4{pick(1, extent.min.x, extent.max.x), pick(2, extent.min.y, extent.max.y),
                                              pick(4, extent.min.z, extent.max.z), 1};
        if (!(clip.w > 0)) return {0, 0, m_screen.x, m_screen.y};  // a part of it lies behind the eye
        const Vector2 at = (Vector2{clip.x, clip.y} / clip.w + Vector2{1, 1}) * m_screen / 2;
        min = {std::min(min.x, at.x), std::min(min.y, at.y)};
        max = {std::max(max.x, at.x), std::max(max.y, at.y)};
    }
    return Rect::Between(min, max);
}

void WorldView::Add(Look look, const Mesh& mesh, const Matrix4& place, const Color& first, const Color& second,
                    const Vector4& values, int sortingOrder) {
    const auto row = [&](int i) { return Vector4{place.m[0][i], place.m[1][i], place.m[2][i], place.m[3][i]}; };
    if (Stands(look)) m_standing.Add(OnScreen(mesh.Extent(), place));
    const float depth = Dot(place.Position() - m_eye.Position(), Column(m_eye, 2));
    m_items.push_back(
        {OrderOf(look, mesh, depth, sortingOrder), look, &mesh, static_cast<std::uint32_t>(m_instances.size())});
    m_instances.push_back({{row(0), row(1), row(2)}, first, second, values});
}

void WorldView::Add(const MeshRenderer& renderer) {
    const auto& material = renderer.Material();
    if (!renderer.Mesh() || !material) return;
    const Bounds bounds = renderer.WorldBounds();
    const Vector3 size = bounds.Size(), reach = Vector3(1, 1, 1) * std::max({size.x, size.y, size.z});
    if (!IsSeen({bounds.min - reach, bounds.max + reach})) return;  // not even its shadow
    if (material->Look() == Look::Solid && renderer.CastsShadow()) AddShadow(renderer);
    if (!IsSeen(bounds)) return;

    const Matrix4& place = renderer.Owner().LocalToWorld();
    const Color tint = renderer.Tint();
    Vector4 values{material->Scale().x, material->Scale().y, material->Direction(), material->Offset().x};
    if (material->Look() == Look::Solid)  // only a part of it takes the material's colour, all of it the tint
        return Add(Look::Solid, *renderer.Mesh(), place, material->First(), tint, values);
    if (material->Look() == Look::Shadow || material->Look() == Look::Soil) {
        const Vector2 half{Column(place, 0).Length() / 2, Column(place, 2).Length() / 2};
        return Add(material->Look(), *renderer.Mesh(), place, material->First() * tint,
                   {half.x, half.y, std::min(half.x, half.y) / 2, 0}, {half.x / 2, half.y / 2, 0, 0});
    }
    if (material->Look() == Look::Burst) {
        constexpr float length = 0.9f;
        values.x = (m_time - renderer.ShownSince()) / length;
        if (values.x > 1) return;
    }
    if (material->Look() == Look::Sign || material->Look() == Look::Sprite) {
        if (!material->Sprite()) return;
        const auto* const part = FindPart(m_sprites, material->Sprite());
        if (!part) return;
        values = UvOf(part->uv, false);
    }
    Add(material->Look(), *renderer.Mesh(), place, material->First() * tint, material->Second() * tint, values);
}

// A soft shadow of its box, drawn out away from the sun, on the plane on which the thing stands.
void WorldView::AddShadow(const MeshRenderer& renderer) {
    const Bounds& extent = renderer.Mesh()->Extent();
    const Matrix4& place = renderer.Owner().LocalToWorld();
    const Vector3 x = Column(place, 0), up = Column(place, 1).Normalized(), z = Column(place, 2);
    const float height = std::max(extent.max.y, 0.0f) * Column(place, 1).Length(), sunHeight = Dot(m_toSun, up);
    constexpr float visible = 5;  // in pixels
    if (height < visible * m_pixelLength || !(sunHeight > 0)) return;
    const Vector3 away = (up * sunHeight - m_toSun) * (height * 0.8f / sunHeight);
    const Vector3 sideX = x.Normalized(), sideZ = z.Normalized();
    const Vector2 drawn{Dot(away, sideX), Dot(away, sideZ)};

    const Vector2 half{extent.Size().x * x.Length() / 2, extent.Size().z * z.Length() / 2};
    const float soft = std::min({half.x, half.y, height});  // the edge fades so far to each side
    const Vector2 reach = half + Vector2{std::abs(drawn.x), std::abs(drawn.y)} / 2 + Vector2{soft, soft};
    const Vector3 middle = place.TransformPoint({extent.Center().x, 0, extent.Center().z}) + away / 2;
    const Matrix4 piece = FromColumns(sideX * (2 * reach.x), up, sideZ * (2 * reach.y), middle);
    if (!IsSeen(m_quad->Extent().Placed(piece))) return;
    Add(Look::Shadow, *m_quad, piece, {0, 0, 0, 0.5f}, {reach.x, reach.y, soft, 0}, {half.x, half.y, drawn.x, drawn.y});
}

void WorldView::Add(const SpriteRenderer& renderer) {
    if (!renderer.Sprite() || !IsSeen(renderer.WorldBounds())) return;
    const auto* const part = FindPart(m_sprites, renderer.Sprite());
    if (!part) return;
    const Matrix4& object = renderer.Owner().LocalToWorld();
    const Rect area = renderer.Area();
    const Vector2 own = part->pixels - Vector2{2, 2} * part->margin;  // without what is around it
    const Matrix4 place = FromColumns(Column(object, 0) * (area.width * part->pixels.x / own.x), Column(object, 2),
                                      Column(object, 1) * (area.height * part->pixels.y / own.y),
                                      object.TransformPoint(Vector3(area.Center())));
    Add(Look::Sprite, *m_quad, place, renderer.Tint(), {}, UvOf(part->uv, renderer.IsMirrored()),
        renderer.SortingOrder());
}

}  // namespace Korrin::Platform
