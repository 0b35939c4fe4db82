/*
 * Drives the identity manager through logins, links and unlinks against a local HTTP service and a
 * simulated device, and compares what was sent, stored and logged. A typical test queues the
 * service's answers, begins an operation and pumps the main loop until the task has ended.
 * Managers made one after another share the device and its preferences but not their providers,
 * and so play successive runs of the game. Where the moment of a cancellation matters, SlowHttp
 * takes the place of the service and answers on command. The order of the steps before a pump is
 * then part of the test, since a waiting operation goes on only while the loop is pumped.
 */
#include "Login/IdentityManager.h"

#include <filesystem>

#include "Base/Crypto.h"
#include "Base/Errors.h"
#include "Base/TestClock.h"
#include "LocalServer/peer/GamePeer.h"
#include "Login/FacebookIdentityProvider.h"
#include "Login/GooglePlayGamesIdentityProvider.h"
#include "Login/InstallationIdentityProvider.h"
#include "Login/LoginExt.h"
#include "Login/PrefsIdentityPersistence.h"
#include "Login/TestLogin.h"
#include "ServerFramework/ClientTransport/BLPConnection.h"

namespace Korrin::Login {
namespace {

using namespace std::chrono_literals;
using namespace Protobuf::Login;
using LocalServer::ServiceAnswer;
using Protobuf::Shared::SessionStatus;
using testing::ElementsAre;
using testing::HasSubstr;

// Only the body is filled in. Status and content type keep their defaults, which the manager
// accepts as a readable answer, so a test changes just the part that it wants to spoil.
template <class M>
ServiceAnswer Reply(const M& message) {
    return {.body = Records::ToBytes(message)};
}

// What a task ended with, as a text.
template <class T>
std::string FailureOf(const Task<T>& task) {
    // Pumps the task to its end first. A cancelled task comes back as "cancelled" and one that
    // succeeded as "none"; an exception that isn't a Failure passes through and fails the test.
    try {
        PumpUntilDone(task);
    } catch (const Failure& failure) {
        return failure.what();
    }
    return "none";
}

// Turns the result into one text that a test can compare. Of a conflict only the first account is
// named, and at(0) throws when the service listed none, so a conflict without accounts fails the
// test instead of passing unnoticed.
std::string Describe(const LinkResult& result) {
    if (const auto* linked = result.As<LinkResult::Linked>()) return linked->IsReloginRequired ? "relogin" : "linked";
    if (const auto* conflict = result.As<LinkResult::Conflict>())
        return "conflict with " + conflict->Accounts.at(0).player_name.value_or("");
    if (result.As<LinkResult::BadIdentifier>()) return "bad identifier";
    return result.As<LinkResult::NotAvailable>() ? "not available" : "unknown error";
}

// Each test has the service and the device to itself through the base fixture. The helpers below
// are the two ends of a test: settings and stored identities go in; requests, stored texts and
// states come out.
class IdentityManagerTest : public LoginTest {
protected:
    using Providers = std::vector<std::shared_ptr<IIdentityProvider>>;

    // The order counts: StateOf() lists the providers in it, settings.providers[1] is taken for
    // Google Play, and pop_back() is used to remove Facebook. A new provider in the middle would
    // shift these.
    static Providers AllProviders() {
        return {std::make_shared<InstallationIdentityProvider>(0), std::make_shared<GooglePlayGamesIdentityProvider>(),
                std::make_shared<FacebookIdentityProvider>("app")};
    }
    // Every call makes new providers, so two managers share none unless they are built from the
    // same settings object. With httpClient left out the requests go through the device's own
    // client to the local service.
    IdentityManagerSettings Settings() {
        return {.loginBaseUri = Client::LoginExt::GetLoginBase(service.Url() + "/api/login"),
                .environment = "prod",
                .providers = AllProviders(),
                .persistence = std::make_shared<PrefsIdentityPersistence>(),
                .appEnv = "{}",
                .deviceDetails = {.cpu = "test"},
                .version = "1.2.3",
                .minimumServerVersion = "1.1",
                .buildTag = "tag",
                .buildSignature = "commit"};
    }
    // The manager derives from enable_shared_from_this and stays alive through its running
    // operations, so it has to be owned by a shared_ptr. That also lets a test begin an operation
    // on a temporary manager and keep only the task.
    std::shared_ptr<IdentityManager> NewManager() { return std::make_shared<IdentityManager>(Settings()); }

    // In the preferences, where the next manager finds them.
    static void Store(std::vector<Records::Entry<StoredIdentity>> identities) {
        // Builds the storage from nothing, so what was stored before is replaced and not merged.
        // The name "prod" must be the same as in Settings(), or the manager would find no
        // identities.
        IdentityStorage storage;
        storage.Environments.push_back({"prod", {.Identities = std::move(identities)}});
        PrefsIdentityPersistence().Save(storage);
    }
    // "GooglePlay g-1 secret 1, Facebook f-1 secret 2"
    static std::string Stored() {
        // Loads afresh from the preferences, so it shows what was saved and not what a manager
        // holds in memory. A missing part is written as "-", while an empty id leaves two spaces
        // in a row, as in "InstallationId  secret 1". The environments aren't told apart.
        std::vector<std::string> texts;
        for (const auto& [environment, identities] : PrefsIdentityPersistence().Load().Environments)
            for (const auto& [type, identity] : identities.Identities)
                texts.push_back(type + " " + identity.AuthId.value_or("-") + " " + identity.AuthToken.value_or("-"));
        return Join(texts, ", ");
    }

