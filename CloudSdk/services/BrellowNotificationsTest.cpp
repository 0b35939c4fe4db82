/*
 * Tests registration against a local bridge in place of the phone. The fixture swaps the adapter's
 * factory for one that records the methods called and catches the listener, through which the
 * tests then send reports as the adapter would. Queued callbacks run when the stage steps, so most
 * tests report, step and compare what was heard. The registration state is global and outlives
 * each test, which is why the destructor has to bring it back to the start.
 */
#include "CloudSdk/services/BrellowNotifications.h"

#include "Base/Errors.h"
#include "Platform/scene/Program.h"
#include "Platform/scene/TestStage.h"
#include "Platform/services/LocalAndroidBridge.h"
#include "Platform/services/Services.h"

namespace BrellowNotifications {
namespace {

using namespace Korrin::Platform;
using testing::ElementsAre;

class NotificationsTest : public testing::Test {
protected:
    TestStage stage;
    std::vector<std::string> heard;   // by the application
    std::vector<std::string> called;  // of the adapter
    JavaRef listener;
    // If true, the bridge's original adapter also handles each call and reports by itself.
    bool reportsItself = false;  // or the test does
    std::shared_ptr<AndroidBridge> former = Services::Current().android;

    NotificationsTest() {
        auto bridge = std::make_shared<LocalAndroidBridge>();
        auto& adapter = bridge->classes.at("com.brellow.push.fcm.BrellowMessagingServiceAdapter");
        // standIn copies the original factory before the assignment replaces it.
        adapter = [this, standIn = adapter](const std::vector<JavaRef>& arguments) {
            // The second argument is the listener, as ConnectAdapter passes it.
            listener = arguments.at(1);
            return [this, own = standIn(arguments)](std::string_view method) {
                called.emplace_back(method);
                if (reportsItself) own(method);
            };
        };
        Services::Current().android = bridge;
    }
    ~NotificationsTest() override {
        // The bridge lasts as long as the program: the next test finds it as it was at the start.
        if (listener) Report("onRegistrationFailed", {"the test is over"});
        // Runs the queued failure while heard still exists, as the callback writes to it.
        stage.Step();
        // Makes the service let go of its adapter, so the next test's registration calls that
        // test's factory.
        stage.stage.Program().Quitting.Raise();
        Services::Current().android = former;
    }

