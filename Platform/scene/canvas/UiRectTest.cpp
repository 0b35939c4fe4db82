/*
 * Checks rectangles and the layouts built on them against places worked out by hand, on a screen
 * of 1000 by 500. Objects come from small templates written into the stage's folder or are put
 * together in code. After a change the tests either step the stage, so that layouts run in a
 * frame, or call the layout directly. Most results are compared as screen bounds, whose origin is
 * the lower left corner.
 */
#include "Platform/scene/canvas/UiRect.h"

#include "Platform/scene/TestStage.h"
#include "Platform/scene/canvas/CanvasScaler.h"
#include "Platform/scene/canvas/Label.h"
#include "Platform/scene/canvas/LayoutGroup.h"

namespace Korrin::Platform {

// GoogleTest finds this by the namespace of its argument, so it has to stand beside Rect and
// outside the unnamed namespace below.
void PrintTo(const Rect& r, std::ostream* out) { *out << r.x << "," << r.y << " " << r.width << "x" << r.height; }

namespace {

using testing::IsEmpty;

class UiRectTest : public testing::Test {
protected:
    // Its place on the screen when it lies directly on the canvas.
    Rect Place(const std::string& rect) {
        m_stage.Write("R", R"({ "name": "R", "rect": )" + rect + "}");
        Resources::SetFolder(m_stage.folder.Path());
        return m_stage.Create("R", m_canvas)->Rect()->ScreenBounds();
    }
    TestStage m_stage{{1000, 500}};
    // Declared after m_stage, because members are initialised in the order of their declaration
    // and this one needs the stage.
    Object* m_canvas = m_stage.CreateCanvas();
};

TEST_F(UiRectTest, AnchorsPivotAndOffsetsDecideThePlace) {
    // The default anchors and pivot are centred: 500 - 50 and 250 - 25.
    EXPECT_EQ(Place(R"({ "size": [100, 50] })"), (Rect{450, 225, 100, 50}));
    EXPECT_EQ(Place(R"({ "anchors": [0, 0, 1, 1] })"), (Rect{0, 0, 1000, 500}));
    // Anchored along the whole upper edge: 1000 - 20 is 980 wide, which leaves 10 on each side,
    // and the top at 500 less 60 gives 440.
    EXPECT_EQ(Place(R"({ "anchors": [0, 1, 1, 1], "pivot": [0.5, 1], "size": [-20, 60] })"), (Rect{10, 440, 980, 60}));
    // The pivot is the lower right corner, 8 away from the screen's: 1000 - 8 - 88 = 904.
    EXPECT_EQ(Place(R"({ "anchors": [1, 0, 1, 0], "pivot": [1, 0], "pos": [-8, 8], "size": [88, 88] })"),
              (Rect{904, 8, 88, 88}));
}

TEST_F(UiRectTest, EachPropertyLeavesTheOthersAlone) {
    Object& parent = *Object::Create("P", m_canvas);
    UiRect& outer = *parent.Add<UiRect>();
    outer.SetSizeDelta({400, 200});
    UiRect& rect = *Object::Create("R", &parent)->Add<UiRect>();
    rect.Stretch();
    rect.SetOffsetMin({10, 20});
    rect.SetOffsetMax({-30, -40});
    // 400 - 10 - 30 and 200 - 20 - 40. The offsets checked next show that setting one corner left
    // the other in place.
    EXPECT_EQ(rect.Own().Size(), (Vector2{360, 140}));
    EXPECT_EQ(rect.OffsetMin(), (Vector2{10, 20}));
    EXPECT_EQ(rect.OffsetMax(), (Vector2{-30, -40}));
    rect.SetWidth(100);
    EXPECT_EQ(rect.Own().Size(), (Vector2{100, 140}));
    outer.SetWidth(500);  // what is anchored at both sides grows with its parent
    // A width of 100 in a parent of 400 was stored as a delta of -300, so a parent of 500 gives
    // 200.
    EXPECT_EQ(rect.Width(), 200);

    rect.Owner().SetPosition({123, 45, 6});
    EXPECT_EQ(rect.Owner().Position(), Vector3(123, 45, 6));
    // By default a change of parent keeps the world position; Keep::Local further down keeps the
    // anchored position instead.
    rect.Owner().SetParent(m_canvas);
    EXPECT_EQ(rect.Owner().Position(), Vector3(123, 45, 6));
    const Vector2 anchored = rect.AnchoredPosition();
    rect.Owner().SetParent(&parent, Keep::Local);
    EXPECT_EQ(rect.AnchoredPosition(), anchored);
}

TEST_F(UiRectTest, ScreenPointsReachTurnedAndScaledRectangles) {
    UiRect& rect = *Object::Create("R", m_canvas)->Add<UiRect>();
    rect.SetSizeDelta({100, 20});
    // A depth scale of zero must not matter, since only the plane part of the matrix is inverted.
    rect.Owner().SetLocalScale({2, 2, 0});  // flat ones too
    rect.Owner().SetLocalRotation(Rotation::About({0, 0, 1}, 90));
    // Scaled and turned, the rectangle spans 480 to 520 across and 150 to 350 upwards. The second
    // point would lie inside if the turn were ignored.
    EXPECT_TRUE(rect.ContainsScreenPoint({500, 340}));
    EXPECT_FALSE(rect.ContainsScreenPoint({560, 250}));
    // 40 pixels above the centre, at a scale of 2, are 20 units along the turned x axis.
    const Vector2 local = rect.ScreenToLocal({500, 290});
    EXPECT_NEAR(local.x, 20, 1e-4);
    EXPECT_NEAR(local.y, 0, 1e-4);
    rect.Owner().SetLocalScale({0, 0, 0});
    // Even the point exactly at the pivot is refused once the rectangle has no area.
    EXPECT_FALSE(rect.ContainsScreenPoint({500, 250}));
}

TEST_F(UiRectTest, ScalersFitTheCanvasToTheScreen) {
    Object& object = *m_canvas;
    CanvasScaler& scaler = *object.Add<CanvasScaler>();
    const auto size = [&] { return object.Rect()->Own().Size(); };
    // A match of 1 goes by the height: 500 / 2000 is a scale of 0.25, so the width becomes 1000 /
    // 0.25 = 4000. A match of 0 goes by the width, with a scale of 0.5.
    scaler.UseScreenSize({2000, 2000}, 1);
    EXPECT_EQ(size(), (Vector2{4000, 2000}));
    scaler.SetMatch(0);
    EXPECT_EQ(size(), (Vector2{2000, 1000}));
    scaler.UseConstantPixelSize(0.5f);
    EXPECT_EQ(object.Find<Canvas>()->ScaleFactor(), 0.5f);
    m_stage.renderer.SetScreenSize({600, 300});
    m_stage.Step();
    // The canvas has more units than the screen has pixels, 600 / 0.5 = 1200, while its bounds in
    // pixels equal the screen.
    EXPECT_EQ(size(), (Vector2{1200, 600}));
    EXPECT_EQ(object.Rect()->ScreenBounds(), (Rect{0, 0, 600, 300}));
}

TEST_F(UiRectTest, ListsArrangeTheirChildren) {
    m_stage.Write("sprites", R"({ "icon": { "size": [10, 10] } })");
    m_stage.Write("List", R"({ "name": "List", "rect": { "anchors": [0, 1, 0, 1], "pivot": [0, 1], "size": [300, 10] },
        "with": [{ "is": "ListLayout", "padding": [10, 20, 5, 5], "spacing": 4, "fits": true }],
        "children": [
            { "name": "A", "rect": { "size": [50, 40] }, "with": [{ "is": "Image", "sprite": "icon" }] },
            { "name": "Hidden", "rect": { "size": [50, 40] }, "active": false },
            { "name": "Text", "rect": {}, "with": [{ "is": "Label", "text": "one two", "style": { "size": 20, "wraps": true } }] },
            { "name": "Free", "rect": { "pos": [3, 3] }, "with": [{ "is": "LayoutItem", "ignored": true }] } ] })");
    Object& list = *m_stage.Create("List", m_canvas);
    m_stage.Step();
    const auto place = [&](const char* name) { return list.Child(name)->Rect()->ScreenBounds(); };
    // The list's top is at 500: less 5 of padding and 40 of height gives 455. The width is 300
    // less the paddings of 10 and 20.
    EXPECT_EQ(place("A"), (Rect{10, 455, 270, 40}));
    EXPECT_EQ(place("Text"), (Rect{10, 426, 270, 25}));
    // 5 + 40 + 4 + 25 + 5 = 79. Neither the inactive child nor the ignored one adds a height or a
    // gap.
    EXPECT_EQ(list.Rect()->ScreenBounds(), (Rect{0, 421, 300, 79}));