    std::string InstallationText() { return ToBase64(InstallationIdentityProvider::GetInstallationID(0)); }
    // Queues a single answer, which the next sign-in uses up. A sign-in that finds no answer left
    // stays open in playGames->waiting until the test calls it, so a test that needs a second
    // immediate sign-in has to call this again.
    void SignIntoGooglePlay() {
        device.playGames->user = {"g-1", "Ada"};
        device.playGames->authCode = "secret code";
        device.playGames->answers = {{true, ""}};
    }
    template <class M>
    M Request(std::size_t index) const {
        // The index counts the requests of the whole test, whatever their path: after a login, the
        // unlink request is number 1. at() throws when the request was never sent.
        return Records::FromBytes<M>(service.Requests().at(index).body);
    }
    std::size_t RequestCount() const { return service.Requests().size(); }
    static std::string StateOf(const IdentityManager& manager) {
        // One word for each provider, with a plus sign when the manager takes it for linked.
        // "Loaded+ Loaded" is thus a linked provider followed by one that has started but has no
        // token.
        std::vector<std::string> texts;
        for (const auto& [type, state, isLinked] : manager.State())
            texts.push_back(ToText(state) + (isLinked ? "+" : ""));
        return Join(texts, " ");
    }
};

// ---- logging in ----

TEST_F(IdentityManagerTest, LogsInAndIsKnownInTheNextRun) {
    SignIntoGooglePlay();
    // The three tokens are three cases: one for the installation, which has no id of its own to
    // give, one for the signed-in Google Play user, and one for a type that this manager has no
    // provider for. The last is skipped with a line in the log and must not disturb the others.
    service.Enqueue("/api/login",
                    Reply(LoginResponse{.user_id = 42,
                                        .ostrel = OstrelData{.client_secret = "secret 0"},
                                        .linked_identifiers = {{ProviderType::InstallationId, {}, "secret 1"},
                                                               {ProviderType::GooglePlay, "g-1", "secret 2"},
                                                               {ProviderType::GameCenter, "c-1", "secret 3"}}}));
    const auto manager = NewManager();
    EXPECT_FALSE(manager->HasLinkedIdentifiers());
    PumpUntilDone(manager->InitializeAsync());
    EXPECT_THAT(manager->PublicUserNames(), ElementsAre("Ada"));
    const LoginResponse reply = PumpUntilDone(manager->Login("Ada"));
    EXPECT_EQ(reply.user_id, 42);
    EXPECT_EQ(reply.ostrel->client_secret, "secret 0");
    EXPECT_EQ(StateOf(*manager), "Loaded+ Loaded+ Loaded");

    // Facebook has started too, but nobody is signed in there, so it sends no identifier. The
    // shorter Login() allows a new account, hence disable_create is false. Comparing the encoded
    // bytes also catches a field that was sent in excess or identifiers in another order.
    const LoginRequest expected{.version = "1.2.3",
                                .identifiers = {{.provider_type = ProviderType::InstallationId,
                                                 .auth_id = "",
                                                 .verification = InstallationText()},
                                                {.provider_type = ProviderType::GooglePlay,
                                                 .auth_id = "g-1",
                                                 .verification = GooglePlayRequest{"secret code", "korrin.test"}}},
                                .ostrel_app_env_json_str = "{}",
                                .initial_user_name = "Ada",
                                .disable_create = false,
                                .device_details = DeviceDetails{.cpu = "test"},
                                .min_server_version = "1.1",
                                .build_tag = "tag",
                                .build_signature = "commit"};
    const LocalServer::ServiceRequest sent = service.Requests().at(0);
    EXPECT_EQ(sent.method + " " + sent.path + " " + sent.mediaType, "POST /api/login application/x-protobuf");
    EXPECT_EQ(sent.body, Records::ToBytes(expected));
    EXPECT_THAT(log, testing::Contains("provider GameCenter not loaded; skipping"));

    // The next run logs in at once, with the tokens in place of a sign-in.
    service.Enqueue("/api/login", Reply(LoginResponse{}));
    // InitializeAsync() is left out on purpose of the case: the stored tokens alone have to be
    // enough for the login.
    const auto next = NewManager();
    EXPECT_TRUE(next->HasLinkedIdentifiers());
    PumpUntilDone(next->Login({}));
    const auto request = Request<LoginRequest>(1);
    ASSERT_EQ(request.identifiers.size(), 2u);
    EXPECT_EQ(request.identifiers[0].auth_token, "secret 1");
    EXPECT_EQ(request.identifiers[1].auth_id, "g-1");
    EXPECT_EQ(request.identifiers[1].auth_token, "secret 2");
    // Alternative 0 is what a verification holds when nobody has set it. The token stands in for
    // the proof here, so no authorisation code was spent on this login.
    EXPECT_EQ(request.identifiers[1].verification.index(), 0u);
    EXPECT_EQ(request.initial_user_name, std::nullopt);

    // Tokens are kept by the name of the environment. Those stored under "prod" must stay
    // invisible to a manager for "test", although both read the same preferences.
    IdentityManagerSettings elsewhere = Settings();
    elsewhere.environment = "test";
    EXPECT_FALSE(std::make_shared<IdentityManager>(elsewhere)->HasLinkedIdentifiers());
}

TEST_F(IdentityManagerTest, LogsIntoTheAccountThatThePlayerChoseInAConflict) {
    service.Enqueue("/api/login", Reply(LoginResponse{.conflicting_accounts = {{.player_id = 7, .player_name = "Ada"},
                                                                               {.player_id = 8, .player_name = "Bo"}},
                                                      .status = SessionStatus::AccountConflict}));
    // A conflict is an ordinary answer and not a failure: the task returns it together with the
    // accounts that the player may choose from.
    const LoginResponse conflict = PumpUntilDone(NewManager()->Login("Ada"));
    EXPECT_EQ(conflict.status, SessionStatus::AccountConflict);
    ASSERT_EQ(conflict.conflicting_accounts.size(), 2u);

    service.Enqueue("/api/login", Reply(LoginResponse{.user_id = 8}));
    // The choice goes to a second manager, with the second account's id, 8, as the preferred one.
    // createAccount is false and reaches the service inverted, as disable_create = true.
    const auto again = NewManager()->Login(false, conflict.conflicting_accounts[1].player_id,
                                           ConflictResolutionBehavior::EraseAll, {});
    EXPECT_EQ(PumpUntilDone(again).user_id, 8);
    const auto request = Request<LoginRequest>(1);
    EXPECT_EQ(request.disable_create, true);
    EXPECT_EQ(request.preferred_user_id, 8u);
    EXPECT_EQ(request.conflict_resolution, ConflictResolutionBehavior::EraseAll);
}

TEST_F(IdentityManagerTest, GivesBackEveryAnswerOfTheService) {
    const auto manager = NewManager();
    // Varies three things independently: the HTTP status, an addition to the content type, and the
    // status within the message. The same manager is used for all five logins, so no answer may
    // leave it unable to begin another.
    const auto statusOf = [&](int status, const std::string& httpExtra, std::optional<SessionStatus> answer) {
        ServiceAnswer reply = Reply(LoginResponse{.status = answer});
        reply.status = status;
        reply.contentType += httpExtra;
        service.Enqueue("/api/login", reply);
        const auto got = PumpUntilDone(manager->Login({})).status;
        return got ? ToText(*got) : "none";
    };
    EXPECT_EQ(statusOf(200, "", {}), "none");
    EXPECT_EQ(statusOf(200, "", SessionStatus::KickedByAdmin), "KickedByAdmin");
    // The number has no name in the enumeration, so ToText() gives the bare "24". An unknown
    // status has to reach the caller as it came instead of being dropped or replaced.
    EXPECT_EQ(statusOf(200, "", static_cast<SessionStatus>(24)), "24");
    // An HTTP error doesn't hide the message: as long as the body can be read, its own status is
    // what counts. The line after it shows that parameters behind the media type are tolerated as
    // well.
    EXPECT_EQ(statusOf(500, "", SessionStatus::NoCapacity), "NoCapacity");
    EXPECT_EQ(statusOf(200, "; charset=utf-8", SessionStatus::Banned), "Banned");
    EXPECT_FALSE(device.preferences->HasKey("korrin.identities"));  // none of them brought a token
}

TEST_F(IdentityManagerTest, FailsWithoutAnAnswerThatItCanRead) {
    // The message carries a token, so a manager that used the body in spite of the fault would
    // leave a trace in Stored(). The cases spoil the content type, the transfer, the length or the
    // last byte; the type is compared with its case, which is why the capitalised one is refused.
    const std::string body =
        Records::ToBytes(LoginResponse{.linked_identifiers = {{ProviderType::InstallationId, "id", "secret"}}});
    const std::vector<std::pair<ServiceAnswer, std::string>> cases{
        {{.contentType = "text/html", .body = body}, "Content-Type: text/html not recognized as protobuf"},
        {{.contentType = ""}, "Content-Type:  not recognized as protobuf"},
        {{.contentType = "Application/X-Protobuf", .body = body},
         "Content-Type: Application/X-Protobuf not recognized as protobuf"},
        {{.body = body, .isCut = true}, "No reply from 127.0.0.1"},
        {{.body = body + std::string(1 << 20, '\0')}, "the reply is longer than allowed"},
        {{.body = body.substr(0, body.size() - 1)}, ""},  // the decoder's own words
    };
    for (const auto& [answer, message] : cases) {
        service.Enqueue("/api/login", answer);
        const std::string failure = FailureOf(NewManager()->Login({}));
        EXPECT_THAT(failure, HasSubstr(message));
        // The wording of a decoding error isn't fixed by this test, so for the shortened body it
        // is this check that tells a failure from a success.
        EXPECT_NE(failure, "none");
        EXPECT_THAT(failure, testing::Not(HasSubstr(Secret)));
        EXPECT_EQ(Stored(), "");
    }
}

TEST_F(IdentityManagerTest, ALoginCanBeCancelled) {
    for (const bool byDispose : {false, true}) {
        // An hour is far longer than the test waits, so the login can't end by being answered.
        // Only the cancellation can end it.
        service.Enqueue("/api/login", {.delay = 1h});
        std::stop_source cancel;
        const auto manager = NewManager();
        const auto login = manager->Login({}, cancel.get_token());
        // The service keeps its requests over both rounds, and byDispose adds 0 in the first and 1
        // in the second: the loop waits for 1 request, then for 2. Cancelling earlier would test a
        // login that was never sent.
        ASSERT_TRUE(MainLoop::Current()->PumpUntil([&] { return RequestCount() == 1u + byDispose; }));
        EXPECT_FALSE(login.Done());
        if (byDispose)
            manager->Dispose();
        else
            cancel.request_stop();
        EXPECT_THROW(PumpUntilDone(login), Cancelled);
    }
}

// The keys and the session of the reply open the connection to the game server.
TEST_F(IdentityManagerTest, ALoginLeadsToTheGameServer) {
    LocalServer::GamePeer server;
    const auto session = server.AddSession();
    // The address is given as four raw bytes, 127.0.0.1. The length 4 is needed because the
    // literal contains zeros, at the first of which a string made from the pointer alone would
    // end.
    service.Enqueue("/api/login", Reply(LoginResponse{.connection_params = Protobuf::Shared::ConnectionParams{
                                                          .ip_addresses = {std::string("\x7F\0\0\1", 4)},
                                                          .port = session.IPEndPoint.Port(),
                                                          .client_secret = session.ClientSecret,
                                                          .server_secret = session.ServerSecret,
                                                          .session_id = session.SessionID}}));
    hidden.push_back(session.ClientSecret);
    hidden.push_back(session.ServerSecret);

    using Marlis::ClientTransport::BLPConnection;
    BLPConnection connection({}, false, 30, 15, LogLevel::Trace);
    connection.BeginConnect(Client::LoginExt::GetConnectParams(PumpUntilDone(NewManager()->Login({}))));
    // Client and server run on this one thread and move on only when updated. Each turn of the
    // wait therefore updates both, or one would wait in vain for the other's part of the exchange.
    EXPECT_TRUE(MainLoop::Current()->PumpUntil([&] {
        connection.Update();
        server.Update();
        return connection.State() == BLPConnection::ConnState::Established;
    }));
}

// ---- managers that come and go ----

TEST_F(IdentityManagerTest, NeedsDifferentProviders) {
    const auto failure = [this](Providers providers) {
        IdentityManagerSettings settings = Settings();
        settings.providers = std::move(providers);
        try {
            // Only the constructor is under test, so the manager may live on the stack here. An
            // operation begun on it would need a shared_ptr to it.
            IdentityManager manager(settings);
        } catch (const ArgumentError& error) {
            return std::string(error.what());
        }
        return std::string();
    };
    EXPECT_EQ(failure({}), "At least one identity provider is required");
    EXPECT_EQ(failure({nullptr}), "An identity provider is missing");
    const auto installation = std::make_shared<InstallationIdentityProvider>(0);
    EXPECT_THAT(failure({installation, installation}), HasSubstr("InstallationId"));
}

TEST_F(IdentityManagerTest, StartsAnewWhenTheStoredIdentitiesAreDamaged) {
    // The first text can't be Base64, since neither the space nor the exclamation mark belongs to
    // its alphabet. The second has the form of Base64, so the fault shows only when the bytes
    // behind it are read. Both must lead to a manager without identities, whose next login
    // replaces the damaged entry.
    for (const std::string damaged : {"no Base64!", "Cv8="}) {
        device.preferences->SetText("korrin.identities", damaged);
        service.Enqueue("/api/login",
                        Reply(LoginResponse{.linked_identifiers = {{ProviderType::InstallationId, {}, "secret 1"}}}));
        const auto manager = NewManager();
        EXPECT_FALSE(manager->HasLinkedIdentifiers());
        PumpUntilDone(manager->Login({}));
        EXPECT_EQ(Stored(), "InstallationId  secret 1");
    }
}

// Answers when the test says so.
struct SlowHttp : IHttpClient {
    TaskSource<HttpReply> answer;
    // The stop token is ignored, so a cancellation must take effect in the manager itself and
    // can't be owed to the client. One source serves every request: after Answer() a later request
    // finds its reply already there.
    Task<HttpReply> Send(HttpRequest, std::stop_token) override { return answer.Get(); }
    void Answer(std::string body) const {
        answer.Set(std::make_shared<HttpResponse>(HttpResponse{
            .status = 200, .headers = {{"Content-Type", "application/x-protobuf"}}, .body = std::move(body)}));
    }
};

// Both parameters are taken by value, because the detached coroutine outlives the call and has to
// keep the task and the manager itself.
Task<> DisposeWhenAnswered(Task<HttpReply> answer, std::shared_ptr<IdentityManager> manager) {
    co_await answer;
    manager->Dispose();
}

// The answer is there when the manager is disposed of, and its request has heard it or not.
TEST_F(IdentityManagerTest, ADisposedManagerChangesNothing) {
    using Operation = std::function<std::string(IdentityManager&)>;
    const std::vector<std::pair<std::string, Operation>> operations{
        {Records::ToBytes(LoginResponse{.linked_identifiers = {{ProviderType::Facebook, "f-1", "secret old"}}}),
         [](IdentityManager& manager) { return FailureOf(manager.Login({})); }},
        {Records::ToBytes(LinkResponse{.status = LinkStatus::Success, .auth_token = "secret old"}),
         [](IdentityManager& manager) {
             return FailureOf(manager.LinkProviderAsync(ProviderType::GooglePlay, 7, {}, {}));
         }},
        {"",
         [](IdentityManager& manager) { return FailureOf(manager.UnlinkProviderAsync(ProviderType::Facebook, 7)); }},
    };
    // Runs each operation twice. i / 2 picks the operation and i % 2 the moment of the disposal: i
    // = 3 is the linking, disposed of after its request has heard the answer.
    for (std::size_t i = 0; i != 2 * operations.size(); ++i) {
        const auto& [body, run] = operations[i / 2];
        const bool isHeard = i % 2 == 1;
        SignIntoGooglePlay();
        const auto http = std::make_shared<SlowHttp>();
        IdentityManagerSettings settings = Settings();
        settings.httpClient = http;
        // The manager reads "secret 1" when it is made, and only then does the storage change to
        // "secret 2". In this order a save by the old manager would show, since it would put its
        // own outdated view over the newer token.
        Store({{"Facebook", {"f-1", "secret 1"}}});
        const auto manager = std::make_shared<IdentityManager>(settings);
        Store({{"Facebook", {"f-1", "secret 2"}}});  // by the next manager

        // When it is to be heard, a second waiter on the same answer disposes of the manager, so
        // the request is resumed before the disposal while the operation still has work to do.
        // Otherwise Dispose() follows Answer() in the same turn, before a waiting coroutine has
        // run.
        const auto end = [&] {
            if (isHeard) Detach(DisposeWhenAnswered(http->answer.Get(), manager), "test");
            http->Answer(body);
            if (!isHeard) manager->Dispose();
        };
        // Has to be posted before run(), which doesn't return until its operation has ended and
        // would otherwise wait for an answer that nobody gives.
        MainLoop::Current()->Post(end);
        EXPECT_EQ(run(*manager), "cancelled") << i;
        EXPECT_EQ(Stored(), "Facebook f-1 secret 2") << i;
        // The client would answer this login at once, as its reply is already set. It is the
        // disposal alone that makes it end as cancelled.
        EXPECT_EQ(FailureOf(manager->Login({})), "cancelled");
    }
}

TEST_F(IdentityManagerTest, NothingComesOfWhatIsCancelled) {
    const auto http = std::make_shared<SlowHttp>();
    IdentityManagerSettings settings = Settings();
    settings.httpClient = http;
    const auto manager = std::make_shared<IdentityManager>(settings);
    std::stop_source cancel;
    const auto login = manager->Login({}, cancel.get_token());
    const LoginResponse reply{.linked_identifiers = {{ProviderType::InstallationId, {}, "secret 1"}}};
    // The loop isn't pumped between the answer and the cancellation, so the login finds both when
    // it goes on. The cancellation wins: the token in the reply is not stored.
    http->Answer(Records::ToBytes(reply));  // but nobody has heard it yet
    cancel.request_stop();
    EXPECT_EQ(FailureOf(login), "cancelled");
    EXPECT_EQ(Stored(), "");

    // The token was stopped before the call. The linking has to notice that before it opens the
    // sign-in dialog, not only before it asks the service.
    const auto linking = manager->LinkProviderAsync(ProviderType::Facebook, 7, {}, {}, cancel.get_token());
    EXPECT_EQ(FailureOf(linking), "cancelled");
    EXPECT_TRUE(device.facebook->logins.empty()) << "the player was asked";
}

// ---- starting the providers ----

TEST_F(IdentityManagerTest, FollowsACancelledStartUpWithASingleOne) {
    const auto manager = NewManager();
    std::stop_source cancel;
    const auto first = manager->InitializeAsync(cancel.get_token());
    const auto givenUp = manager->InitializeAsync(cancel.get_token());
    const auto second = manager->InitializeAsync();
    const auto third = manager->InitializeAsync();
    // Two of the providers start without waiting, so they are ready before the loop was ever
    // pumped. Google Play has no queued answer and holds up all four tasks.
    EXPECT_EQ(StateOf(*manager), "Loaded Loading Loaded");

    cancel.request_stop();
    const auto answer = [this](bool succeeded) {
        // The callback is taken out before it is called, because the call may lead to the next
        // sign-in, which leaves a new one in the same place. Clearing it afterwards would lose
        // that one.
        std::exchange(device.playGames->waiting, {})(succeeded, "");
        while (MainLoop::Current()->Pump()) {
        }
    };
    answer(false);  // the player isn't asked any more
    EXPECT_TRUE(first.Done() && givenUp.Done());
    EXPECT_FALSE(second.Done() || third.Done());
    EXPECT_THAT(device.playGames->signIns, ElementsAre(true, true));
    EXPECT_THAT(log, testing::Contains("loading provider GooglePlay cancelled"));

    answer(false);
    answer(false);
    EXPECT_TRUE(second.Done() && third.Done());
    // The list holds true for an attempt without a dialog and false for one that asks the player.
    // The cancelled start-up made the first attempt only; its single successor made the second,
    // was refused, and then asked. A start-up of its own for the third call would have added more
    // entries. Refused by the player, the provider still counts as loaded.
    EXPECT_THAT(device.playGames->signIns, ElementsAre(true, true, false));
    EXPECT_EQ(StateOf(*manager), "Loaded Loaded Loaded");
}

// Nobody waits for the player's answer any more, but it comes.
TEST_F(IdentityManagerTest, ACancelledStartUpHasNotSucceeded) {
    SignIntoGooglePlay();
    device.playGames->answers = {{false, ""}};  // and then the dialog opens
    const auto manager = NewManager();
    std::stop_source cancel;
    const auto starting = manager->InitializeAsync(cancel.get_token());
    cancel.request_stop();
    std::exchange(device.playGames->waiting, {})(true, "");
    PumpUntilDone(starting);
    // The start-up ends without a failure, but the late yes doesn't make it Loaded. Pending is
    // what lets a later InitializeAsync() try again.
    EXPECT_EQ(StateOf(*manager), "Loaded Pending Loaded");
}

TEST_F(IdentityManagerTest, ADisposedManagerAsksThePlayerNothing) {
    const auto manager = NewManager();
    const auto starting = manager->InitializeAsync();
    manager->Dispose();
    device.playGames->waiting(false, "");
    PumpUntilDone(starting);
    EXPECT_THAT(device.playGames->signIns, ElementsAre(true));
}

TEST_F(IdentityManagerTest, ADisposedManagerDoesNotAskToLink) {
    // Both refusals are used up by the start-up, one by the silent attempt and one by the dialog.
    // The linking then finds the queue empty, so its silent attempt stays open until the manager
    // has been disposed of. The refusal after that must not be followed by a dialog.
    device.playGames->answers = {{false, ""}, {false, ""}};
    const auto manager = NewManager();
    PumpUntilDone(manager->InitializeAsync());
    device.playGames->signIns.clear();
    const auto linking = manager->LinkProviderAsync(ProviderType::GooglePlay, 7, {}, {});
    manager->Dispose();
    std::exchange(device.playGames->waiting, {})(false, "");
    EXPECT_EQ(FailureOf(linking), "cancelled");
    EXPECT_THAT(device.playGames->signIns, ElementsAre(true));
}

// The player's own answer may take its time, a service's may not.
TEST_F(IdentityManagerTest, GoesOnWithoutAServiceThatNeverAnswers) {
    TestClock time;
    const ClockReplacement replaced(time);
    // Plays up to a minute in steps of one second. The pump after each step lets the coroutines go
    // on and set new timers, which a single step of 60 seconds would leave unserved. The result
    // tells whether the task ended within that time.
    const auto wait = [&](const Task<>& task) {
        for (int second = 0; second < 60 && !task.Done(); ++second) {
            time.Step(1s);
            MainLoop::Current()->Pump();
        }
        return task.Done();
    };
    const auto manager = NewManager();
    EXPECT_TRUE(wait(manager->InitializeAsync()));
    EXPECT_EQ(StateOf(*manager), "Loaded NotAvailable Loaded");
    EXPECT_THAT(device.playGames->signIns, ElementsAre(true));

    device.playGames->answers = {{false, ""}};  // and then the dialog opens
    // The silent attempt is refused at once and the dialog is left open. The same minute that
    // ended the start-up above must not end this one.
    EXPECT_FALSE(wait(NewManager()->InitializeAsync()));
}

TEST_F(IdentityManagerTest, LeavesOutAProviderThatDoesNotStart) {
    SignIntoGooglePlay();
    device.facebook->canInitialise = false;
    service.Enqueue("/api/login", Reply(LoginResponse{}));
    const auto manager = NewManager();
    PumpUntilDone(manager->InitializeAsync());
    // Facebook would start now, but a failed start is final for InitializeAsync(), unlike a
    // cancelled one, which begins anew.
    device.facebook->canInitialise = true;
    PumpUntilDone(manager->InitializeAsync());  // it is not tried again
    EXPECT_EQ(StateOf(*manager), "Loaded Loaded NotAvailable");
    EXPECT_THAT(log, testing::Contains("loading provider Facebook failed: Failure: FB init failed"));
    PumpUntilDone(manager->Login({}));
    EXPECT_EQ(Request<LoginRequest>(0).identifiers.size(), 2u);
}

// A platform may call long after the login.
TEST_F(IdentityManagerTest, PassesOnThatADialogCoversTheGame) {
    auto manager = NewManager();
    int pauses = 0;
    manager->FakePause = [&] { ++pauses; };
    PumpUntilDone(manager->LinkProviderAsync(ProviderType::Facebook, 7, {}, {}));
    device.facebook->hide(false);
    EXPECT_EQ(pauses, 2);
    // The linking has ended, so this lets go of the last reference to the manager while the
    // platform still holds its callback. The count staying at 2 shows that the callback finds the
    // manager gone and does nothing.
    manager.reset();
    device.facebook->hide(false);
    EXPECT_EQ(pauses, 2);
}

// The device's account was changed between two runs: a token stays with the identity for which it was given.
TEST_F(IdentityManagerTest, KeepsATokenWithItsIdentity) {
    Store({{"InstallationId", {"", "secret 1"}}, {"GooglePlay", {"g-old", "secret 2"}}});
    const auto manager = NewManager();
    service.Enqueue("/api/login",
                    Reply(LoginResponse{.linked_identifiers = {{ProviderType::GooglePlay, "g-old", "secret 3"}}}));
    // The request leaves with the stored pair for "g-old" before the provider has a user. By the
    // time the reply is stored the provider has "g-1", so the new token must be filed by the id in
    // the reply and not by the provider's current one.
    const auto login = manager->Login({});
    SignIntoGooglePlay();  // as "g-1", while the answer is on its way
    PumpUntilDone(manager->InitializeAsync());
    PumpUntilDone(login);
    EXPECT_EQ(Stored(), "InstallationId  secret 1, GooglePlay g-old secret 3");

    service.Enqueue("/api/unlinkidentity", {});
    EXPECT_TRUE(PumpUntilDone(manager->UnlinkProviderAsync(ProviderType::GooglePlay, 7)));
    // The provider could only prove "g-1", which is not what the service has linked. So the stored
    // id goes out with its own token and without the provider's verification.
    const auto unlinked = Request<UnlinkRequest>(1).identifier;
    EXPECT_EQ(unlinked->auth_id, "g-old");
    EXPECT_EQ(unlinked->auth_token, "secret 3");
    EXPECT_EQ(unlinked->verification.index(), 0u);
}

TEST_F(IdentityManagerTest, AFullDiskKeepsOutNobodyWhoIsKnown) {
    const LoginResponse reply{.linked_identifiers = {{ProviderType::InstallationId, {}, "secret new"}}};
    for (const bool isKnown : {false, true}) {
        Store({});
        if (isKnown) Store({{"InstallationId", {"", "secret 1"}}});
        // The result isn't needed. The call asks for the installation's id while the device's
        // folder is still in its place.
        InstallationText();
        const auto manager = NewManager();
        service.Enqueue("/api/login", Reply(reply));
        // With the folder moved away the new token can't be saved. The manager was made before
        // that, so it has read what was stored.
        std::filesystem::rename(device.folder.Path(), device.folder.Path() + ".away");
        // A login whose token can't be saved succeeds only for a player who already had one
        // stored: the failure text is "none" in the second round and something else in the first.
        EXPECT_EQ(FailureOf(manager->Login({})) == "none", isKnown);
        std::filesystem::rename(device.folder.Path() + ".away", device.folder.Path());
    }
}

// ---- linking ----

// A sign-in works once, so the second request would be refused, and cost the token that the first has brought.
TEST_F(IdentityManagerTest, LinksOnceHoweverOftenItIsAsked) {
    SignIntoGooglePlay();
    service.Enqueue("/api/linkidentity", Reply(LinkResponse{.status = LinkStatus::Success, .auth_token = "secret 2"}));
    const auto manager = NewManager();
    const auto link = [&] { return manager->LinkProviderAsync(ProviderType::GooglePlay, 7, {}, {}); };
    // Both are begun before the loop is pumped, so they overlap. The second waits for the first to
    // finish its change, then finds the provider linked and succeeds without a request; only one
    // sign-in and one answer are there to be used.
    const auto first = link(), second = link();
    EXPECT_EQ(Describe(PumpUntilDone(first)), "linked");
    EXPECT_EQ(Describe(PumpUntilDone(second)), "linked");
    EXPECT_EQ(RequestCount(), 1u);
    EXPECT_EQ(Stored(), "GooglePlay g-1 secret 2");
}

// Each begins with a token that the service refused to take back: still stored, but no longer used.
TEST_F(IdentityManagerTest, LinksAnIdentity) {
    const LinkResponse success{.status = LinkStatus::Success, .auth_token = "secret new"};
    LinkResponse relogin = success;
    relogin.login_required = true;
    // The answer, the result and what is stored afterwards. Only a success leaves an entry for
    // Google Play. After the other answers even the old token is gone from the storage, and a
    // token that comes with a refusal or an unknown status is not taken.
    const std::vector<std::tuple<LinkResponse, std::string, std::string>> cases{
        {success, "linked", "InstallationId  secret 1, GooglePlay g-1 secret new"},
        {relogin, "relogin", "InstallationId  secret 1, GooglePlay g-1 secret new"},
        {{.status = LinkStatus::Conflict, .conflicting_accounts = {{.player_name = "Bo"}}},
         "conflict with Bo",
         "InstallationId  secret 1"},
        {{.status = LinkStatus::BadIdentifier, .auth_token = "secret"}, "bad identifier", "InstallationId  secret 1"},
        {{.status = static_cast<LinkStatus>(9), .auth_token = "secret"}, "unknown error", "InstallationId  secret 1"},
    };
    for (const auto& [answer, result, stored] : cases) {
        Store({{"InstallationId", {"", "secret 1"}}, {"GooglePlay", {"g-1", "secret 2"}}});
        SignIntoGooglePlay();
        const auto manager = NewManager();
        service.Enqueue("/api/unlinkidentity", {.status = 500});
        EXPECT_FALSE(PumpUntilDone(manager->UnlinkProviderAsync(ProviderType::GooglePlay, 7)));
        // The requests pile up over the rounds, so the last one is the one just sent. The provider
        // is signed in with the stored id here, and its own proof goes out; once it has signed
        // out, as in UnlinksAnIdentity, the token is sent instead.
        EXPECT_NE(Request<UnlinkRequest>(RequestCount() - 1).identifier->verification.index(), 0u) << "no proof";
        EXPECT_EQ(StateOf(*manager), "Pending+ Loaded Pending");
        EXPECT_EQ(Stored(), "InstallationId  secret 1, GooglePlay g-1 secret 2");

        // The start-up for the unlinking has used up the first answer, and the linking signs in
        // once more.
        SignIntoGooglePlay();
        service.Enqueue("/api/linkidentity", Reply(answer));
        const auto linking =
            manager->LinkProviderAsync(ProviderType::GooglePlay, 7, 7, ConflictResolutionBehavior::NoAction);
        EXPECT_EQ(Describe(PumpUntilDone(linking)), result);
        EXPECT_EQ(Stored(), stored);
    }

    // The request of the last round. The installation vouches for the player with a proof of its
    // own although a token is stored for it. Google Play appears only as the new identity, because
    // after the refused unlinking it no longer counts as linked.
    const LinkRequest expected{
        .player_id = 7,
        .existing_identifiers = {{.provider_type = ProviderType::InstallationId,
                                  .auth_id = "",
                                  .verification = InstallationText()}},
        .new_identifier = Identifier{.provider_type = ProviderType::GooglePlay,
                                     .auth_id = "g-1",
                                     .verification = GooglePlayRequest{"secret code", "korrin.test"}},
        .preferred_user_id = 7};
    EXPECT_EQ(service.Requests().back().body, Records::ToBytes(expected));
}

TEST_F(IdentityManagerTest, AsksTheServiceOnlyWithANewIdentity) {
    Store({{"GooglePlay", {"g-1", "secret 2"}}});
    device.facebook->login.isCancelled = true;
    IdentityManagerSettings settings = Settings();
    settings.providers.pop_back();
    const auto link = [](IdentityManager& manager, ProviderType type) {
        return Describe(PumpUntilDone(manager.LinkProviderAsync(type, 7, {}, {})));
    };
    SignIntoGooglePlay();
    const auto withoutFacebook = std::make_shared<IdentityManager>(settings);
    // The stored token makes this a success at once. The count of 0 requests at the end covers
    // this call too.
    EXPECT_EQ(link(*withoutFacebook, ProviderType::GooglePlay), "linked");
    EXPECT_EQ(link(*withoutFacebook, ProviderType::Facebook), "not available");
    EXPECT_THAT(log, testing::Contains("attempted to load provider Facebook but it's not available"));

    EXPECT_EQ(link(*NewManager(), ProviderType::Facebook), "unknown error");
    EXPECT_EQ(log.back(), "Facebook sign-in failed: Failure: FB.LogInWithReadPermission: Cancelled");
    // The manager before this one has already initialised Facebook on the device. Both flags have
    // to be cleared, or the new manager would find it running and never meet the failure.
    device.facebook->isInitialised = device.facebook->canInitialise = false;
    EXPECT_EQ(link(*NewManager(), ProviderType::Facebook), "not available");
    EXPECT_EQ(RequestCount(), 0u);
}

// Also when the provider itself has lost it meanwhile.
TEST_F(IdentityManagerTest, UnlinksAnIdentity) {
    Store({{"InstallationId", {"", "secret 1"}}});
    SignIntoGooglePlay();
    service.Enqueue("/api/linkidentity", Reply(LinkResponse{.status = LinkStatus::Success, .auth_token = "secret 2"}));
    // A login would reject this content type. Unlinking doesn't need a message in the answer, so
    // plain text is as good as anything.
    service.Enqueue("/api/unlinkidentity", {.contentType = "text/plain", .body = "done"});
    const IdentityManagerSettings settings = Settings();
    const auto manager = std::make_shared<IdentityManager>(settings);
    PumpUntilDone(manager->LinkProviderAsync(ProviderType::GooglePlay, 7, {}, {}));
    EXPECT_EQ(Stored(), "InstallationId  secret 1, GooglePlay g-1 secret 2");
    // Goes to the provider directly, past the manager, which shares this object through the
    // settings. The manager still holds the id and the token and has to unlink with those.
    PumpUntilDone(settings.providers[1]->Signout({}));

    for (int i = 0; i < 2; ++i)  // the second time there is nothing to do
        EXPECT_TRUE(PumpUntilDone(manager->UnlinkProviderAsync(ProviderType::GooglePlay, 7)));
    EXPECT_EQ(Stored(), "InstallationId  secret 1");
    // One sign-out is the test's own, so the two unlinkings add just one between them.
    EXPECT_EQ(device.playGames->signOuts, 2);

    const UnlinkRequest expected{
        .player_id = 7,
        .identifier =
            Identifier{.provider_type = ProviderType::GooglePlay, .auth_id = "g-1", .auth_token = "secret 2"}};
    ASSERT_EQ(RequestCount(), 2u);
    EXPECT_EQ(service.Requests()[1].body, Records::ToBytes(expected));

    // A provider that could not be started gets another chance with it.
    Store({{"Facebook", {"f-1", "secret 3"}}});
    device.facebook->canInitialise = false;
    service.Enqueue("/api/unlinkidentity", {});
    const auto next = NewManager();
    EXPECT_TRUE(PumpUntilDone(next->UnlinkProviderAsync(ProviderType::Facebook, 7)));
    // Facebook never started, yet the unlinking succeeded with the stored token and leaves it as
    // Loaded, without the plus sign. Left at NotAvailable it would stay shut out for this manager.
    // The other two are still Pending, since unlinking starts only the provider that it concerns.
    EXPECT_EQ(StateOf(*next), "Pending Pending Loaded");
}

}  // namespace
}  // namespace Korrin::Login
