// For TestMap and others: a screen full of what the game shows over its map.
#pragma once
#include <string>

#include "Base/Text.h"
#include "Platform/draw/TestScreen.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/canvas/Canvas.h"
#include "Platform/scene/canvas/Label.h"
#include "Platform/scene/canvas/UiRect.h"
#include "Platform/scene/world/Camera.h"

namespace Korrin::Platform {

// ---- pieces of templates; rectangles are [x, y, width, height] from the middle of the parent ----

inline std::string TestRect(const std::string& anchor, float x, float y, float width, float height) {
    const auto number = [](float value) { return NumberToText(value); };
    return "\"rect\": { \"anchors\": [" + anchor + ", " + anchor + "], \"pivot\": [" + anchor + "], \"pos\": [" +
           number(x) + ", " + number(y) + "], \"size\": [" + number(width) + ", " + number(height) + "] }";
}
inline std::string TestImage(const std::string& name, const std::string& rect, const std::string& sprite,
                             const std::string& color = "#FFFFFF", const std::string& children = "",
                             const std::string& more = "") {
    return "{ \"name\": \"" + name + "\", " + rect + ", \"with\": [{ \"is\": \"Image\", \"sprite\": \"" + sprite +
           "\", \"color\": \"" + color + "\"" + more + " }], \"children\": [" + children + "] }";
}
inline std::string TestLabel(const std::string& name, const std::string& rect, const std::string& text,
                             const std::string& size, const std::string& color = "text",
                             const std::string& alignment = "Left", const std::string& font = "Regular") {
    return "{ \"name\": \"" + name + "\", " + rect + ", \"with\": [{ \"is\": \"Label\", \"text\": \"" + text +
           "\", \"color\": \"" + color + "\", \"style\": { \"size\": \"" + size + "\", \"alignment\": \"" + alignment +
           "\", \"font\": \"" + font + "\", \"wraps\": true } }] }";
}

inline const std::string TestMiddle = "0.5, 0.5", TestLeft = "0, 0.5", TestRight = "1, 0.5", TestTop = "0.5, 1",
                         TestTopLeft = "0, 1", TestTopRight = "1, 1", TestBottom = "0.5, 0", TestBottomLeft = "0, 0";

// A canvas of 1920 by 1080 units on any screen.
inline Object* CreateTestCanvas(TestScreen& screen, const std::string& children, int layer = 0) {
    return screen.Create(R"({ "name": "Canvas", "with": [{ "is": "Canvas", "layer": )" + std::to_string(layer) +
                         R"( }, { "is": "CanvasScaler", "mode": "ScreenSize", "reference": [1920, 1080], "match": 1 }],
                         "children": [)" +
                         children + "] }");
}

inline std::string TestHud() {
    const auto resource = [](const std::string& icon, const std::string& color, const std::string& amount, float x) {
        return TestImage("Resource", TestRect(TestTopRight, x, -24, 190, 52), "pill", "sunken",
                         TestImage("Icon", TestRect(TestLeft, 12, 0, 32, 32), icon, color) + "," +
                             TestLabel("Amount", TestRect(TestRight, -20, 0, 130, 40), amount, "text.body", "text",
                                       "Right", "Medium"));
    };
    const auto row = [](const std::string& icon, const std::string& name, const std::string& value, float y) {
        return TestImage("Row", TestRect(TestTop, 0, y, 424, 64), "raised", "#FFFFFF",
                         TestImage("Icon", TestRect(TestLeft, 16, 0, 32, 32), icon, "text.soft") + "," +
                             TestLabel("Name", TestRect(TestLeft, 64, 0, 180, 40), name, "text.body", "text.soft") +
                             "," +
                             TestLabel("Value", TestRect(TestRight, -20, 0, 200, 40), value, "text.body", "text",
                                       "Right", "Medium"));
    };
    const auto round = [](const std::string& icon, float x) {
        return TestImage("Round", TestRect(TestBottomLeft, x, 24, 96, 96), "disc", "panel",
                         TestImage("Edge", TestRect(TestMiddle, 0, 0, 96, 96), "ring", "panel.line") + "," +
                             TestImage("Icon", TestRect(TestMiddle, 0, 0, 48, 48), icon, "text"));
    };
    const std::string player =
        TestImage("Player", TestRect(TestTopLeft, 24, -24, 392, 104), "panel", "#FFFFFF",
                  TestImage("Badge", TestRect(TestLeft, 16, 0, 72, 72), "disc", "own",
                            TestLabel("Level", TestRect(TestMiddle, 0, 0, 72, 72), "24", "text.title", "accent.text",
                                      "Center", "Bold")) +
                      "," +
                      TestLabel("Name", TestRect(TestLeft, 108, 16, 260, 40), "Marshal Ilva", "text.row", "text",
                                "Left", "Medium") +
                      "," + TestImage("Icon", TestRect(TestLeft, 106, -20, 26, 26), "icon.hero", "accent") + "," +
                      TestLabel("Power", TestRect(TestLeft, 138, -20, 230, 32), "1,284,300", "text.body", "text.soft"));
    const std::string panel = TestImage(
        "Panel", TestRect(TestRight, -32, -8, 472, 640), "panel", "#FFFFFF",
        TestImage("Sign", TestRect(TestTopLeft, 24, -24, 72, 72), "raised", "#FFFFFF",
                  TestImage("Icon", TestRect(TestMiddle, 0, 0, 44, 44), "icon.fort", "accent")) +
            "," +
            TestLabel("Title", TestRect(TestTopLeft, 112, -20, 340, 48), "Iron Watch", "text.title", "text", "Left",
                      "Bold") +
            "," +
            TestLabel("Kind", TestRect(TestTopLeft, 112, -66, 340, 32), "Outpost, level 4", "text.body", "text.soft") +
            "," + row("icon.shield", "Held by", "Northern Pact", -128) + "," +
            row("icon.army", "Garrison", "12,400", -200) + "," + row("icon.time", "Shield ends", "02:14:35", -272) +
            "," +
            TestLabel("Influence", TestRect(TestTopLeft, 28, -352, 260, 32), "Influence", "text.body", "text.soft") +
            "," +
            TestLabel("Part", TestRect(TestTopRight, -28, -352, 120, 32), "68 %", "text.body", "text", "Right",
                      "Medium") +
            "," +
            TestImage("Bar", TestRect(TestTop, 0, -392, 424, 16), "pill", "sunken",
                      TestImage("Fill", TestRect(TestLeft, 0, 0, 288, 16), "pill", "good")) +
            "," +
            TestImage("Main", TestRect(TestBottom, 0, 112, 424, 88), "button", "accent",
                      TestLabel("Text", TestRect(TestMiddle, 0, 0, 400, 60), "Reinforce", "text.row", "accent.text",
                                "Center", "Bold")) +
            "," +
            TestImage("Second", TestRect(TestBottom, 0, 24, 424, 72), "button", "quiet",
                      TestLabel("Text", TestRect(TestMiddle, 0, 0, 400, 60), "Send scouts", "text.body", "text",
                                "Center", "Medium")));
    return player + "," + resource("icon.food", "t_rss_b", "48,210", -24) + "," +
           resource("icon.ore", "t_rss_c", "17,905", -230) + "," +
           resource("icon.storage", "t_rss_a", "132,400", -436) + "," + resource("icon.star", "t_hc", "1,250", -642) +
           "," + panel + "," + round("icon.castle", 24) + "," + round("icon.army", 136) + "," +
           round("icon.chat", 248) + "," + round("icon.mail", 360);
}

// 75 rows of an icon, a name and a number: 300 widgets.
inline std::string TestRows() {
    constexpr int columns = 5, rows = 15;
    const char* const icons[] = {"icon.castle", "icon.shield", "icon.army", "icon.research", "icon.time"};
    std::string all;
    for (int column = 0; column < columns; ++column)
        for (int row = 0; row < rows; ++row) {
            const float x = 24 + 376 * static_cast<float>(column), y = -24 - 69 * static_cast<float>(row);
            all += (all.empty() ? "" : ",") +
                   TestImage(
                       "Row", TestRect(TestTopLeft, x, y, 364, 61), "raised", "#FFFFFF",
                       TestImage("Icon", TestRect(TestLeft, 14, 0, 36, 36), icons[(row + column) % 5], "text.soft") +
                           "," + TestLabel("Name", TestRect(TestLeft, 64, 0, 200, 40), "Barracks", "text.body") + "," +
                           TestLabel("Value", TestRect(TestRight, -16, 0, 120, 40),
                                     std::to_string(1000 * row + 37 * column), "text.body", "text", "Right", "Medium"));
        }
    return all;
}

// A name that stays below what stands at a place of the world.
class TestNameplate : public Component {
public:
    void OnLateFrame() override {
        const Vector3 screen = Camera::Main()->WorldToScreen(place + Vector3(0, 0, -28));
        Owner().SetActive(screen.z > 0);
        Owner().SetPosition({std::round(screen.x), std::round(screen.y) - 14, 0});
    }
    Vector3 place;
};

inline void AddTestNameplate(TestScreen& screen, Object& canvas, const Vector3& place, const std::string& level,
                             const std::string& name, const std::string& color) {
    Object* const plate = screen.Create(TestImage("Nameplate", TestRect(TestMiddle, 0, 0, 64, 34), "pill", "panel",
                                                  TestImage("Level", TestRect(TestLeft, -6, 0, 42, 42), "disc", color,
                                                            TestLabel("Text", TestRect(TestMiddle, 0, 0, 42, 42), level,
                                                                      "text.plate", "accent.text", "Center", "Bold")) +
                                                      "," +
                                                      TestLabel("Name", TestRect(TestLeft, 46, 0, 300, 30), name,
                                                                "text.plate", "text", "Left", "Medium")),
                                        &canvas);
    const Label& label = *plate->Child("Name")->Find<Label>();
    plate->Rect()->SetWidth(64 + screen.screen.MeasureText(name, label.Style(), 0).x);
    plate->Add<TestNameplate>()->place = place;
}

}  // namespace Korrin::Platform