    list.Child("Text")->Find<Label>()->SetText("a text that is longer than its line");
    m_stage.Step();
    // The text now takes a second line of 25, and 79 + 25 = 104.
    EXPECT_EQ(list.Rect()->Height(), 104);
    list.Child("Hidden")->SetActive(true);
    list.Find<LayoutGroup>()->ArrangeVertically();  // at once, without a frame
    // The child that is shown again adds its 40 and one more gap of 4.
    EXPECT_EQ(list.Rect()->Height(), 148);
}

TEST_F(UiRectTest, AScrollAreaInAListIsAsHighAsItsContentWithinLimits) {
    m_stage.Write(
        "List",
        R"({ "name": "List", "rect": { "size": [100, 10] }, "with": [{ "is": "ListLayout", "fits": true }], "children": [
        { "name": "Window", "rect": { "size": [100, 70] },
          "with": [{ "is": "ScrollArea", "content": "#Window/Rows", "leastHeight": 20, "mostHeight": 50 }], "children": [
            { "name": "Rows", "rect": {}, "with": [{ "is": "ListLayout", "fits": true }], "children": [
                { "name": "Row", "rect": { "size": [100, 10] } } ] } ] } ] })");
    const Object& list = *m_stage.Create("List", m_canvas);
    const Object& row = *list.Child("Window")->Child("Rows")->Child("Row");
    // Pairs of the content's height and the expected height of the window: raised to the least,
    // left as it is, and cut to the most. The window's own 70 plays no part.
    for (const auto& [rows, window] : {std::pair{10.0f, 20.0f}, {30, 30}, {90, 50}}) {
        row.Rect()->SetHeight(rows);
        // One call on the outer list has to measure the list inside the window as well, for no
        // frame follows.
        list.Find<LayoutGroup>()->ArrangeVertically();
        EXPECT_EQ(list.Rect()->Height(), window);
    }
}

