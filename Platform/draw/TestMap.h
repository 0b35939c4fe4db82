// A map to look at and to measure: 15,000 hexes, two territories, sixty points, fifty armies on the march, woods and
// mountains. A finger moves it, two zoom.
#pragma once
#include <algorithm>
#include <cmath>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "Platform/draw/TestBorder.h"
#include "Platform/draw/TestScreen.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/world/Animator.h"
#include "Platform/scene/world/Camera.h"
#include "Platform/scene/world/LodGroup.h"
#include "Platform/scene/world/MeshRenderer.h"
#include "Platform/scene/world/SpriteRenderer.h"

namespace Korrin::Platform {

inline Color Named(std::string_view name) { return Resources::FindColor(name).value_or(Color()); }

// Looks at a place on the ground from a distance, the steeper the further.
class TestMapCamera : public Component {
public:
    static constexpr float Nearest = 200, Furthest = 2400;

    void LookAt(const Vector3& ground, float zoom) {
        m_ground = ground;
        m_zoom = std::clamp(zoom, Nearest, Furthest);
        const float pitch = 60 + 30 * (m_zoom - Nearest) / (Furthest - Nearest);
        Owner().SetWorldRotation(Rotation::FromEuler({pitch, 0, 0}));
        Owner().SetPosition(m_ground - Owner().Forward() * m_zoom);
    }
    float Zoom() const { return m_zoom; }
    bool IsFarAway() const { return m_zoom > 1000; }  // markers stand for what would be too small

    void OnFrame() override {
        const auto& touches = Stage::Current().Inputs().Touches();
        if (touches.size() == 1) {
            LookAt(m_ground + OnGround(touches[0].position - touches[0].movement) - OnGround(touches[0].position),
                   m_zoom);
        } else if (touches.size() == 2) {
            const Vector2 gap = touches[0].position - touches[1].position;
            const Vector2 before = gap - touches[0].movement + touches[1].movement;
            LookAt(m_ground, m_zoom * before.Length() / std::max(gap.Length(), 1.0f));
        }
    }

private:
    Vector3 OnGround(Vector2 screen) const {
        const Ray ray = Owner().Find<Camera>()->ScreenPointToRay(screen);
        return ray.At(-ray.origin.y / ray.direction.y);
    }
    Vector3 m_ground;
    float m_zoom = 600;
};

// Marches to and fro, its figures in rows behind their hero. Seen from far away it is one icon.
class TestArmy : public Component {
public:
    void Send(const Vector3& from, const Vector3& to, float progress) {
        m_from = from;
        m_to = to;
        m_progress = progress;
    }
    void OnFrame() override {
        m_progress += Stage::Current().Time().Delta() * 0.02f;
        const Vector3 way = (m_to - m_from).Normalized(), left(-way.z, 0, way.x);
        const Vector3 place = Lerp(m_from, m_to, m_progress - std::floor(m_progress));
        Object& eye = Camera::Main()->Owner();
        const bool isFarAway = eye.Find<TestMapCamera>()->IsFarAway();
        const auto& figures = Owner().Children();  // the last one is the icon
        for (std::size_t i = 0; i < figures.size(); ++i) {
            Object& figure = *figures[i];
            const bool isIcon = i + 1 == figures.size();
            figure.SetActive(isIcon == isFarAway);
            const auto row = static_cast<float>((i + 2) / 3), column = static_cast<float>((i + 2) % 3) - 1;
            const bool leads = i == 0 || isIcon;
            figure.SetPosition(leads ? place : place + way * (-8 * row) + left * (column * 7.5f));
            Object& body = *figure.Child("Body");
            body.SetWorldRotation(eye.WorldRotation());
            body.Find<SpriteRenderer>()->SetMirrored(!isIcon && way.x < 0);
        }
    }

private:
    Vector3 m_from, m_to;
    float m_progress = 0;
};

// Shows the points themselves, or their markers, and woods in as much detail as can be seen.
class TestMapSwitch : public Component {
public:
    void OnLateFrame() override {
        const bool isFarAway = Camera::Main()->Owner().Find<TestMapCamera>()->IsFarAway();
        points->SetActive(!isFarAway);
        markers->SetActive(isFarAway);
        const float zoom = Camera::Main()->Owner().Find<TestMapCamera>()->Zoom();
        const int level = zoom > 1000 ? 2 : zoom > 500 ? 1 : 0;
        if (std::exchange(m_level, level) != level)
            for (LodGroup* group : woods->FindAllBelow<LodGroup>()) group->ForceLevel(level);
    }
    Object* points = Object::Create("Points");
    Object* markers = Object::Create("Markers");
    Object* woods = Object::Create("Woods");

private:
    int m_level = -1;
};

class TestMap {
public:
    explicit TestMap(TestScreen& screen) : m_screen(screen) {
        Object* const eye = Object::Create("Camera");
        camera = eye->Add<Camera>();
        camera->SetFar(6000);
        control = eye->Add<TestMapCamera>();
        control->LookAt({0, 0, -20}, 600);
        m_shown = Object::Create("Switch")->Add<TestMapSwitch>();
        AddGround();
        AddTerritories();
        AddPoints();
        AddGrid();
        AddWoods();
        AddArmies();
    }

