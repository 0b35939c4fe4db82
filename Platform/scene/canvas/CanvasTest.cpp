/*
 * Checks the list of items that a canvas gives to the drawing: their order, and the alpha and clip
 * gathered from groups and masks. It also checks that the picture revision stays the same when a
 * setter gets the value already there. Both tests start from one small tree of four images below a
 * top canvas.
 */
#include "Platform/scene/canvas/Canvas.h"

#include "Platform/scene/TestStage.h"
#include "Platform/scene/canvas/CanvasGroup.h"
#include "Platform/scene/canvas/Image.h"

namespace Korrin::Platform {

namespace {

using testing::ElementsAre;

class CanvasTest : public testing::Test {
protected:
    CanvasTest() {
        // B names its Image before its group and mask, which shows that they hold for it in any
        // order. C is 400 wide but clipped to the 40 of B's mask, and its alpha is 0.5 * 0.5 =
        // 0.25.
        m_stage.Write("Tree", R"({ "name": "A", "rect": { "size": [100, 100] }, "with": [{ "is": "Image" }],
            "children": [
                { "name": "B", "rect": { "pos": [50, 0], "size": [40, 40] },
                  "with": [{ "is": "Image" }, { "is": "CanvasGroup", "alpha": 0.5 }, { "is": "Mask" }],
                  "children": [{ "name": "C", "rect": { "size": [400, 10] },
                                 "with": [{ "is": "Image" }, { "is": "CanvasGroup", "alpha": 0.5 }] }] },
                { "name": "D", "rect": {}, "with": [{ "is": "Image" }] }] })");
        m_tree = m_stage.Create("Tree", m_canvas);
        m_stage.Step();
    }
    // Name, alpha and width of the clip of each item.
    std::vector<std::string> Shown() {
        std::vector<std::string> shown;
        for (const CanvasItem& item : m_canvas->Find<Canvas>()->Items())
            shown.push_back(FormatText("{0} {1} {2}", item.graphic->Owner().Name(), item.alpha, item.clip.width));
        return shown;
    }
    TestStage m_stage{{1000, 500}};
    // Made from m_stage, so it has to be declared after it.
    Object* m_canvas = m_stage.CreateCanvas();
    Object* m_tree;
};

TEST_F(CanvasTest, ItemsComeFromBackToFrontWithWhatHoldsForThem) {
    EXPECT_THAT(Shown(), ElementsAre("A 1 1000", "B 0.5 40", "C 0.25 40", "D 1 1000"));
    m_tree->Child("D")->SetSiblingIndex(0);
    m_tree->Child("B")->Find<CanvasGroup>()->SetAlpha(0);
    // B itself stays listed at alpha 0, while C below it is gone. No frame has passed since the
    // change, so Items() must notice it at once.
    EXPECT_THAT(Shown(), ElementsAre("A 1 1000", "D 1 1000", "B 0 40"));
    m_tree->Child("B")->SetActive(false);
    m_tree->Find<Image>()->SetEnabled(false);
    // A's disabled image takes only its own item away; its child D is still visited.
    EXPECT_THAT(Shown(), ElementsAre("D 1 1000"));
    m_tree->Destroy();
    EXPECT_THAT(Shown(), ElementsAre());
}

TEST_F(CanvasTest, OnlyVisibleChangesRaiseThePicturesRevision) {
    const auto revisionAfter = [&](const std::function<void()>& change) {
        change();
        // A frame passes before the revision is read, so that what the frame itself raises counts
        // too.
        m_stage.Step();
        Shown();  // as the drawing does
        return m_stage.stage.PictureRevision();
    };
    auto last = revisionAfter([] {});
    Image& image = *m_tree->Find<Image>();
    EXPECT_EQ(revisionAfter([&] { image.SetTint(image.Tint()); }), last);
    EXPECT_EQ(revisionAfter([&] { m_tree->SetPosition(m_tree->Position()); }), last);
    const std::function<void()> changes[] = {
        [&] { image.SetTint({1, 0, 0, 1}); },      [&] { m_tree->SetLocalPosition({3, 3}); },
        [&] { m_tree->Child("D")->MoveToLast(); }, [&] { m_tree->Rect()->SetWidth(300); },
        [&] { m_tree->SetActive(false); },         [&] { m_tree->Destroy(); },
    };
    for (const auto& change : changes) EXPECT_GT(revisionAfter(change), std::exchange(last, revisionAfter([] {})));
}

}  // namespace
}  // namespace Korrin::Platform
