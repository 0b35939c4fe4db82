/*
 * Turns a list of described parts into one mesh. For each copy of each part a PartBuilder appends
 * to the same MeshData: corners are worked out in a unit box, Place() carries them into the model,
 * and AddVertex writes place, normal, uv and colour together, so that these four lists stay
 * equally long. Triangle indices count from the length the vertex list had before the face. Once
 * the parts are in, a last pass darkens the whole model towards the ground.
 */
#include "Platform/scene/world/Model.h"

#include <algorithm>
#include <array>

namespace Korrin::Platform {

void ModelPart::Describe(Description<ModelPart>& is) {
    is.Field("shape", &ModelPart::shape);
    is.Field("at", &ModelPart::at);
    is.Field("size", &ModelPart::size);
    is.Field("turn", &ModelPart::turn);
    is.Field("taper", &ModelPart::taper);
    is.Field("sides", &ModelPart::sides);
    is.Field("rough", &ModelPart::rough);
    is.Field("smooth", &ModelPart::smooth);
    is.Field("color", &ModelPart::color);
    is.Field("dye", &ModelPart::dye);
    is.Field("copies", &ModelPart::copies);
}

void Model::Describe(Description<Model>& is) { is.Field("parts", &Model::parts); }

namespace {

constexpr float FullTurn = 360;
constexpr int MostSides = 64;

// From 0 to 1, the same for the same place: so that a rock is the same rock on each machine.
float Chance(const Vector3& place, int which) {
    // Only the fraction of the enlarged sine is kept, so small steps in place give very different
    // results. Taking floor keeps negative waves in range: -2.3 gives 0.7.
    const float wave = std::sin(Dot(place, {12.9898f, 78.233f, 37.719f}) + static_cast<float>(which) * 4.1f) * 437.585f;
    return wave - std::floor(wave);
}

// Adds the shapes of one part, placed and coloured.
class PartBuilder {
public:
    PartBuilder(const ModelPart& part, float turn, MeshData& out)
        : m_part(part), m_turn(Rotation::About({0, 1, 0}, turn)), m_out(out) {}

    void Add() {
        switch (m_part.shape) {
            case Shape::Quad:
                return AddQuad();
            case Shape::Hex:
                return AddHex();
            case Shape::Box:
                // A square whose corners lie at 45, 135, 225 and 315 degrees. With a radius of
                // 0.707 each is 0.5 from the middle in x and z, which fills the unit box.
                return AddPrism(4, 45, std::sqrt(0.5f));
            case Shape::Prism:
                return AddPrism(Sides(), 0, 0.5f);
            case Shape::Ball:
                return AddBall(-90);
            case Shape::Dome:
                return AddBall(0);
        }
    }

private:
    int Sides() const { return std::clamp(m_part.sides, 3, MostSides); }

    // `p` is in the unit box over the part's foot.
    Vector3 Place(const Vector3& p) const {
        // The stray depends on the corner before size, turn and place, so faces that pass the same
        // corner stay joined there, and copies of a part have the same form. A rough of 0.2 moves
        // a corner by up to 0.1 of the size either way.
        Vector3 strayed = p;
        if (m_part.rough > 0)
            strayed += Vector3(Chance(p, 0) - 0.5f, Chance(p, 1) - 0.5f, Chance(p, 2) - 0.5f) * m_part.rough;
        // The order matters: size goes along the part's own axes, then the part turns about its
        // foot and moves to its place, and only then does the copy's turn carry it around the
        // model's middle.
        const Vector3 turned = Rotation::About({0, 1, 0}, m_part.turn) * (strayed * m_part.size) + m_part.at;
        return m_turn * turned;
    }

    void AddVertex(const Vector3& place, const Vector3& normal, Vector2 uv, float light = 1) {
        const Color& color = m_part.color;
        m_out.vertices.push_back(place);
        m_out.normals.push_back(normal);
        m_out.uvs.push_back(uv);
        m_out.colors.push_back({color.r * light, color.g * light, color.b * light, m_part.dye});
    }

