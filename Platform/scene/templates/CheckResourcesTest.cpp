/*
 * Writes a small resource folder by way of TestStage, runs CheckResources over it and compares the
 * whole list of faults, in order.
 */
#include "Platform/scene/templates/CheckResources.h"

#include "Platform/scene/TestStage.h"

namespace Korrin::Platform {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// The good screen holds one, so a check that woke what it builds would fail here.
struct Sleeper : Component {
    void OnWake() override { ADD_FAILURE() << "woke"; }
};

TEST(CheckResourcesTest, FindsTheFaultsOfTemplatesAndScenes) {
    TestStage stage;
    Registry::Add<Sleeper>("Sleeper");
    stage.Write("Screens/Good", R"({ "name": "Good", "with": [{ "is": "Sleeper" }] })");
    stage.Write("Screens/Bad", R"({ "name": "Bad", "with": [{ "is": "Snorer" }] })");
    stage.Write("Scenes/Main", R"({ "objects": [{ "name": "A", "children": [{ "name": "B", "from": "No/Such" }] }] })");
    stage.Write("Scenes/Empty", "{}");
    stage.Write("Records/Some", R"({ "anything": 1 })");
    // ElementsAre wants exactly these four, in the sorted order of paths, so Screens/Good and the
    // skipped Records/Some must add none.
    EXPECT_THAT(CheckResources({"Records"}, stage.folder.Path()),
                ElementsAre(HasSubstr("Scenes/Empty"), HasSubstr("No/Such.json"), HasSubstr("Scenes/Main: /A/B"),
                            HasSubstr("Screens/Bad: /Bad: with names no component: Snorer")));
}

}  // namespace
}  // namespace Korrin::Platform
