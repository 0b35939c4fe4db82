/*
 * Checks what goes out to analytics and to the crash reporter: the parameters sent with each
 * event, the failures reported, the country and the measured frame rate. Each test runs inside a
 * whole TestGame whose crash reporter is replaced by one that can be read back. Reporter and
 * analytics are global state, so the fixture gives the former reporter back, and a test that sets
 * analytics ends by setting none.
 */
#include "Client/core/AnalyticsHub.h"

#include "Base/Files.h"
#include "Client/core/Components.h"
#include "Client/core/FPSCounter.h"
#include "Client/core/TestGame.h"
#include "Client/core/state/WritableState.h"
#include "CloudSdk/Application.h"
#include "CloudSdk/services/Analytics.h"
#include "CloudSdk/session/Session.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Platform/scene/Culture.h"
#include "Platform/services/LocalCrashReporter.h"
#include "Platform/services/Services.h"

namespace Korrin::Client {
namespace {

using testing::ElementsAre;

struct AnalyticsHubTest : TestGame {
    // The members are ready before this body runs, so `before` already holds the former reporter
    // when it is replaced.
    AnalyticsHubTest() : TestGame(AddCoreComponents) { services.crashReporter = reporter; }
    ~AnalyticsHubTest() override { services.crashReporter = before; }

    // Joins the names alone, in the order in which they come, with a space after each. A
    // comparison thus checks order and presence, but no value.
    static std::string DefaultParams() {
        Core::EventParameters args;
        AnalyticsHub::AddDefaultParams(args);
        std::string names;
        for (const auto& [name, value] : args) names += name + " ";
        return names;
    }

    Platform::Services& services = Platform::Services::Current();
    const std::shared_ptr<Platform::CrashReporter> before = services.crashReporter;
    const std::shared_ptr<Platform::LocalCrashReporter> reporter = std::make_shared<Platform::LocalCrashReporter>();
};

TEST_F(AnalyticsHubTest, TellsOfThePlayerOnceTheGameIsThere) {
    const std::string ofDevice = "app_version os_platform device country app_id ",
                      ofPlayer = "timestamp_ms uid guild_id ",
                      ofGame = "current_map_id current_map_tier base_level power_total hard_currency ";
    EXPECT_EQ(DefaultParams(), ofDevice + ofPlayer + "guild_name " + ofGame);
    Core::Writable::Player().SetGuildId(12345);
    EXPECT_EQ(DefaultParams(), ofDevice + ofPlayer + ofGame);  // an unknown guild has no name
    // Without a guild the parameter guild_id is still listed, and just guild_name is left out.
    Core::Writable::Player().SetGuildId({});
    EXPECT_EQ(DefaultParams(), ofDevice + ofPlayer + ofGame);
    // Once a reload has begun, neither player nor game is described, and the parameters of the
    // device remain.
    Core::StartReload();
    EXPECT_EQ(DefaultParams(), ofDevice);
}

TEST_F(AnalyticsHubTest, ReportsEachFailureOnce) {
    reporter->ReportUnhandled();
    AnalyticsHub::LogException("The disk is full");
    Log(LogLevel::Warning, "Unimportant");
    Log(LogLevel::Error, "Important");
    Guarded("A step", [] { throw Failure("It escaped"); });
    // The warning is missing here, as it is below the level that is reported. An exception caught
    // by Guarded appears behind the name of its step.
    EXPECT_THAT(reporter->Reports(), ElementsAre("The disk is full", "Error: Important", "A step: It escaped"));
    stage.TakeErrors();
}

// The screen is shown, and the game begins, whether or not anybody counts it.
TEST_F(AnalyticsHubTest, AnEventThatCannotBeSentCostsNothingElse) {
    const auto analytics = std::make_shared<Nimbo::Analytics>(*Nimbo::Session::New(Nimbo::IdentitySessionParameters()));
    Core::SetAnalytics(analytics);
    // Disposed of while the hub still holds it, so that sending fails. The failure must end as one
    // logged error and not as an exception.
    analytics->Dispose();
    EXPECT_NO_THROW(AnalyticsHub::ScreenView("BaseScreen"));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(testing::HasSubstr("an event for analytics")));
    Core::SetAnalytics(nullptr);
}

TEST_F(AnalyticsHubTest, KnowsTheCountryByTheCulture) {
    for (const auto& [locale, country] : {std::pair("de_AT", "Austria"), {"C", "Unknown"}}) {
        Platform::Culture::SetCurrent(locale);
        EXPECT_EQ(AnalyticsHub::GetCountry(), country);
    }
}

TEST_F(AnalyticsHubTest, MeasuresTheFrameRateOnceForEachInstallation) {
    Nimbo::Application::InitializeWithPath(device.folder.Path());
    Core::SetAnalytics(std::make_shared<Nimbo::Analytics>(*Nimbo::Session::New(Nimbo::IdentitySessionParameters())));
    const auto reports = [&] {
        std::vector<std::string> events = Split(ReadFile(device.folder / "events.jsonl", 1 << 20).value_or(""), '\n');
        // Other events land in the same file, so just the lines that mention "performance" are
        // kept.
        std::erase_if(events, [](const std::string& event) { return event.find("\"performance\"") == event.npos; });
        return events;
    };
    FPSCounter& counter = *Object::Create("Counter")->Add<FPSCounter>();
    stage.StepSeconds(130);
    counter.StartFPSMeasurement(true);
    // The time before the start does not count: 119 seconds are too few for the limit of 120, and
    // 2 more make 121.
    stage.StepSeconds(119);
    EXPECT_THAT(reports(), testing::IsEmpty());
    stage.StepSeconds(2);
    EXPECT_THAT(reports(), ElementsAre(testing::HasSubstr(R"("average":"30.0","lowest":"30.0","mode":"high")")));
    // Were the stored mark ignored, one call in 15 would start a measurement, and 100 calls would
    // all miss with a chance of only about 0.1 percent. The 130 seconds after them would be enough
    // for a second report.
    for (int i = 0; i < 100; ++i) counter.StartFPSMeasurement(false);
    stage.StepSeconds(130);
    EXPECT_EQ(reports().size(), 1u);
    Core::SetAnalytics(nullptr);
}

}  // namespace
}  // namespace Korrin::Client