    void AddFace(const std::vector<Vector3>& corners) {
        constexpr float nearly = 1e-3f;  // a taper may have drawn two corners together
        std::vector<Vector3> placed;
        std::vector<float> heights;  // within the part
        for (const Vector3& corner : corners) {
            const Vector3 place = Place(corner);
            // A box with taper [1, 0] shows why: its two gable ends lose one of four corners and
            // become triangles, while its lid keeps only two and is left out as a whole.
            if (!placed.empty() && ((place - placed.back()).Length() < nearly || (place - placed[0]).Length() < nearly))
                continue;
            placed.push_back(place);
            heights.push_back(corner.y);
        }
        if (placed.size() < 3) return;
        // The corners must run so that this cross product points outwards. Each face has vertices
        // of its own, because normal and tone belong to the face and neighbours would blend them.
        const Vector3 normal = Cross(placed[1] - placed[0], placed[2] - placed[0]).Normalized();
        const auto first = static_cast<std::int32_t>(m_out.vertices.size());
        // Darker towards its foot, and no two faces quite alike: as if a hand had painted it.
        const float tone = 1 + (Chance(placed[0] + placed[2], 3) - 0.5f) * 0.09f;
        // The tone lies between 0.955 and 1.045 for the whole face; the height within the part
        // then takes the light from 0.84 at the foot to 1.03 at the top.
        for (std::size_t i = 0; i < placed.size(); ++i)
            AddVertex(placed[i], normal, {}, tone * Lerp(0.84f, 1.03f, heights[i]));
        // A fan from the first corner, right for convex faces: four corners give 0-1-2 and 0-2-3.
        for (std::int32_t i = 2; i < static_cast<std::int32_t>(placed.size()); ++i)
            m_out.triangles.insert(m_out.triangles.end(), {first, first + i - 1, first + i});
    }

