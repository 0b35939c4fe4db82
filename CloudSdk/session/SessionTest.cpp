/*
 * Tests a session together with its player, its services and the native library. Calls return at
 * once and their answers come in Application::Update(), so a test that waits for one makes its
 * calls, updates, and then looks at what was collected. Several tests dispose of the session on
 * the way, to see what still answers and what no longer does.
 */
#include "CloudSdk/session/Session.h"

#include <barrier>
#include <fstream>

#include "CloudSdk/CloudTest.h"
#include "CloudSdk/services/Analytics.h"
#include "CloudSdk/services/PushNotifications.h"
#include "CloudSdk/services/TosDialog.h"
#include "CloudSdk/session/NetworkCredentialsBuilders.h"
#include "CloudSdk/session/Player.h"

namespace Nimbo {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

using SessionTest = CloudTest;

TEST_F(SessionTest, IsAttachedToALoginMadeElsewhere) {
    int asked = 0;
    const auto session = Session::New(IdentitySessionParameters());
    EXPECT_EQ(session->GetCurrentPlayer(), nullptr);
    session->Attach([&] { return "login " + std::to_string(++asked); }, [](Session::ErrorCode) { FAIL(); });
    // Attach() alone asks for nothing; the first request comes with the update.
    EXPECT_EQ(asked, 0);
    Application::Update();
    EXPECT_EQ(asked, 1);

    const auto player = session->GetCurrentPlayer();
    ASSERT_TRUE(player);
    EXPECT_EQ(player->GetPlayerId(), session->GetAccountId());
    EXPECT_EQ(player->GetPlayerId()->size(), 36);
    EXPECT_TRUE(player->GetNetworks().Empty());

    // Coming back makes the library ask again, once; after Dispose() the same two calls leave the
    // count at 2.
    Application::Activate();  // back from a pause
    Application::Update();
    EXPECT_EQ(asked, 2);
    session->Dispose();
    Application::Activate();
    Application::Update();
    EXPECT_EQ(asked, 2);
    EXPECT_CLOUD_ERROR(session->GetAccountId(), ObjectDisposed, "Cannot access a disposed object.");
    EXPECT_CLOUD_ERROR(session->SetProfileField("a", Variant()), ObjectDisposed, "");
    EXPECT_CLOUD_ERROR(TosDialog::New(*session), ObjectDisposed, "");
}

TEST_F(SessionTest, CantBeAttachedWithoutLoginData) {
    // No handler, one without an answer, one with an empty answer and one that throws: to the
    // caller all four look alike.
    const Session::AttachedTokenUpdateRequestedCallback handlers[] = {
        nullptr, [] { return std::nullopt; }, [] { return ""; },
        []() -> OptionalText { throw Korrin::Failure("no login"); }};
    for (const auto& handler : handlers) {
        const auto session = Session::New(IdentitySessionParameters());
        std::vector<Session::ErrorCode> errors;
        session->Attach(handler, [&](Session::ErrorCode error) { errors.push_back(error); });
        Application::Update();
        EXPECT_THAT(errors, testing::ElementsAre(Session::ErrorCode::ErrorInvalidParameters));
        EXPECT_EQ(session->GetCurrentPlayer(), nullptr);
    }
}

TEST_F(SessionTest, ADisposedOneLeavesNothingBehind) {
    auto session = OpenSession();
    auto player = session->GetCurrentPlayer();
    bool answered = false;
    // Takes any arguments, so it serves as success and as failure callback; neither may run.
    const auto answer = [&](auto...) { answered = true; };
    session->RegisterPlayer(answer, answer);
    player->RemoveNetwork(NetworkProvider::ProviderGoogle, answer, answer);
    const std::weak_ptr<Session> gone = session;
    session->Dispose();
    // The second call has to do nothing.
    session->Dispose();
    player->Dispose();
    Application::Update();
    EXPECT_FALSE(answered);
    EXPECT_THAT(logged, Contains("[Nimbo.Player] Ignoring callback from previously disposed object instance"));
    // The player holds the session as its identity, so gone expires after both are released.
    player.reset();
    session.reset();
    EXPECT_TRUE(gone.expired());
}

// The handler that lets go of the last reference runs inside the library.
TEST_F(SessionTest, MayBeDisposedByItsOwnAnswer) {
    auto session = Session::New(IdentitySessionParameters());
    const std::weak_ptr<Session> gone = session;
    // Captured by reference, so that reset() drops the test's own reference while the answer is
    // still running.
    session->Attach(nullptr, [&session](Session::ErrorCode) {
        session->Dispose();
        session.reset();
    });
    // The answer comes in the first update; the session has to be gone by the end of the second.
    Application::Update();
    Application::Update();
    EXPECT_TRUE(gone.expired());
}

TEST_F(SessionTest, ItsPlayerOutlivesIt) {
    auto session = OpenSession();
    const auto player = session->GetCurrentPlayer();
    session->Dispose();
    session.reset();
    // The view keeps a copy of the shared pointer, so its getters work on after the session was
    // disposed of.
    EXPECT_TRUE(player->GetNetworks().Empty());
    EXPECT_TRUE(player->GetData().GetPublic().Empty());
}

// The library may ask for the login's data on a thread of its own, whatever the main thread does.
TEST_F(SessionTest, TokenRequestsRaceWithDisposal) {
    // Both threads arrive once in each round, so one barrier of two serves all hundred.
    std::barrier start(2);
    for (int i = 0; i < 100; ++i) {
        const auto session = Session::New(IdentitySessionParameters());
        // A plain bool will do: the handler reads it under m_lock, and it is written after
        // Dispose() has held that lock, so a read never meets the write.
        bool disposed = false;
        session->Attach(
            [&] {
                EXPECT_FALSE(disposed);
                return "login data";
            },
            [](auto) {});
        std::thread library([&] {
            start.arrive_and_wait();
            Application::Update();
        });
        start.arrive_and_wait();
        session->Dispose();
        disposed = true;
        // Joined within the round, since the handler still refers to disposed.
        library.join();
    }
}

TEST_F(SessionTest, FindsPlayers) {
    const auto session = OpenSession();
    const std::string own = *session->GetAccountId();
    Korrin::OrderedMap<std::string, OtherPlayer> players;
    // Two ids go out and one player comes back: an unknown id is left out and is no error.
    session->FindPlayers(
        Session::IdType::PlayerId, {"nobody", own}, [&](auto found) { players = std::move(found); },
        [](Session::ErrorCode) { FAIL(); });
    Application::Update();
    ASSERT_EQ(players.Size(), 1);
    EXPECT_EQ(players.At(own).GetPlayerId(), own);
    EXPECT_TRUE(players.At(own).GetData().GetPublic().Empty());
    EXPECT_TRUE(players.At(own).GetNetworks().Empty());
}

TEST_F(SessionTest, SaysWhatThisMachineCanNotDo) {
    const auto session = Session::New(IdentitySessionParameters());
    std::vector<Session::ErrorCode> errors;
    const auto success = [](auto...) { FAIL(); };
    const auto failure = [&](Session::ErrorCode error) { errors.push_back(error); };
    session->RegisterPlayer(success, failure);
    session->Login(DummyNetworkCredentialsBuilder::Create("me"), success, failure);
    session->Restore(success, failure);
    session->Restore("token", success, failure);
    session->UpdateAccessToken(success, failure);
    Application::Update();
    // Five calls, five refusals: one for each call above.
    EXPECT_EQ(errors, std::vector(5, Session::ErrorCode::ErrorNotAvailable));
    EXPECT_FALSE(Session::HasRestorableSession());
    EXPECT_TRUE(session->GetAccessToken().IsExpired());
}

TEST_F(SessionTest, HandsOutCopiesOfItsParameters) {
    IdentitySessionParameters parameters;
    parameters.SetClientVersion("1.2");
    parameters.SetDistributionChannel("GooglePlay");
    parameters.SetLocale("de");
    const auto session = Session::New(parameters);
    const IdentitySessionParameters copy = session->GetParams();
    // Disposed before the copy is read, so a mere view would show itself here.
    session->Dispose();
    EXPECT_EQ(copy.ClientVersion(), "1.2");
    EXPECT_EQ(copy.Locale(), "de");
    EXPECT_THAT(*Session::GetEnvironment(parameters), testing::AllOf(HasSubstr("1.2"), HasSubstr("GooglePlay")));
}

TEST_F(SessionTest, KeepsAProfile) {
    const auto session = OpenSession();
    Korrin::OrderedMap<std::string, Variant> fields;
    fields.Add("level", Variant(7));
    fields.Add("paying", Variant(false));
    session->SetProfileFields(fields);
    // The quotes are part of the name and have to come out escaped; the fields keep the order in
    // which they were set.
    session->SetProfileField("name", Variant("\"Rambo\""));
    EXPECT_EQ(session->GetProfileFieldsAsJson(), R"({"level":7,"paying":false,"name":"\"Rambo\""})");
    session->ClearProfileFields();
    EXPECT_EQ(session->GetProfileFieldsAsJson(), "{}");
}

TEST_F(SessionTest, WritesNoSecretAnywhere) {
    IdentitySessionParameters parameters;
    // Four texts with a common start go in by four ways, so one search finds any that was written.
    parameters.SetClientSecret("SECRET-1");
    const auto session = Session::New(parameters);
    session->Attach([] { return "SECRET-2"; }, [](auto) {});
    session->Login(
        BrellowAccountNetworkCredentialsBuilder::Create("me", "SECRET-3"), [] {}, [](auto) {});
    PushNotifications::New(*session, "SECRET-4")->RegisterDevice([] {}, [](auto...) {});
    Analytics(*session).Log("start", {{"level", "7"}});
    Application::Update();
    EXPECT_THAT(logged, Not(Contains(HasSubstr("SECRET"))));
    int files = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder.Path())) {
        std::stringstream content;
        content << std::ifstream(file.path()).rdbuf();
        EXPECT_THAT(content.str(), Not(HasSubstr("SECRET"))) << file.path();
        ++files;
    }
    // Shows that the loop had files to look at, as it would pass on an empty folder too.
    EXPECT_EQ(files, 2);
}

}  // namespace
}  // namespace Nimbo
