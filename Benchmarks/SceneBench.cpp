#include "Benchmarks/Bench.h"
#include "Platform/scene/TestStage.h"
#include "Platform/scene/canvas/Label.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Platform;

// A screen of 75 rows in five columns: 306 objects with 300 images and labels.
struct Screen {
    Screen() {
        stage.Write("Row", R"({ "name": "Row", "rect": { "size": [240, 40] },
            "with": [{ "is": "Image" }, { "is": "ListLayout", "direction": "Right" }],
            "children": [{ "name": "Icon", "rect": { "size": [32, 32] }, "with": [{ "is": "Image" }] },
                         { "name": "Name", "rect": {}, "with": [{ "is": "Label", "text": "Barracks" }] },
                         { "name": "Count", "rect": {}, "with": [{ "is": "Label" }] }] })");
        std::string columns;
        for (int column = 0; column < 5; ++column) {
            std::string rows;
            for (int row = 0; row < 15; ++row)
                rows += std::string(row ? "," : "") + R"({ "name": "Row)" + std::to_string(row) +
                        R"(", "from": "Row", "set": { "#Count.Label.text": "0" } })";
            columns += std::string(column ? "," : "") +
                       R"({ "name": "Column", "rect": { "size": [240, 700] }, "with": [{ "is": "ListLayout" }],
                            "children": [)" +
                       rows + "] }";
        }
        stage.Write("Screen",
                    R"({ "name": "Screen", "rect": { "anchors": [0, 0, 1, 1] }, "children": [)" + columns + "] }");
        shown = stage.Create("Screen", canvas);
        labels = shown->FindAllBelow<Label>();
    }
    // As a renderer would: every item, with its place.
    float Frame() {
        stage.Step();
        float sum = 0;
        for (const CanvasItem& item : canvas->Find<Canvas>()->Items()) sum += item.graphic->Owner().Position().x;
        return sum;
    }

    TestStage stage;
    Object* canvas = stage.CreateCanvas();
    Object* shown;
    std::vector<Label*> labels;
    int count = 0;
};

const Bench still("scene: frame, 300 widgets, unchanged", "",
                  [] { return Sides([screen = std::make_shared<Screen>()] { return screen->Frame(); }); });

const Bench counting("scene: frame, 300 widgets, all texts new", "", [] {
    return Sides([screen = std::make_shared<Screen>()] {
        ++screen->count;
        for (Label* label : screen->labels) label->SetText(std::to_string(screen->count));
        return screen->Frame();
    });
});

const Bench loading("scene: load a template of 300 objects", "", [] {
    return Sides([screen = std::make_shared<Screen>()] {
        Resources::SetFolder(screen->stage.folder.Path());  // forgets what was read
        return Resources::LoadTemplate("Screen") != nullptr;
    });
});

const Bench making("scene: make 300 objects of a template", "", [] {
    return Sides([screen = std::make_shared<Screen>()] {
        screen->stage.Create("Screen", screen->canvas)->Destroy();
        screen->stage.Step();
    });
});

}  // namespace
}  // namespace Korrin::Benchmarks
