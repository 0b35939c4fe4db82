// The game is lost, in every way and at any moment, and comes back.
#include <filesystem>
#include <random>
#include <thread>

#include "Base/Crypto.h"
#include "Base/records/Codec.h"
#include "Client/Bootstrap.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/play/Journey.h"
#include "CloudSdk/Application.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Transport/ArmyExt.h"
#include "Engine/Transport/POIExt.h"
#include "Engine/Transport/PlayerExt.h"
#include "Engine/Transport/contracts/Pushes.h"
#include "Login/InstallationIdentityProvider.h"

namespace Korrin::Client {
namespace {

using Protobuf::Shared::SessionStatus;

class Reload : public Journey {
protected:
    Reload() { ExpectError("another login attempt canceled this one"); }

    static int CountThreads() {
        const std::filesystem::directory_iterator threads("/proc/self/task");
        return static_cast<int>(std::distance(begin(threads), end(threads)));
    }
    // The server still answers this very client.
    void ExpectAnswer() {
        ServerCmds::SetDefenceHero("u_rambo.1");
        EXPECT_TRUE(ServerCmds::IsSetDefenceHeroPending());
        Until([] { return !ServerCmds::IsSetDefenceHeroPending(); });
        EXPECT_TRUE(Core::Ready());
    }
};

TEST_F(Reload, AtAnyMomentLeavesOneGame) {
    Start();
    const int threads = CountThreads();
    std::mt19937 random(11);
    for (int i = 0; i < 60; ++i) {
        for (unsigned frames = random() % 30; frames > 0; --frames) Step();
        Bootstrap::Instance()->ReloadGame();
    }
    UntilInBase();
    ExpectAnswer();
    Until([&] { return CountThreads() <= threads; });
}

// What asks for texts while there are none would keep their keys.
TEST_F(Reload, BeforeTheFirstSceneIsThere) {
    Open();
    Until([] { return NetworkManager::HasConnection(); });
    bool isFirst = true;
    const auto ready = Core::OnReady.Subscribe([&] {
        if (std::exchange(isFirst, false)) Bootstrap::Instance()->ReloadGame();
    });
    Until([&] { return hand.Sees("Map"); });
}

// Where a reload can begin within something else.
TEST_F(Reload, FromWithinAHandler) {
    Start();
    int count = 0;
    const auto reload = [&] {
        if (count++ == 0) Bootstrap::Instance()->ReloadGame();
    };
    {
        const auto changed = GameStateNotification::When(NotificationType::All, reload);
        ServerCmds::SetDefenceHero("u_rambo.1");
        Until([&] { return count > 0; });
        UntilInBase();
    }
    for (Event<>* const moment : {&Core::OnReady, &NetworkManager::Current().OnConnectionEstablished}) {
        count = 0;
        const Subscription subscription = moment->Subscribe(reload);
        Bootstrap::Instance()->ReloadGame();
        Until([&] { return count == 2; });
        UntilInBase();
    }
    ExpectAnswer();
}

// A refusal that is there before the next frame is not covered by the loading screen.
TEST_F(Reload, ShowsAQuickRefusal) {
    Start();
    const Protobuf::Login::LoginResponse refusal{.status = SessionStatus::Maintenance};
    server->Http().Enqueue("/api/login", {.body = Records::ToBytes(refusal)});  // needs no turn of the server's
    const auto before = server->Http().Requests().size();
    Bootstrap::Instance()->ReloadGame();
    while (server->Http().Requests().size() == before) std::this_thread::yield();
    std::this_thread::sleep_for(100ms);
    Until([&] { return hand.Sees("Under Maintenance"); });
    Step(20);
    EXPECT_TRUE(hand.Sees("Under Maintenance")) << "for a moment only";
    See("Refusal");
}

TEST_F(Reload, AfterFifteenSecondsOfSilence) {
    Start();
    clock.Sleep(16s);
    Until([] { return !Core::Ready(); });
    UntilInBase();
    ExpectAnswer();
}

TEST_F(Reload, WithAServerThatWasGone) {
    Start();
    const std::uint16_t port = server->LoginPort();
    server.reset();
    clock.Sleep(16s);
    ExpectError("Login failed.");
    ExpectError("No reply from");
    Until([&] { return hand.Sees("Our servers are unreachable"); });
    server.emplace(LocalServer::GameServer::Settings{.Port = port});
    hand.Tap("Reload");
    UntilInBase();
    ExpectAnswer();
}

// What ends the game while somebody plays, what he reads then, and the one press that brings him back.
struct End {
    const char* name;
    void (*happens)(PlayedGame&);
    std::string title;
};
void PrintTo(const End& end, std::ostream* out) { *out << end.name; }

void IsKicked(PlayedGame& game, SessionStatus reason) { game.server->Kick(Core::Player().Id(), reason); }

class ReloadWithOnePress : public Reload, public testing::WithParamInterface<End> {};
TEST_P(ReloadWithOnePress, LeadsBack) {
    const auto& [name, happens, title] = GetParam();
    ExpectError("HEROES_NOT_AVAILABLE");
    Start();
    hand.Tap("Map");  // wherever he is
    happens(*this);
    Until([&, title = title] { return hand.Sees(title); });
    See(name);
    hand.Tap("Reload");
    UntilInBase();
    ExpectAnswer();
}
const End ends[]{
    {"AnotherDevice",
     [](PlayedGame& game) {
         const std::string identity = ToBase64(Login::InstallationIdentityProvider::GetInstallationID(0));
         game.server->Login({.identifiers = {{.verification = identity}}});
     },
     "Different device connected"},
    {"Kicked", [](PlayedGame& game) { IsKicked(game, SessionStatus::KickedByAdmin); }, "You have been kicked"},
    {"Maintenance", [](PlayedGame& game) { IsKicked(game, SessionStatus::Maintenance); }, "Under Maintenance"},
    {"RefusedOrder", [](PlayedGame&) { ServerCmds::SetDefenceHero("u_nobody.1"); }, "That doesn't work"},
};
INSTANTIATE_TEST_SUITE_P(Journey, ReloadWithOnePress, testing::ValuesIn(ends),
                         [](const auto& end) { return end.param.name; });

// Who tells of strangers knows more than this client.
TEST_F(Reload, AfterNewsOfSomebodyUnknown) {
    using namespace Transport;
    constexpr std::int64_t stranger = 777;
    ExpectError("invalid guild id: 777");
    ExpectError("invalid player id: 777");
    Start();
    auto mate = PlayerExt::ToTransportPartial(Core::Player());
    mate.guild_id = stranger;
    const auto base = [](auto player, auto guild) {
        return POIExt::ToTransport(Rules::POI(
            {.Type = Rules::POI::POIType::PlayerBase, .HexPos = {4, 4}, .PlayerId = player, .GuildId = guild}));
    };
    const auto march =
        Rules::OutArmy::SettingOut(Rules::OutArmyType::Traveling, Rules::TimePoint(1), Rules::Duration(9));
    const auto hear = [&](const auto& news) {
        server->Say(Core::Player().Id(), news.Opcode, ServerFramework::AnyMessage::Borrowed(news));
        Until([] { return !Core::Ready(); });
        UntilInBase();
        ExpectAnswer();
    };
    hear(MsgUpdatePlayer{.player = mate});
    hear(MsgUpdatePOIs{.pois = {base(Core::Player().Id(), stranger)}});
    hear(MsgUpdatePOIs{.pois = {base(stranger, Core::Player().GuildId())}});
    hear(MsgUpdateArmies{.armies = {ArmyExt::ArmyToTransportFull(Rules::OutArmy(Guid::Random(), stranger, march))}});
}

TEST_F(Reload, AfterADownloadThatFailed) {
    Start();
    std::string path;
    for (const auto& request : server->Http().Requests())
        if (request.path.starts_with("/config/")) path = request.path;
    const LocalServer::ServiceAnswer failures[]{
        {.status = 404}, {.body = "no configuration"}, {.body = ""}, {.body = std::string(1000, 'x'), .isCut = true}};
    for (const auto& failure : failures) {
        Close();
        std::filesystem::remove(device.folder / "config.bin");
        server->Http().Enqueue(path, failure);
        ExpectError("Configuration downloading failed");
        ExpectError("Loading failed");
        Open();
        Until([&] { return hand.Sees("The game can't be loaded"); });
        hand.Tap("Reload");
        UntilInBase();
    }
}

// The cloud library may answer on a thread of its own, and when nobody waits any more.
TEST_F(Reload, WhileTheCloudAnswersElsewhere) {
    Open();
    const std::jthread elsewhere([](const std::stop_token& end) {
        while (!end.stop_requested()) Nimbo::Application::Update();
    });
    for (int i = 0; i < 10; ++i) {
        for (int frames = 0; frames <= 3 * i; ++frames) Step();
        Bootstrap::Instance()->ReloadGame();
    }
    UntilInBase();
    ExpectAnswer();
}

}  // namespace
}  // namespace Korrin::Client
