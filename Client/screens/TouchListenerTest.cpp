/*
 * Puts a listener that writes down what it hears on a full-size surface, and plays fingers on it
 * through the stage's input. The order of the noted words shows how each gesture was understood.
 * The tests cover taps right after a screen change, gestures that look like taps, and fingers that
 * began elsewhere or were down when the listener was switched off.
 */
#include "Client/screens/TouchListener.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Client/screens/Components.h"
#include "Platform/scene/Registry.h"
#include "Platform/scene/TestStage.h"

namespace Korrin::Client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct NotingListener : TouchListener {
    void Pressed(Vector2) override { heard += "press "; }
    void Tapped(Vector2) override { heard += "tap "; }
    void DoubleTapped(Vector2) override { heard += "double "; }
    std::string heard;
};

struct TouchListenerTest : testing::Test {
    TouchListenerTest() {
        AddScreenComponents();
        // The layout below names this type, so it has to be registered before the surface is
        // created.
        Platform::Registry::Add<NotingListener>("NotingListener");
        stage.Write("Surface", R"({ "name": "Surface", "rect": { "anchors": [0, 0, 1, 1] },
            "with": [{ "is": "BLWTouchable" }, { "is": "NotingListener" }] })");
        // The canvas lies below the one at 0 on which a later test puts a button, so the button
        // gets its finger first.
        listener = stage.Create("Surface", stage.CreateCanvas(-10))->Find<NotingListener>();
        stage.Step();
    }
    Platform::TestStage stage;
    Platform::Input& input = stage.stage.Inputs();
    NotingListener* listener;
};

TEST_F(TouchListenerTest, TheSecondHalfOfADoubleTapOnAPopupThatHasGoneIsNoTap) {
    // The listener notes just the time of a change, so no screen is needed here.
    BLWScreenManager::OnScreenChanged().Raise(nullptr);
    stage.Tap({600, 300});
    EXPECT_EQ(listener->heard, "press ");
    // Now more than the 0.3 seconds of waiting have passed since the change, and the same tap
    // counts.
    stage.StepSeconds(0.4f);
    stage.Tap({600, 300});
    EXPECT_EQ(listener->heard, "press press tap ");
}

TEST_F(TouchListenerTest, KnowsTapsFromAllElse) {
    const auto tap = [&](Vector2 at = {600, 300}) { stage.Tap(at); };
    const auto press = [&](int finger, Vector2 at) {
        input.Press(finger, at);
        stage.Step();
    };
    const struct {
        const char* what;
        std::function<void()> fingers;
        const char* heard;
    } cases[] = {
        {"three quick taps", [&] { tap(), tap(), tap(); }, "press tap press double press tap "},
        {"two taps far apart",
         [&] {
             tap(), tap({900, 300});
         },
         "press tap press tap "},
        {"two slow taps", [&] { tap(), stage.StepSeconds(0.5f), tap(); }, "press tap press tap "},
        {"a long press",
         [&] {
             press(0, {600, 300}), stage.StepSeconds(0.4f), input.Release(0);
         },
         "press "},
        {"a drag",
         [&] {
             stage.Drag({600, 300}, {700, 300}, 2);
         },
         "press "},
        {"a short pinch",
         [&] {
             // Finger 0 is down when finger 1 comes, which rules out a tap for both, though each
             // is released quickly.
             press(0, {600, 300}), press(1, {700, 300}), input.Release(0), stage.Step(), input.Release(1);
         },
         "press press "},
        {"taken away by the device",
         [&] {
             press(0, {600, 300}), input.Cancel(0);
         },
         "press "},
    };
    for (const auto& [what, fingers, heard] : cases) {
        fingers();
        // Long enough that the last tap of one case can't form a double tap with the first of the
        // next.
        stage.StepSeconds(1);
        // Takes the notes and leaves an empty text for the next case.
        EXPECT_EQ(std::exchange(listener->heard, ""), heard) << what;
        EXPECT_FALSE(listener->IsPointerDown()) << what;
    }
}

TEST_F(TouchListenerTest, CountsOnlyFingersThatBeganOnIt) {
    stage.Write("Button",
                R"({ "name": "Button", "rect": { "size": [100, 100] }, "with": [{ "is": "BLWTouchable" }] })");
    stage.Create("Button", stage.CreateCanvas(0));
    // Lands on the button, unlike the other two, and so never becomes one of the listener's
    // fingers.
    input.Press(0, {640, 360});
    input.Press(1, {200, 200});
    input.Press(2, {300, 200});
    stage.Step();
    EXPECT_THAT(listener->Held().fingers, ElementsAre(1, 2));
    // Sliding off the button onto the bare surface doesn't make it one either: what counts is
    // where it began.
    input.Move(0, {300, 300});
    input.Release(1);
    stage.Step();
    EXPECT_THAT(listener->Held().fingers, ElementsAre(2));

    // Switching off forgets finger 2, which is still down. Switching on again must not bring it
    // back, and its later release must not be heard as a tap.
    listener->SetEnabled(false);
    listener->SetEnabled(true);
    stage.Step();
    EXPECT_THAT(listener->Held().fingers, IsEmpty());
    input.Release(2);
    stage.Step();
    EXPECT_EQ(listener->heard, "press press ");
}

}  // namespace
}  // namespace Korrin::Client