    static constexpr TestHex Own{-5, 1}, Rival{6, 0};
    Camera* camera;
    TestMapCamera* control;

private:
    static constexpr int Columns = 120, Rows = 250;  // every second place in them is a hex

    MeshRenderer& Add(const std::string& name, std::shared_ptr<Mesh> mesh, const std::string& material,
                      const Vector3& place, const Vector3& scale = {1, 1, 1}) {
        Object* const object = Object::Create(name);
        object->SetPosition(place);
        object->SetLocalScale(scale);
        MeshRenderer& renderer = *object->Add<MeshRenderer>();
        renderer.SetMesh(std::move(mesh));
        renderer.SetMaterial(
            Resources::LoadMaterial(material.find('/') == std::string::npos ? "Materials/" + material : material));
        return renderer;
    }
    static std::shared_ptr<Mesh> Model(const std::string& name) { return Resources::LoadMesh("Models/" + name); }

    void AddGround() {
        constexpr float size = 600;
        for (int x = -5; x < 5; ++x)
            for (int z = -5; z < 5; ++z)
                Add("Ground", Resources::LoadMesh("Quad"), "Terrain",
                    {(static_cast<float>(x) + 0.5f) * size, 0, (static_cast<float>(z) + 0.5f) * size}, {size, 1, size});
    }

    void AddTerritories() {
        for (const auto& [center, color] : {std::pair(Own, "guild.1"), std::pair(Rival, "guild.0")}) {
            std::set<TestHex> hexes;
            for (const TestHex hex : TestHex::Around(center, 4)) hexes.insert(hex);
            for (const TestHex hex : TestHex::Around({center.x + (center.x < 0 ? -3 : 3), center.y + 5}, 3))
                hexes.insert(hex);
            auto& material =
                *Add("Border", std::make_shared<Mesh>("Border", BorderOf(hexes, 20)), "GuildBorder", {}).OwnMaterial();
            const Color primary = Named(color);
            material.SetColor("_ReplaceG", primary);
            material.SetColor("_ReplaceB", {primary.r * 0.4f, primary.g * 0.4f, primary.b * 0.4f, 1});
        }
    }

    void AddPoint(TestHex hex, const std::string& model, const Color& color, const std::string& marker) {
        m_points.push_back(hex);
        MeshRenderer& point = Add(model, Model(model), "Solid", hex.Place());
        point.OwnMaterial()->SetColor("_Color", color);
        point.Owner().SetParent(m_shown->points);
        const float size = model == "Mine" ? 34 : 52;
        Add("Marker", Resources::LoadMesh("Quad"), "Map/POIs_Mini/" + marker, hex.Place(), {size, 1, size})
            .Owner()
            .SetParent(m_shown->markers);
    }

