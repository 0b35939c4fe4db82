/*
 * Puts a base together from scene text and checks which buildings get a view, in which slot, and
 * how a missing slot is reported. Make creates the scene, Build adds a building to the client's
 * player and notifies, and Seen lists the slots that show one. Errors gather on the stage until
 * TakeErrors empties them, so the order of these calls decides what a check covers.
 */
#include "Client/base/Base3D.h"

#include "Client/base/BaseSlot.h"
#include "Client/base/TestBase.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/core/state/WritableState.h"

namespace Korrin::Client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Base3DTest : TestGame {
    Base3DTest() : TestGame(AddBaseComponents) {}
    // A test must have called Make by now, since base is null until then.
    ~Base3DTest() override { base->Owner().Destroy(); }

    // With slots of these names.
    void Make(const std::vector<std::string>& slots) {
        // The camera comes first among the children, so the first slot has sibling index 1.
        std::string children = R"({ "name": "Camera", "with": [{ "is": "Camera" }] })";
        for (const std::string& name : slots)
            children += R"(, { "name": ")" + name + R"(", "with": [{ "is": "BaseSlot" }] })";
        base = Object::Create(Platform::TestScreen::Read(R"({ "name": "Base", "with": [
            { "is": "BaseCameraControl", "m_camera": "#Camera" }, { "is": "Base3D", "m_root": "#" } ],
            "children": [)" + children + "] }"))
                   ->Find<Base3D>();
    }
    static std::vector<int> Seen() {
        std::vector<int> slots;
        for (const auto& [id, view] : Base3D::BaseStructures()) slots.push_back(view->Structure().StructureSlot());
        return slots;
    }
    static void Build(int slot, const std::string& record = "b_embassy.1") {
        Core::Writable::Player().Structures().Add(std::make_shared<Rules::Structure>(
            Guid::Random(), Core::Config().GetStructure(record), Rules::Structure::Values{.StructureSlot = slot}));
        GameStateNotification::Notify(NotificationType::PlayerStructures);
    }

    Base3D* base = nullptr;
};

TEST_F(Base3DTest, WhatHasAPlaceIsSeenThere) {
    // "x" reads as slot 0 too, but comes after the real "0"; slot 40 has no building yet.
    Make({"0", "3", "3", "x", "40"});
    EXPECT_THAT(Seen(), ElementsAre(0, 3));
    EXPECT_EQ(Base3D::Slots().At(3)->Owner().SiblingIndex(), 2);  // the first of that number
    EXPECT_EQ(Base3D::Find(Core::Player().GetFirstStructureWithRootId("b_embassy")->Id())->Owner().Parent(),
              &Base3D::Slots().At(3)->Owner());
    // A line for each building that has none.
    EXPECT_EQ(std::ssize(stage.TakeErrors()), Core::Player().Structures().Count() - 2);

    GameStateNotification::Notify(NotificationType::Player);
    Build(40);
    EXPECT_THAT(Seen(), ElementsAre(0, 3, 40));
    Build(-1);
    EXPECT_THAT(Seen(), ElementsAre(0, 3, 40));
    // One line, for slot -1: the buildings reported before aren't reported again.
    EXPECT_EQ(stage.TakeErrors().size(), 1u);
    GameStateNotification::Notify(NotificationType::All);
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(Base3DTest, AReloadShowsTheBaseOfTheNewGame) {
    Make({"0"});
    // The reference is used again after the reload, so the view must outlive it and then show the
    // new game's building.
    const BaseStructure& view = *Base3D::Find(Core::Player().GetFirstStructureWithRootId("b_town_hall")->Id());
    Core::StartReload();
    ServerCmds::Load(Core::Player().Id());
    EXPECT_TRUE(Until(Core::Ready));
    EXPECT_EQ(&view.Structure(), Core::Player().GetFirstStructureWithRootId("b_town_hall"));

    // Another player's base is a new one: the scene is loaded anew.
    base->Owner().Destroy();
    // Gives base a live object again, which the destructor needs.
    Make({"0"});
    EXPECT_THAT(Seen(), ElementsAre(0));
}

}  // namespace
}  // namespace Korrin::Client
