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
        PrintLayers();
    }
    void Frame() {
        screen.Step();
        screen.screen.Finish();
    }

    // The share of each layer. Their sum is more than a frame takes, for here each waits for the one before.
    void PrintLayers() {
        constexpr int frames = 20;
        std::vector<std::pair<std::string, double>> layers;
        double sum = 0;
        screen.Step();
        screen.screen.Layers().SetOn(true);
        for (int i = 0; i < frames; ++i) {
            screen.Step();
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
};

Sides MeasureMap(float zoom) {
    return Sides([picture = std::make_shared<MapPicture>(zoom)] { picture->Frame(); });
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

}  // namespace
}  // namespace Korrin::Benchmarks
