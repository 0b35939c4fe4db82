#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Base/TestClock.h"
#include "Client/core/TestState.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Components.h"
#include "Client/map/Map3D.h"
#include "Client/map/POI3D.h"
#include "Client/map/armies/Army3D.h"
#include "Client/map/screens/MapScreen.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/world/Guild.h"
#include "Platform/draw/TestScreen.h"
#include "Platform/scene/SceneList.h"
#include "Platform/scene/world/MeshRenderer.h"
#include "Utils/scenes/BLWPoolManager.h"

namespace Korrin::Client {
namespace {

using Platform::Resources::LoadMaterial;
using Platform::Resources::LoadMesh;
using Rules::HexPos;
using Rules::Player;
using POIType = Rules::POI::POIType;

TEST(MapLabelsPictureTest, TellsWhoseIsWhat) {
    TestClock clock;
    const ClockReplacement replaced(clock);
    Platform::TestScreen screen;
    AddMapComponents();
    TestState state;
    Core::GameState().Map()->SetConfig(Core::Config().GetMap("map_0"));
    state.AddPlayer(TestState::Mate, 1);
    state.AddPlayer(TestState::Enemy, 2);
    for (const std::int64_t guild : {1, 2})
        Core::GameState().Guilds().Add(
            guild,
            std::make_shared<Rules::Guild>(guild, Rules::Guild::Values{.GuildShortName = guild == 1 ? "USM" : "RED",
                                                                       .Color = static_cast<std::int16_t>(2 - guild)}));
    const auto name = [](std::int64_t id, const char* text) {
        Core::GameState().Players().At(id).SetPlayerName({.Name = text});
    };
    name(1, "Ilva");
    name(2, "Marshal Oskar");
    name(3, "Bo");
    Object::Create("Pools")->Add<Brellow::Utils::BLWPoolManager>();
    screen.Create(
        R"({ "name": "Sprites", "with": [{ "is": "SpriteManager", "m_tight": "tight", "m_loose": "loose" }] })");
    Object* canvas = screen.Create(R"({ "name": "Screens", "with": [{ "is": "Canvas" }, { "is": "CanvasScaler" }] })");
    BLWScreenManager::Init(*canvas->Rect(), "Screens");
    ASSERT_TRUE(screen.stage.Scenes().Load("Map", Platform::LoadMode::Add));
    auto* const map = BLWScreenManager::Show<MapScreen>(ScreenID::MapScreen);
    ASSERT_TRUE(map);
    Object& world = Map3D::Instance()->Owner();
    const auto put = [&](const char* model, const char* material, HexPos at, float size, Color color = {}) {
        Object* const object = Object::Create("Thing", &world);
        object->SetPosition(Map3D::HexPosToWorldPos(at));
        object->SetLocalScale({size, size == 1 ? 1 : 1, size});
        object->Add<Platform::MeshRenderer>()->SetMesh(LoadMesh(model));
        object->Find<Platform::MeshRenderer>()->SetMaterial(LoadMaterial(material));
        object->Find<Platform::MeshRenderer>()->OwnMaterial()->SetColor("_Color", color);
        return object;
    };
    put("Quad", "Materials/Terrain", {0, 0}, 4000);
    const auto add = [&](const char* model, POIUI::POIUI_Type type, Rules::POI::Values values) {
        values.CreationTime = Rules::TimePoint(1);
        auto& poi =
            values.Type == POIType::Invalid ? *Core::GameState().Map()->TryGetPOI(values.HexPos) : state.AddPOI(values);
        auto* const point = put(model, "Materials/Solid", poi.HexPos(), 1, {0.8f, 0.5f, 0.3f, 1})->Add<POI3D>();
        point->UpdatePOI(Share(poi));
        if (auto* label = map->CreatePOIUI(*point, type)) label->Fill();
        return point;
    };
    using enum POIUI::POIUI_Type;
    add("Models/Castle", Base, {.HexPos = TestState::Home});
    add("Models/Castle", Base,
        {.Type = POIType::PlayerBase, .HexPos = {4, 2}, .PlayerId = TestState::Mate, .GuildId = 1});
    add("Models/Castle", Base,
        {.Type = POIType::PlayerBase, .HexPos = {-5, 3}, .PlayerId = TestState::Enemy, .GuildId = 2});
    add("Models/Mine", MininingSpot, {.Type = POIType::MiningSpot, .ConfigID = "m_rss_a.2", .HexPos = {2, -4}});
    add("Models/Mine", MininingSpot,
        {.Type = POIType::MiningSpot,
         .ConfigID = "m_rss_a.4",
         .HexPos = {-3, -5},
         .PlayerId = TestState::Enemy,
         .GuildId = 2});
    add("Models/Mine", MininingSpot,
        {.Type = POIType::MiningSpot,
         .ConfigID = "m_rss_a.4",
         .HexPos = {6, -4},
         .PlayerId = TestState::Mate,
         .GuildId = 1});
    const auto digger = state.March(TestState::Self, {0, -8}, {0, 0});
    digger->SetHasArrivedAtPoi(true);
    digger->SetArrived(Rules::TimePoint(1));
    digger->Heroes().Emplace(Core::Config().GetHero("u_marshal.1"));
    add("Models/Mine", MininingSpot,
        {.Type = POIType::MiningSpot,
         .ConfigID = "m_rss_a.4",
         .HexPos = {0, -8},
         .PlayerId = TestState::Self,
         .GuildId = 1});
    add("Models/Outpost", Outpost, {.Type = POIType::Outpost, .ConfigID = "outpost_a", .HexPos = {0, 8}, .GuildId = 1});
    state.AddPOI({.Type = POIType::Outpost, .ConfigID = "outpost_a", .HexPos = {8, 2}, .GuildId = 1})
        .UpdateContestProgress(2, Rules::TimePoint(static_cast<std::uint64_t>(Core::Now())), Rules::Duration(25));
    add("Models/Outpost", Outpost, {.HexPos = {8, 2}});
    add("Models/Castle", Combat, {.HexPos = {-5, 3}});

    CameraManager& camera = Map3D::Instance()->CameraManager();
    camera.SetBounds({-1000, -1000}, {1000, 1000}, 2500);
    for (const float zoom : {300.0f, 600.0f, 900.0f}) {
        camera.GoTo({0, 0, 0}, zoom);
        screen.Step(2);
        screen.Show("MapLabelsAt" + std::to_string(static_cast<int>(zoom)));
    }
}

}  // namespace
}  // namespace Korrin::Client