    void AddPoints() {
        AddPoint(Own, "Castle", Named("own"), "POI_Base_Player");
        AddPoint(Rival, "Castle", Named("guild.0"), "POI_Base_Enemy");
        AddPoint({0, 8}, "Outpost", Named("neutral"), "POI_Outpost_Neutral");
        const char* const resources[] = {"t_rss_a", "t_rss_b", "t_rss_c", "t_rss_d"};
        while (m_points.size() < 60) {
            TestHex hex{Random::Below(50) - 25, Random::Below(70) - 35};
            if ((hex.x + hex.y) % 2) ++hex.y;
            const bool isNear = std::ranges::any_of(m_points, [&](TestHex other) { return other.DistanceTo(hex) < 2; });
            if (isNear) continue;
            const bool isOurs = hex.DistanceTo(Own) <= 4, isTheirs = hex.DistanceTo(Rival) <= 4;
            if (m_points.size() % 3 != 0)
                AddPoint(hex, "Mine", Named(resources[m_points.size() % 4]), "Mine_rss_a");
            else if (m_points.size() % 12 == 0)
                AddPoint(hex, "Outpost", Named("neutral"), "POI_Outpost_Neutral");
            else
                AddPoint(hex, "Castle",
                         Named(isOurs     ? "guild.1"
                               : isTheirs ? "guild.0"
                                          : "neutral"),
                         isOurs ? "POI_Base_Guild" : "POI_Base_Enemy");
        }
    }

    // One mesh for each 16 by 16 places, of the hexes where nothing stands.
    void AddGrid() {
        const auto outline = Model("HexOutline");
        const MeshData& one = outline->Data();
        for (int tileX = -Columns / 2; tileX < Columns / 2; tileX += 16)
            for (int tileY = -Rows / 2; tileY < Rows / 2; tileY += 16) {
                MeshData grid;
                for (int x = tileX; x < std::min(tileX + 16, Columns / 2); ++x)
                    for (int y = tileY + ((x + tileY) & 1); y < std::min(tileY + 16, Rows / 2); y += 2) {
                        const TestHex hex{x, y};
                        if (std::ranges::find(m_points, hex) != m_points.end()) continue;
                        const auto first = static_cast<std::int32_t>(grid.vertices.size());
                        for (const Vector3& vertex : one.vertices) grid.vertices.push_back(vertex + hex.Place());
                        grid.uvs.insert(grid.uvs.end(), one.uvs.begin(), one.uvs.end());
                        for (const std::int32_t vertex : one.triangles) grid.triangles.push_back(first + vertex);
                    }
                Add("Grid", std::make_shared<Mesh>("HexGrid", std::move(grid)), "HexGrid", {});
            }
    }

    void AddThing(const std::string& model, const Vector3& place, float scale) {
        const bool isCovered =
            std::ranges::any_of(m_points, [&](TestHex hex) { return (hex.Place() - place).Length() < 30; });
        if (isCovered) return;
        const float light = Random::Between(0.85f, 1.12f);
        Object* const thing = Object::Create(m_things.at(model), m_shown->woods);
        thing->SetLocalPosition(place);
        thing->SetLocalScale({scale, scale * Random::Between(0.85f, 1.2f), scale});
        thing->SetLocalRotation(Rotation::FromEuler({0, Random::Between(0, 360), 0}));
        thing->Find<MeshRenderer>()->SetTint({light, light, light * 0.96f, 1});
    }