    // The name goes in front of tokens and errors, to show which registration heard them;
    // notifications are recorded without it.
    void Register(const std::string& name = "") {
        BrellowNotifications::Register(
            [=, this](const std::string& token, bool enabled) {
                heard.push_back(name + token + (enabled ? " on" : " off"));
            },
            [this](const std::string& payload) { heard.push_back(payload); },
            [=, this](ErrorType type, const std::string& message) {
                heard.push_back(name + ToText(type) + ": " + message);
            });
    }
    void Report(std::string_view method, const std::vector<JavaValue>& arguments) {
        LocalAndroidBridge::Notify(listener, method, arguments);
    }
};

// The refused second registration must not displace the first: the token still goes to a. Once the
// token is there, c takes over.
TEST_F(NotificationsTest, GivesTheTokenToWhoeverRegisteredLast) {
    Register("a ");
    EXPECT_THAT(called, ElementsAre("Connect"));
    Register("b ");
    EXPECT_THAT(heard, ElementsAre("b InvalidState: Wrong state! Registration is pending!"));
    heard.clear();

    // Joined at once, so all three reports are in before the checks; what is tested is the change
    // of thread, not a race.
    std::thread([this] {
        Report("onTokenReceived", {"token", true});
        Report("onNotification", {"{1}"});
        Report("onNotification", {"{2}"});
    }).join();
    EXPECT_TRUE(heard.empty());  // not on that thread
    stage.Step();
    EXPECT_THAT(heard, ElementsAre("a token on", "{1}", "{2}"));
    heard.clear();

    // Answered from the cache: no step is needed, and Connect isn't called again.
    Register("c ");
    EXPECT_THAT(heard, ElementsAre("c token on"));
    EXPECT_THAT(called, ElementsAre("Connect"));
}

TEST_F(NotificationsTest, StartsOverAfterAFailure) {
    Register();
    Report("onRegistrationFailed", {"no network"});
    // Arrives after the failure has cleared the callbacks, so it must not show up below.
    Report("onNotification", {"for nobody"});
    stage.Step();
    EXPECT_THAT(heard, ElementsAre("SystemError: no network"));
    Register();
    // The second Connect goes to the same adapter, which a failure doesn't discard.
    EXPECT_THAT(called, ElementsAre("Connect", "Connect"));
    // Each registration that reached the adapter looks by itself.
    Program& program = stage.stage.Program();
    program.SetPaused(true);
    program.SetFocused(false);
    program.SetFocused(true);
    constexpr auto look = "CheckActivityExtrasForClickedMessage";
    EXPECT_THAT(called, ElementsAre("Connect", "Connect", look, look));
}

// The adapter reports on threads of its own while the main thread registers and makes frames.
TEST_F(NotificationsTest, ReportsRaceWithRegistrations) {
    Register();
    std::thread adapter([this] {
        for (int i = 0; i < 300; ++i) {
            Report("onTokenReceived", {"token", true});
            Report("onNotification", {"{}"});
            Report("onRegistrationFailed", {"no network"});
        }
    });
    // Depending on timing, a call here connects, is refused as pending or is given the cached
    // token. The order can't be foreseen, so only the form of each entry is checked.
    for (int i = 0; i < 300; ++i) {
        Register();
        stage.Step();
    }
    adapter.join();
    // Delivers what the adapter queued after the loop's last step.
    stage.Step();
    // Whole reports only: a token is never told without its state, nor a failure without its message.
    EXPECT_THAT(heard, testing::Each(testing::AnyOf("token on", "{}", "SystemError: no network",
                                                    "InvalidState: Wrong state! Registration is pending!")));
}

TEST_F(NotificationsTest, AFailingCallbackDoesNotStopTheOthers) {
    // The token callback throws when the queue runs it; the notification behind it must still be
    // delivered.
    BrellowNotifications::Register([](auto&, bool) { throw Korrin::Failure("oh"); },
                                   [this](auto& payload) { heard.push_back(payload); }, [](auto, auto&) {});
    Report("onTokenReceived", {"token", true});
    Report("onNotification", {"{1}"});
    // Has a bool where the listener expects text, so std::get throws before the method is even
    // looked at.
    Report("onTokenReceived", {false});  // not what was agreed on
    stage.Step();
    EXPECT_THAT(heard, ElementsAre("{1}"));
    // One error from the throwing callback and one from the malformed report.
    EXPECT_EQ(stage.TakeErrors().size(), 2);
}

// Each failed attempt must put the status back, or the last Register would be told that one is
// pending instead of connecting.
TEST_F(NotificationsTest, CanBeTriedAgainWhenThePhonesSideIsMissing) {
    // No bridge at all, as on a device without a Java runtime.
    const auto bridge = std::exchange(Services::Current().android, nullptr);
    EXPECT_THROW(Register(), Korrin::NotSupported);
    Services::Current().android = std::make_shared<LocalAndroidBridge>();
    // A bridge that is there but knows no classes, so no adapter can be made.
    dynamic_cast<LocalAndroidBridge&>(*Services::Current().android).classes.clear();
    EXPECT_THROW(Register(), Korrin::NotSupported);
    Services::Current().android = bridge;
    // A missing callback is refused before the status is touched.
    EXPECT_THROW(BrellowNotifications::Register(
                     nullptr, [](auto&) {}, [](auto, auto&) {}),
                 Korrin::ArgumentError);
    // Failures to set up are raised to the caller and not also told to onError.
    EXPECT_TRUE(heard.empty());
    Register();
    EXPECT_THAT(called, ElementsAre("Connect"));
}

TEST_F(NotificationsTest, LooksForAClickedNotificationAfterAPause) {
    Register();
    Program& program = stage.stage.Program();
    // Losing and regaining focus without a pause must not cause a look.
    program.SetFocused(false);
    program.SetFocused(true);
    EXPECT_THAT(called, ElementsAre("Connect"));
    // One pause gives one look when focus returns; the second change of focus adds none.
    program.SetPaused(true);
    program.SetFocused(false);
    program.SetPaused(false);
    program.SetFocused(true);
    program.SetFocused(false);
    program.SetFocused(true);
    EXPECT_THAT(called, ElementsAre("Connect", "CheckActivityExtrasForClickedMessage"));
    program.Quitting.Raise();
    EXPECT_EQ(called.back(), "Disconnect");
}

TEST_F(NotificationsTest, TheStandInReportsATokenOfItsOwn) {
    reportsItself = true;
    Register();
    stage.Step();
    ASSERT_EQ(heard.size(), 1);
    EXPECT_THAT(heard[0], testing::EndsWith(" on"));
    // 36 characters of token and the 3 of " on"; the name is empty here.
    EXPECT_EQ(heard[0].size(), 36 + 3);
}

}  // namespace
}  // namespace BrellowNotifications
