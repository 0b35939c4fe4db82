// For tests and benchmarks: the game's own map with its outposts and mines, the own guild and some others with their
// bases and their land, and the view of it all. The own player has the id TestState::Self.
//
//     TestScreen screen;
//     TestMapView map(screen.stage);
//     map.Camera().GoTo({0, 0, 0}, 1100);
#pragma once
#include <algorithm>
#include <memory>
#include <span>
#include <vector>

#include "Base/Errors.h"
#include "Client/core/LS.h"
#include "Client/core/TestPicture.h"
#include "Client/core/TestState.h"
#include "Client/core/state/StateUpdates.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Components.h"
#include "Client/map/Map3D.h"
#include "Client/screens/HUD.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/MapOps.h"
#include "LocalServer/GameConfig.h"
#include "Platform/draw/TestScreen.h"
#include "Platform/scene/SceneList.h"
#include "Platform/scene/Stage.h"
#include "Utils/Upward.h"

namespace Korrin::Client {

class TestMapView {
public:
    explicit TestMapView(Platform::Stage& stage, Rules::Config config = LocalServer::GameConfig(), int players = 40,
                         int guilds = 7)
        : m_stage(stage) {
        AddMapComponents();
        Brellow::Utils::Upward::Current() = {.text = LS::Get, .formattedText = LS::FormatWith, .isReady = Core::Ready};
        ShowSprites();
        Object::Create(Platform::TestScreen::Read(R"({ "name": "Pools", "with": [{ "is": "BLWPoolManager" }],
            "children": [{ "name": "Reserve", "active": false, "with": [{ "is": "PoolReserve" }] }] })"));
        Object* const canvas = Object::Create(Platform::TestScreen::Read(
            R"({ "name": "Screens", "with": [{ "is": "Canvas" }, { "is": "CanvasScaler" }] })"));
        BLWScreenManager::Init(*canvas->Rect(), "Screens");

        const auto self = std::make_shared<Rules::Player>(TestState::Self);
        self->Armies().Add(Rules::PlayerArmy::NewBase(TestState::Self));
        Core::SetPlayer(self);
        config.Language = config.LangEnglish;
        Core::BeginGame(std::move(config));
        Core::Writable::GameState().SetMap(std::make_shared<Rules::Map>(1));
        Rules::MapOps::Initialize(Map(), Core::Config(), Core::Config().Consts.DefaultMap, Rules::TimePoint(1));
        for (int guild = 1; guild <= guilds; ++guild)
            Core::Writable::GameState().Guilds().Add(
                guild,
                std::make_shared<Rules::Guild>(guild, Rules::Guild::Values{.GuildShortName = "G" + NumberToText(guild),
                                                                           .Color = static_cast<std::int16_t>(guild)}));
        for (std::int64_t id = 1; id <= players; ++id) {
            if (id > 1) TestState::AddPlayer(id, 1 + id % guilds);
            Rules::Player& player = Core::Writable::GameState().Players().At(id);
            player.SetGuildId(1 + (id - 1) % guilds);
            player.SetPlayerName({.Name = "Player " + NumberToText(id)});
            player.SetBaseHexPos(Rules::MapOps::PutPlayerOnMap(Map(), player, Rules::TimePoint(1)));
        }
        HoldLand();
        std::vector<std::shared_ptr<Rules::POI>> pois;
        for (auto [position, poi] : Map().POIs()) pois.push_back(ObjectModel::Share(poi));
        StateUpdates::AddUpdatedPOIs(pois);
        Core::ReloadComplete();
        if (!HUD::Created()) Object::Create(Platform::Resources::LoadTemplate("Main/HUD"));
    }
    ~TestMapView() {
        Core::StartReload();
        Core::BeginGame({});
        StateUpdates::ClearUpdatedPOIs();
        Brellow::Utils::Upward::Current() = {};
    }

    // As the player opens it: the screen first, then the scene.
    Map3D& Open() {
        HUD::Instance()->MapClicked();
        m_stage.Scenes().Load("Map", Platform::LoadMode::Add);
        return View();
    }
    static Map3D& View() { return *Map3D::Instance(); }
    static CameraManager& Camera() { return View().CameraManager(); }
    static Rules::Map& Map() { return *Core::Writable::GameState().Map(); }

    // As the server would tell it.
    static void Changed(Rules::HexPos position) {
        const std::shared_ptr<Rules::POI> one[] = {ObjectModel::Share(*Map().TryGetPOI(position))};
        StateUpdates::AddUpdatedPOIs(one);
    }

private:
    // Outposts belong to the guild of the nearest base, if there is one near.
    static void HoldLand() {
        for (auto [position, outpost] : Map().POIs()) {
            if (outpost.Type() != Rules::POI::POIType::Outpost) continue;
            const Rules::POI* nearest = nullptr;
            for (const auto& [place, poi] : Map().POIs())
                if (poi.Type() == Rules::POI::POIType::PlayerBase &&
                    (!nearest ||
                     Rules::MapOps::Distance(place, position) < Rules::MapOps::Distance(nearest->HexPos(), position)))
                    nearest = &poi;
            if (nearest && Rules::MapOps::Distance(nearest->HexPos(), position) < 5)
                outpost.SetGuildId(nearest->GuildId());
        }
    }

    Platform::Stage& m_stage;
};

}  // namespace Korrin::Client
