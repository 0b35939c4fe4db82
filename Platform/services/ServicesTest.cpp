#include "Platform/services/Services.h"

#include "Platform/scene/TestStage.h"
#include "Platform/services/LocalAndroidBridge.h"
#include "Platform/services/LocalCrashReporter.h"

namespace Korrin::Platform {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct Failing : Component {
    void OnFrame() override { throw Failure("nobody catches this"); }
};

TEST(CrashReporterTest, HearsOfExceptionsThatNobodyCaught) {
    TestStage stage;
    LocalCrashReporter reporter;
    Object::Create("A")->Add<Failing>();
    stage.Step();
    EXPECT_TRUE(reporter.Reports().empty());
    reporter.ReportUnhandled();
    Log(LogLevel::Error, "an error of the log");
    stage.Step();
    EXPECT_THAT(reporter.Reports(), ElementsAre(HasSubstr("nobody catches this")));
}

TEST(LocalAndroidBridgeTest, GivesPushTokensAndRefusesWhatIsNotThere) {
    LocalAndroidBridge bridge;
    std::string heard;
    const JavaRef listener =
        bridge.Implement("Listener", [&](std::string_view method, std::span<const JavaValue>) { heard = method; });
    bridge.Call(bridge.New("com.brellow.push.fcm.BrellowMessagingServiceAdapter", {nullptr, listener}), "Connect");
    EXPECT_EQ(heard, "onTokenReceived");
    EXPECT_THROW(bridge.Call(bridge.New("no.such.Class", {}), "Connect"), InvalidOperation);
}

TEST(DebugPanelTest, ClosesBeforeWhatItHides) {
    DebugPanel panel;
    bool wasOpen = true;
    panel.entries = {{"Utilities", "ShowFPS", false, [&] { wasOpen = panel.IsOpen(); }},
                     {"Hacks", "KickMe", true, [&] { wasOpen = panel.IsOpen(); }}};
    panel.Open();
    EXPECT_TRUE(panel.Press("Utilities", "ShowFPS"));
    EXPECT_TRUE(wasOpen);
    EXPECT_TRUE(panel.Press("Hacks", "KickMe"));
    EXPECT_FALSE(wasOpen);
    EXPECT_FALSE(panel.Press("Hacks", "ShowFPS"));
}

}  // namespace
}  // namespace Korrin::Platform
