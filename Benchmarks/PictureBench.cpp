#include <cstdio>

#include "Benchmarks/Bench.h"
#include "Platform/draw/TestHud.h"
#include "Platform/draw/TestMap.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Platform;

// 15,000 hexes, 60 points, two territories, 50 armies on the march. While the camera moves, all of it is drawn anew.
struct MapPicture {
    MapPicture(float zoom, bool cameraMoves) : m_zoom(zoom), m_cameraMoves(cameraMoves) {
        map.control->LookAt({0, 0, 0}, zoom);
        PrintLayers();
    }
    void Frame() {
        Step();
        screen.screen.Finish();
    }
    void Step() {
        if (m_cameraMoves) map.control->LookAt({static_cast<float>(++m_count % 100), 0, 0}, m_zoom);
        screen.Step();
    }

    // The share of each layer. Their sum is more than a frame takes, for here each waits for the one before.
    void PrintLayers() {
        constexpr int frames = 20;
        std::vector<std::pair<std::string, double>> layers;
        double sum = 0;
        screen.Step(3);
        screen.screen.Layers().SetOn(true);
        for (int i = 0; i < frames; ++i) {
            Step();
            for (const auto& [name, time] : screen.screen.Layers().Layers()) {
                auto known = std::ranges::find(layers, name, &std::pair<std::string, double>::first);
                if (known == layers.end()) known = layers.insert(layers.end(), {name, 0});
                known->second += time.count();
                sum += time.count();
            }
        }
        screen.screen.Layers().SetOn(false);
        for (const auto& [name, time] : layers)
            std::printf("  %-38s %7.2f ms %4.0f %%\n", name.c_str(), time / frames, 100 * time / sum);
    }

    TestScreen screen;
    TestMap map{screen};

private:
    float m_zoom;
    bool m_cameraMoves;
    int m_count = 0;
};

Sides MeasureMap(float zoom, bool cameraMoves = false) {
    return Sides([picture = std::make_shared<MapPicture>(zoom, cameraMoves)] { picture->Frame(); });
}

struct WidgetPicture {
    void Frame() {
        screen.Step();
        screen.screen.Finish();
    }

    TestScreen screen;
    std::vector<Label*> labels = CreateTestCanvas(screen, TestRows())->FindAllBelow<Label>();
    int count = 0;
};

const Bench still("picture: 300 widgets, unchanged", "",
                  [] { return Sides([picture = std::make_shared<WidgetPicture>()] { picture->Frame(); }); });
const Bench one("picture: 300 widgets, one text new", "", [] {
    return Sides([picture = std::make_shared<WidgetPicture>()] {
        picture->labels.front()->SetText(std::to_string(++picture->count));
        picture->Frame();
    });
});
const Bench all("picture: 300 widgets, all texts new", "", [] {
    return Sides([picture = std::make_shared<WidgetPicture>()] {
        ++picture->count;
        for (Label* label : picture->labels) label->SetText(std::to_string(picture->count));
        picture->Frame();
    });
});

const Bench near("picture: map, zoom 300", "", [] { return MeasureMap(300); });
const Bench usual("picture: map, zoom 600", "", [] { return MeasureMap(600); });
const Bench far("picture: map, zoom 1500", "", [] { return MeasureMap(1500); });
const Bench nearMoved("picture: map, zoom 300, camera moves", "", [] { return MeasureMap(300, true); });
const Bench usualMoved("picture: map, zoom 600, camera moves", "", [] { return MeasureMap(600, true); });
const Bench farMoved("picture: map, zoom 1500, camera moves", "", [] { return MeasureMap(1500, true); });

}  // namespace
}  // namespace Korrin::Benchmarks
