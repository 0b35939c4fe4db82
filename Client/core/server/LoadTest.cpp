#include <filesystem>
#include <thread>

#include "Base/Files.h"
#include "Base/records/Codec.h"
#include "Client/core/Components.h"
#include "Client/core/TestGame.h"
#include "Client/core/state/StateUpdates.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Transport/GuildExt.h"
#include "Engine/Transport/MapExt.h"
#include "Engine/Transport/POIExt.h"
#include "Engine/Transport/PlayerExt.h"
#include "Engine/Transport/contracts/GameMessages.h"
#include "Engine/Transport/contracts/objects/GameConfig.h"

namespace Korrin::Client {
namespace {

using namespace Transport;

struct LoadTest : TestGame {
    LoadTest() : TestGame(AddCoreComponents) {}

    void BeginLoad() {
        Core::StartReload();
        ServerCmds::Load(Core::Player().Id(), login.get_token());
    }
    // The server has answered, and the client hasn't looked yet.
    void LetServerAnswer() {
        for (int i = 0; i < 20; ++i) {
            server.Wait(std::chrono::milliseconds(5));
            server.Update();
        }
    }
    void ExpectFailure() {
        EXPECT_TRUE(Until([] { return BLWScreenManager::TopmostID() == ScreenID::GenericPopup; }));
        EXPECT_FALSE(Core::Ready());
        bool isReloadWanted = false;
        const auto listening = Core::OnReloadWanted.Subscribe([&] { isReloadWanted = true; });
        hand.Tap("Reload");
        EXPECT_TRUE(isReloadWanted);
    }

    bool HasCache() const { return std::filesystem::exists(device.folder / "config.bin"); }
    void Forget() { std::filesystem::remove(device.folder / "config.bin"); }
    void PutOldCache() { ReplaceFile(device.folder / "config.bin", "of somebody else", FileMode::OwnerOnly); }
    std::size_t Downloads() { return server.Http().Requests().size(); }
    std::string ConfigPath() { return server.Http().Requests().back().path; }

    std::stop_source login;
};

TEST_F(LoadTest, TakesTheConfigurationFromTheCacheWhileItHolds) {
    const int resets = StateUpdates::ArmiesResetCount();
    EXPECT_EQ(Downloads(), 1u);
    EXPECT_TRUE(HasCache());
    BeginLoad();
    EXPECT_TRUE(Until(Core::Ready));
    EXPECT_EQ(Downloads(), 1u);
    EXPECT_EQ(StateUpdates::ArmiesResetCount(), resets + 1);
}

TEST_F(LoadTest, HearsNothingUntilTheConfigurationIsThereAndThenAllOfIt) {
    Forget();
    BeginLoad();
    LetServerAnswer();
    const auto& ben = server.World().AddPlayer("Ben", server.World().AddGuild());
    LetServerAnswer();
    EXPECT_TRUE(Until(Core::Ready));
    EXPECT_TRUE(Until([&] { return Core::GameState().Players().Contains(ben.Id()); }));
    EXPECT_TRUE(Core::Map().TryGetPOI(ben.BaseHexPos()));
}

// The player was away while it came. What asks for texts now, and finds none in the next frame, would keep their keys.
TEST_F(LoadTest, BeginsNoGameOnceTheConnectionIsLost) {
    Forget();
    const auto download = ServerCmds::OnDownload.Subscribe([&] {
        while (NetworkManager::HasConnection()) {  // once more where a packet was still waiting to be read
            clock.Sleep(std::chrono::seconds(16));
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
        }
    });
    BeginLoad();
    EXPECT_TRUE(Until([&] { return HasCache(); }));
    EXPECT_FALSE(Core::Ready());
}

TEST_F(LoadTest, EachFailedDownloadIsToldAndTheNextLoadWorks) {
    const std::string path = ConfigPath();
    struct Case {
        std::string name;
        LocalServer::ServiceAnswer answer;
        bool keepsFile;
    };
    const Case cases[]{{"refused", {.status = 500}, true},
                       {"no configuration", {.body = "\xFF\xFF\xFF"}, true},
                       {"cut", {.body = std::string(1000, 'x'), .isCut = true}, true},
                       {"without its sections", {.body = Records::ToBytes(Objects::Config())}, false}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        PutOldCache();
        server.Http().Enqueue(path, c.answer);
        BeginLoad();
        ExpectFailure();
        EXPECT_EQ(HasCache(), c.keepsFile);
        BeginLoad();
        EXPECT_TRUE(Until(Core::Ready));
    }
}

TEST_F(LoadTest, EachReplyThatMakesNoGameIsToldAndTheNextLoadWorks) {
    const std::string url = server.Http().Url() + ConfigPath();
    const ReplyLoad good{.player = PlayerExt::ToTransportFull(Core::Player()),
                         .map = MapExt::ToTransport(Core::Map()),
                         .guilds = GuildExt::GuildsToTransport(Core::GameState()),
                         .server_timestamp = Core::Now(),
                         .config_url = url};
    ReplyLoad noUrl = good, noPlayer = good, noMap = good, unknownMap = good, unknownOwner = good, unknownGuild = good;
    noUrl.config_url = "";
    noPlayer.player.reset();
    noMap.map.reset();
    unknownMap.map->config_id = "m_nowhere";
    const auto base = [](std::int64_t player, std::int64_t guild) {
        return POIExt::ToTransport(
            Rules::POI({.Type = Rules::POI::POIType::PlayerBase, .PlayerId = player, .GuildId = guild}));
    };
    unknownOwner.pois = {base(99, Core::Player().GuildId().value())};
    unknownGuild.pois = {base(Core::Player().Id(), 99)};
    for (const ReplyLoad& bad : {noUrl, noPlayer, noMap, unknownMap, unknownOwner, unknownGuild}) {
        Core::StartReload();
        ServerCmds::OnReplyLoad(bad, {});
        ExpectFailure();
        EXPECT_FALSE(HasCache());
        BeginLoad();
        EXPECT_TRUE(Until(Core::Ready));
    }
}

TEST_F(LoadTest, AnOvertakenLoadIsHeardOfNoMore) {
    Forget();
    server.Http().Enqueue(ConfigPath(), {.status = 500, .delay = std::chrono::milliseconds(300)});
    BeginLoad();
    EXPECT_TRUE(Until([&] { return Downloads() == 2; }));
    login.request_stop();
    login = {};
    BeginLoad();
    network.SetPauseDispatching(false);  // as a new connection would have it
    EXPECT_TRUE(Until(Core::Ready));
    const auto later = std::chrono::steady_clock::now() + std::chrono::milliseconds(400);
    EXPECT_TRUE(Until([&] { return std::chrono::steady_clock::now() > later; }));
    EXPECT_TRUE(Core::Ready());
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::Invalid);
}

}  // namespace
}  // namespace Korrin::Client
