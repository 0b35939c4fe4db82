#include <cstdio>

#include "Benchmarks/Bench.h"
#include "Platform/draw/TestHud.h"
#include "Platform/draw/TestMap.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Platform;

// 15,000 hexes, 60 points, two territories, 50 armies on the march: each frame moves, so all of it is drawn.
struct MapPicture {
    explicit MapPicture(float zoom) {
        map.control->LookAt({0, 0, 0}, zoom);
        screen.screen.Layers().SetOn(true);  // it waits until the picture is done
        PrintLayers();
    }
    ~MapPicture() { screen.screen.Layers().SetOn(false); }

    void PrintLayers() {
        constexpr int frames = 20;
        std::vector<std::pair<std::string, double>> layers;
        double sum = 0;
        for (int i = 0; i < frames; ++i) {
            screen.Step();
            for (const auto& [name, time] : screen.screen.Layers().Layers()) {
                auto known = std::ranges::find(layers, name, &std::pair<std::string, double>::first);
                if (known == layers.end()) known = layers.insert(layers.end(), {name, 0});
                known->second += time.count() / frames;
                sum += time.count() / frames;
            }
        }
        for (const auto& [name, time] : layers)
            std::printf("  %-38s %7.2f ms %4.0f %%\n", name.c_str(), time, 100 * time / sum);
    }

    TestScreen screen;
    TestMap map{screen};
};

Sides MeasureMap(float zoom) {
    return Sides([picture = std::make_shared<MapPicture>(zoom)] { picture->screen.Step(); });
}

struct WidgetPicture {
    WidgetPicture() { screen.screen.Layers().SetOn(true); }
    ~WidgetPicture() { screen.screen.Layers().SetOn(false); }

    TestScreen screen;
    std::vector<Label*> labels = CreateTestCanvas(screen, TestRows())->FindAllBelow<Label>();
    int count = 0;
};

const Bench still("picture: 300 widgets, unchanged", "",
                  [] { return Sides([picture = std::make_shared<WidgetPicture>()] { picture->screen.Step(); }); });
const Bench one("picture: 300 widgets, one text new", "", [] {
    return Sides([picture = std::make_shared<WidgetPicture>()] {
        picture->labels.front()->SetText(std::to_string(++picture->count));
        picture->screen.Step();
    });
});
const Bench all("picture: 300 widgets, all texts new", "", [] {
    return Sides([picture = std::make_shared<WidgetPicture>()] {
        ++picture->count;
        for (Label* label : picture->labels) label->SetText(std::to_string(picture->count));
        picture->screen.Step();
    });
});

const Bench near("picture: map, zoom 300", "", [] { return MeasureMap(300); });
const Bench usual("picture: map, zoom 600", "", [] { return MeasureMap(600); });
const Bench far("picture: map, zoom 1500", "", [] { return MeasureMap(1500); });

}  // namespace
}  // namespace Korrin::Benchmarks