    // With a model for each of three distances; seen from further than that, it is not there.
    std::shared_ptr<const Template> ThingOf(std::initializer_list<std::string> models) {
        std::string levels;
        for (const std::string& model : models) levels += (levels.empty() ? "\"Models/" : ", \"Models/") + model + '"';
        return m_screen.Read(R"({ "name": "Thing", "with": [{ "is": "MeshRenderer", "material": "Materials/Solid" },
            { "is": "LodGroup", "levels": [)" +
                             levels + "] }] }");
    }

    void AddWoods() {
        m_things = {{"Pine", ThingOf({"Pine", "PineFar", "PineFar"})},
                    {"Oak", ThingOf({"Oak", "OakFar", "OakFar"})},
                    {"Rock", ThingOf({"Rock", "Rock"})},
                    {"Mountain", ThingOf({"Mountain", "Mountain", "Mountain"})},
                    {"Pond", ThingOf({"Pond", "Pond", "Pond"})},
                    {"Field", ThingOf({"Field", "Field"})}};
        for (int wood = 0; wood < 110; ++wood) {
            const Vector3 center(Random::Between(-1500, 1500), 0, Random::Between(-1300, 1300));
            const float reach = Random::Between(20, 75);
            const std::string model = wood % 3 == 0 ? "Oak" : "Pine";
            for (int i = 0; i < static_cast<int>(reach * 0.9f); ++i) {
                const float away = reach * std::sqrt(Random::Between(0, 1)), turn = Random::Between(0, 6.28f);
                AddThing(model, center + Vector3(std::cos(turn), 0, std::sin(turn)) * away,
                         Random::Between(0.8f, 1.35f));
            }
        }
        for (int i = 0; i < 16; ++i)
            AddThing("Mountain", {Random::Between(-1500, 1500), 0, Random::Between(-1300, 1300)},
                     Random::Between(0.8f, 1.5f));
        for (int i = 0; i < 60; ++i)  // in hexes of their own
            AddThing(i % 3 ? "Field" : "Pond", TestHex{Random::Below(40) * 2 - 40, Random::Below(60) * 2 - 60}.Place(),
                     Random::Between(0.9f, 1.2f));
        for (int i = 0; i < 160; ++i)
            AddThing("Rock", {Random::Between(-1500, 1500), 0, Random::Between(-1300, 1300)},
                     Random::Between(0.6f, 1.6f));
    }

    void AddArmies() {
        const char* const colors[] = {"own", "enemy", "neutral", "mate"};
        for (int i = 0; i < 50; ++i) {
            const TestHex from = i == 0 ? Own : m_points[static_cast<std::size_t>(Random::Below(60))];
            const TestHex to = i == 0 ? TestHex{0, 8} : m_points[static_cast<std::size_t>(Random::Below(60))];
            if (from == to || (i > 0 && from.DistanceTo(to) > 8)) {
                --i;
                continue;
            }
            AddLine(from.Place(), to.Place(), Named(colors[i % 4]));
            Object* const army = Object::Create("Army");
            for (int figure = 0; figure < 7; ++figure)
                AddFigure(*army, figure == 0 ? "figure.hero" : "figure.soldier", 8);
            SpriteRenderer& icon = AddFigure(*army, "marker.army", 60);
            icon.SetTint(Named(colors[i % 4]));
            icon.Owner().Parent()->Child("Shadow")->SetActive(false);
            army->Add<TestArmy>()->Send(from.Place(), to.Place(), i == 0 ? 0.45f : Random::Between(0, 1));
        }
    }

    SpriteRenderer& AddFigure(Object& army, const std::string& sprite, float scale) {
        Object* const figure = m_screen.Create(R"({ "name": "Figure", "children": [
            { "name": "Shadow", "at": { "pos": [0.2, 0, -0.1], "scale": [1.5, 1, 1] },
              "with": [{ "is": "MeshRenderer", "mesh": "Quad", "material": "Materials/Shadow" }] },
            { "name": "Body", "with": [{ "is": "SpriteRenderer", "pivot": [0.5, 0.08], "sprite": ")" +
                                                   sprite + "\" }] }] }",
                                               &army);
        figure->SetLocalScale({scale, scale, scale});
        return *figure->FindBelow<SpriteRenderer>();
    }

    void AddLine(const Vector3& from, const Vector3& to, const Color& color) {
        const Vector3 way = from - to;
        MeshRenderer& line = Add("Line", Resources::LoadMesh("Quad"), "March", (from + to) / 2, {way.Length(), 1, 5});
        line.Owner().SetWorldRotation(Rotation::FromEuler({0, -ToDegrees(std::atan2(way.z, way.x)), 0}));
        line.OwnMaterial()->SetColor("_AttackColor", color);
        line.OwnMaterial()->SetFloat("_ScaleX", way.Length());
        line.OwnMaterial()->SetFloat("_ScaleZ", 5);
        Add("End", Resources::LoadMesh("Quad"), "Marker", to, {16, 1, 16})
            .OwnMaterial()
            ->SetColor("_AttackColor", color);
    }

    TestScreen& m_screen;
    TestMapSwitch* m_shown;
    std::map<std::string, std::shared_ptr<const Template>> m_things;
    std::vector<TestHex> m_points;
};

}  // namespace Korrin::Platform
