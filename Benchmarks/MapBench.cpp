#include <algorithm>
#include <chrono>
#include <cmath>
#include <numbers>

#include "Benchmarks/Bench.h"
#include "Client/map/TestMapView.h"
#include "LocalServer/GameLand.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Client;
using Rules::HexPos;

constexpr int Players = 1000, Armies = 50;

// 15,000 hexes with 3,000 points on them, and 200 territories.
Rules::Config LargeConfig() {
    Rules::Config config = LocalServer::GameConfig();
    Rules::ConfigMap map = *config.Maps.At(config.Consts.DefaultMap);
    map.Radius = 70;
    map.ReservedA = map.ReservedB;  // nothing
    map.Mines = "(m_rss_a.1=450,m_rss_b.1=450,m_rss_c.1=450,m_rss_d.1=450)";
    PutRecord(config.Maps, std::move(map));
    LocalServer::AddLand(config, 49);
    return config;
}

// The game's own view of it, with all labels, at 1280 x 720.
struct LargeMap {
    LargeMap() {
        for (int i = 0; i < Armies; ++i) {
            const auto from = Core::GameState().Players().At(i + 1).BaseHexPos(),
                       to = Core::GameState().Players().At(i + 100).BaseHexPos();
            const std::shared_ptr<Rules::ArmyBase> army[] = {TestState::March(i + 1, to, from, 4000)};
            StateUpdates::AddUpdatedArmies(army);
        }
        map.Open();
        Frame();
    }
    void Frame() {
        screen.Step();
        screen.screen.Finish();
    }
    void GoTo(float x, float zoom) { map.Camera().GoTo({x, 0, 0}, zoom); }

    Platform::TestScreen screen;
    TestMapView map{screen.stage, LargeConfig(), Players};
};

Sides Measure(float zoom, bool cameraMoves) {
    const auto large = std::make_shared<LargeMap>();
    large->GoTo(0, zoom);
    for (int i = 0; i < 3; ++i) large->Frame();
    return Sides([large, zoom, cameraMoves, count = 0]() mutable {
        if (cameraMoves) large->GoTo(static_cast<float>(++count % 100), zoom);
        large->Frame();
    });
}

// Reports the longest frame on the way across the map, with markers in between: what the player feels as a jerk.
Sides MeasureJourney() {
    return Sides([] {
        LargeMap large;
        large.GoTo(-2000, 600);
        large.Frame();
        std::chrono::duration<double> longest{};
        constexpr int frames = 80;
        for (int i = 0; i < frames; ++i) {
            const float way = static_cast<float>(i) / frames;
            const auto start = std::chrono::steady_clock::now();
            large.GoTo(-2000 + 4000 * way, 1000 - 400 * std::cos(way * 2 * std::numbers::pi_v<float>));
            large.Frame();
            longest = std::max<std::chrono::duration<double>>(longest, std::chrono::steady_clock::now() - start);
        }
        Report(longest);
    });
}

const Bench at300("the map: zoom 300", "", [] { return Measure(300, false); });
const Bench at600("the map: zoom 600", "", [] { return Measure(600, false); });
const Bench at1000("the map: zoom 1000", "", [] { return Measure(1000, false); });
const Bench at1500("the map: zoom 1500", "", [] { return Measure(1500, false); });
const Bench at2200("the map: zoom 2200", "", [] { return Measure(2200, false); });
const Bench moved300("the map: zoom 300, camera moves", "", [] { return Measure(300, true); });
const Bench moved600("the map: zoom 600, camera moves", "", [] { return Measure(600, true); });
const Bench moved1000("the map: zoom 1000, camera moves", "", [] { return Measure(1000, true); });
const Bench moved1500("the map: zoom 1500, camera moves", "", [] { return Measure(1500, true); });
const Bench moved2200("the map: zoom 2200, camera moves", "", [] { return Measure(2200, true); });
const Bench journey("the map: longest frame of a journey", "", MeasureJourney);

}  // namespace
}  // namespace Korrin::Benchmarks
