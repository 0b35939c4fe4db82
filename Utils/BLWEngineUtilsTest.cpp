/*
 * Tests the scene helpers on small trees, some put together by hand and some read from templates
 * written as text. Blocks of a known size stand for what is seen, so the expected bounds follow
 * from their places by adding or taking away one. Reported errors are collected from the stage and
 * compared as text.
 */
#include "Utils/BLWEngineUtils.h"

#include <gmock/gmock.h>

#include "Platform/scene/values/Bounds.h"
#include "Platform/scene/world/WorldGraphic.h"
#include "Utils/KitTest.h"
#include "Utils/screens/BLWSafeAreaMasker.h"

namespace Brellow::Utils {

namespace {

using namespace BLWEngineUtils;
using Korrin::Platform::Bounds;
using testing::ElementsAre;

// Reaches one from its place to every side.
struct Block : Korrin::Platform::WorldGraphic {
    Bounds WorldBounds() const override {
        return {Owner().Position() - Vector3(1, 1, 1), Owner().Position() + Vector3(1, 1, 1)};
    }
};

class BLWEngineUtilsTest : public KitTest {
protected:
    static Object* AddBlock(Object& parent, const Vector3& at) {
        Object* const block = Object::Create("Block", &parent);
        block->SetPosition(at);
        block->Add<Block>();
        return block;
    }
};

TEST_F(BLWEngineUtilsTest, MeasuresWhatIsSeenAroundAnObject) {
    Object& root = *Object::Create("Root");
    root.SetPosition({5, 0, 0});
    EXPECT_EQ(CalculateBounds(root).Size(), Vector3());
    EXPECT_EQ(CalculateBounds(root).Center(), Vector3(5, 0, 0));
    // The second block hangs below the first, so the search has to go deeper than one level: y
    // reaches 4 + 1 = 5, while x starts at the root's own 5.
    AddBlock(*AddBlock(root, {10, 0, 0}), {10, 4, 0});
    // Inactive, so it must not count; otherwise z would reach 101.
    AddBlock(root, {0, 0, 100})->SetActive(false);
    EXPECT_EQ(CalculateBounds(root).min, Vector3(5, -1, -1));
    EXPECT_EQ(CalculateBounds(root).max, Vector3(11, 5, 1));
}

TEST_F(BLWEngineUtilsTest, FindsWhatATemplatesAuthorHasMarked) {
    const Object& root = *Object::Create(Write(R"("tag": "sign", "children": [
        { "name": "A", "tag": "sign", "children": [{ "name": "B", "tag": "sign" }, { "name": "C", "tag": "other" }] },
        { "name": "D", "active": false, "children": [{ "name": "E", "tag": "sign" }] }])"));
    const Object &a = *root.Child("A"), &e = *root.Child("D")->Child("E");
    // The root bears the tag as well and is not found. E is active itself, but it sits below the
    // inactive D and so turns up only in the second search.
    EXPECT_THAT(FindChildObjectsWithTag(root, "sign", false), ElementsAre(&a, a.Child("B")));
    EXPECT_THAT(FindChildObjectsWithTag(root, "sign", true), ElementsAre(&a, a.Child("B"), &e));
}

TEST_F(BLWEngineUtilsTest, TellsWhichFieldsReferToNothing) {
    auto& masker =
        *Make<BLWSafeAreaMasker>(R"("with": [{ "is": "Mask" }, { "is": "BLWSafeAreaMasker", "m_mask": "#" }])");
    CheckUnassignedFields(masker);
    // The template fills m_mask, which leaves m_image. Taking the errors away here lets the next
    // check see only those of its own call.
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("Field value: m_image is null."));
    CheckUnassignedFields(masker, {"m_image"});
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

}  // namespace
}  // namespace Brellow::Utils