    void AddQuad() {
        const auto first = static_cast<std::int32_t>(m_out.vertices.size());
        for (const Vector2 uv : {Vector2{0, 0}, {0, 1}, {1, 1}, {1, 0}})
            AddVertex(Place({uv.x - 0.5f, 0, uv.y - 0.5f}), {0, 1, 0}, uv);
        m_out.triangles.insert(m_out.triangles.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }

    // One triangle for each two edges, for a map has thousands of hexes: from a corner over the next one to the one
    // after.
    void AddHex() {
        const auto corner = [](int i) {
            const float angle = ToRadians(60 * static_cast<float>(i));
            return Vector3(std::cos(angle) / 2, 0, -std::sin(angle) / 2);
        };
        const float far = m_part.size.x / 2 * std::cos(ToRadians(30));  // of a corner from the edge after the next one
        // Gives the triangles 0-1-2, 2-3-4 and 4-5-0; the one between corners 0, 2 and 4 stays
        // open. In each, uv is zero along the edge it measures from and grows to `far` at the
        // corner opposite.
        for (int i = 0; i < 6; i += 2) {
            const auto first = static_cast<std::int32_t>(m_out.vertices.size());
            AddVertex(Place(corner(i)), {0, 1, 0}, {0, far});
            AddVertex(Place(corner(i + 1)), {0, 1, 0}, {0, 0});
            AddVertex(Place(corner(i + 2)), {0, 1, 0}, {far, 0});
            m_out.triangles.insert(m_out.triangles.end(), {first, first + 1, first + 2});
        }
    }

    void AddPrism(int sides, float start, float radius) {
        const auto corner = [&](int i, float height) {
            const float angle = ToRadians(start + FullTurn * static_cast<float>(i) / static_cast<float>(sides));
            // The taper works on the upper corners alone, so the foot keeps its full size.
            const Vector2 left = height > 0 ? m_part.taper : Vector2{1, 1};
            return Vector3(std::cos(angle) * radius * left.x, height, std::sin(angle) * radius * left.y);
        };
        std::vector<Vector3> lid;  // one face: of several tones, a pond would look like an umbrella
        for (int i = 0; i < sides; ++i) {
            AddFace({corner(i, 0), corner(i, 1), corner(i + 1, 1), corner(i + 1, 0)});
            // Counted backwards, so that the lid's normal points up. The underside gets no face.
            lid.push_back(corner(sides - i, 1));
        }
        AddFace(lid);
    }

    void AddBall(float lowest) {
        // Eight sides give a ball four rings and a dome two; fewer than two are not used even for
        // three sides.
        const int sides = Sides(), rings = std::max(2, lowest < 0 ? sides / 2 : sides / 4);
        // Both shapes reach from 0 to 1 in height: the ball as 0.5 plus or minus half the sine,
        // the dome as the sine itself.
        const float foot = lowest < 0 ? 0.5f : 0, rise = lowest < 0 ? 0.5f : 1;
        const auto point = [&](int side, int ring) {
            const float up = ToRadians(lowest + (90 - lowest) * static_cast<float>(ring) / static_cast<float>(rings));
            // The modulo lets the last side end on the very numbers the first began with, so the
            // seam closes even when corners stray.
            const float round = ToRadians(FullTurn * static_cast<float>(side % sides) / static_cast<float>(sides));
            // At a pole the radius is set to exactly 0, as the cosine of 90 degrees is not quite
            // that in floats. The corners there fall together, and AddFace makes triangles of
            // them.
            const float radius = ring == rings || (ring == 0 && lowest < 0) ? 0 : std::cos(up) / 2;
            return Vector3(std::cos(round) * radius, foot + std::sin(up) * rise, std::sin(round) * radius);
        };
        for (int ring = 0; ring < rings; ++ring)
            for (int side = 0; side < sides; ++side) {
                const auto first = static_cast<std::ptrdiff_t>(m_out.vertices.size());
                AddFace({point(side, ring), point(side, ring + 1), point(side + 1, ring + 1), point(side + 1, ring)});
                if (m_part.smooth) RoundNormals(first);
            }
    }

    void RoundNormals(std::ptrdiff_t first) {
        // Normals point away from the middle of the ball, half its height above the foot, or from
        // the foot of a dome. A face that was left out has added no vertices, so nothing is
        // changed for it.
        const float height = m_part.shape == Shape::Ball ? m_part.size.y / 2 : 0;
        const Vector3 middle = m_turn * m_part.at + Vector3(0, height, 0);
        for (auto i = static_cast<std::size_t>(first); i < m_out.vertices.size(); ++i)
            m_out.normals[i] = (m_out.vertices[i] - middle).Normalized();
    }

    const ModelPart& m_part;
    Rotation m_turn;
    MeshData& m_out;
};

void ShadeTowardsGround(MeshData& data) {
    float top = 0;
    for (const Vector3& vertex : data.vertices) top = std::max(top, vertex.y);
    // A model that does not rise above the ground keeps its colours, and the division below never
    // meets a zero.
    if (top <= 0) return;
    for (std::size_t i = 0; i < data.vertices.size(); ++i) {
        // Full light is reached at 40% of the height. With a top of 10, a vertex at 2 gets 0.91,
        // one at 4 or higher gets 1, and one below the ground 0.82.
        const float light = Lerp(0.82f, 1.0f, std::clamp(data.vertices[i].y / top * 2.5f, 0.0f, 1.0f));
        Color& color = data.colors[i];
        color = {color.r * light, color.g * light, color.b * light, color.a};
    }
}

}  // namespace

MeshData Model::Build() const {
    MeshData data;
    for (const ModelPart& part : parts) {
        // Three copies stand at 0, 120 and 240 degrees. With zero or fewer the loop does not run,
        // and the part is not built.
        const int copies = std::min(part.copies, MostSides);
        for (int copy = 0; copy < copies; ++copy)
            PartBuilder(part, FullTurn * static_cast<float>(copy) / static_cast<float>(copies), data).Add();
    }
    // Has to wait for all parts, for the height is that of the whole model.
    ShadeTowardsGround(data);
    return data;
}

}  // namespace Korrin::Platform