TEST_F(UiRectTest, RowsShareTheirFreeRoom) {
    m_stage.Write("Row", R"({ "name": "Row", "rect": { "anchors": [0, 0, 0, 0], "pivot": [0, 0], "size": [300, 50] },
        "with": [{ "is": "ListLayout", "direction": "Right", "across": "Center" }],
        "children": [
            { "name": "A", "rect": { "size": [60, 20] } },
            { "name": "B", "rect": {}, "with": [{ "is": "LayoutItem", "size": [-1, 10], "share": 1 }] },
            { "name": "C", "rect": {}, "with": [{ "is": "LayoutItem", "size": [40, 10], "share": 2 }] } ] })");
    Object& row = *m_stage.Create("Row", m_canvas);
    // Going back to 300 shows that widths handed out in an earlier pass are not taken for the
    // children's own.
    for (const float width : {300, 160, 300}) {
        row.Rect()->SetWidth(width);
        m_stage.Step(2);
        // A takes 60, C begins with 40 and B with nothing, so 100 are gone before three shares
        // divide the rest: 66.7 each at 300, and 20 each at 160.
        const float share = (width - 100) / 3;
        // Centred across the row: (50 - 20) / 2 = 15.
        EXPECT_EQ(row.Child("A")->Rect()->ScreenBounds(), (Rect{0, 15, 60, 20}));
        EXPECT_NEAR(row.Child("B")->Rect()->Width(), share, 1e-3);
        EXPECT_NEAR(row.Child("C")->Rect()->Width(), 40 + 2 * share, 1e-3);
    }
}

TEST_F(UiRectTest, GridsFillRowsFromTheUpperLeft) {
    m_stage.Write("Grid", R"({ "name": "Grid", "rect": { "anchors": [0, 0, 0, 0], "pivot": [0, 0], "size": [110, 100] },
        "with": [{ "is": "GridLayout", "cell": [50, 20], "spacing": [5, 5], "fits": true }],
        "children": [{ "name": "A", "rect": {} }, { "name": "B", "rect": {} }, { "name": "C", "rect": {} }] })");
    Object& grid = *m_stage.Create("Grid", m_canvas);
    m_stage.Step();
    // Two cells and a gap need 105 of the 110, a third would need 160. So there are two rows: 20 +
    // 5 + 20 = 45.
    EXPECT_EQ(grid.Rect()->Height(), 45);
    // The grid's pivot is at its lower left, so the first row is the upper one and starts at 20 +
    // 5.
    EXPECT_EQ(grid.Child("B")->Rect()->ScreenBounds(), (Rect{55, 25, 50, 20}));
    EXPECT_EQ(grid.Child("C")->Rect()->ScreenBounds(), (Rect{0, 0, 50, 20}));
    EXPECT_THAT(m_stage.TakeErrors(), IsEmpty());
}

TEST_F(UiRectTest, WhatIsLeftForTheLastRowOfAGridMayFillIt) {
    m_stage.Write("Grid", R"({ "name": "Grid", "rect": { "anchors": [0, 0, 0, 0], "pivot": [0, 0], "size": [160, 45] },
        "with": [{ "is": "GridLayout", "cell": [50, 20], "spacing": [5, 5], "fillsLastRow": true }], "children": [
            { "name": "A", "rect": {} }, { "name": "B", "rect": {} }, { "name": "C", "rect": {} },
            { "name": "D", "rect": {} }, { "name": "E", "rect": {} } ] })");
    Object& grid = *m_stage.Create("Grid", m_canvas);
    m_stage.Step();
    // Three cells and two gaps fill the 160 exactly, so a full row keeps its cell width of 50.
    EXPECT_EQ(grid.Child("C")->Rect()->ScreenBounds(), (Rect{110, 25, 50, 20}));
    // Two cells remain for the last row: (160 - 5) / 2 = 77.5 each, and the second starts at 77.5
    // + 5 = 82.5.
    EXPECT_EQ(grid.Child("D")->Rect()->ScreenBounds(), (Rect{0, 0, 77.5f, 20}));
    EXPECT_EQ(grid.Child("E")->Rect()->ScreenBounds(), (Rect{82.5f, 0, 77.5f, 20}));
}

}  // namespace
}  // namespace Korrin::Platform
