// What a player sees when something is broken: as little as possible.
#include <filesystem>
#include <fstream>
#include <random>

#include "Client/play/Journey.h"
#include "Platform/scene/templates/Resources.h"

namespace Korrin::Client {
namespace {

void Write(const std::string& file, const std::string& content) { std::ofstream(file, std::ios::binary) << content; }

class Broken : public Journey {
protected:
    // The game's files, for a test that damages them.
    std::string CopyAssets() {
        const std::string copy = device.folder / "Assets";
        std::filesystem::copy("Assets", copy, std::filesystem::copy_options::recursive);
        return copy;
    }
};

TEST_F(Broken, CacheIsFetchedAgain) {
    Start();
    const std::string cache = device.folder / "config.bin";
    const auto size = std::filesystem::file_size(cache);
    std::mt19937 random(3);
    std::string noise(size, ' ');
    for (char& byte : noise) byte = static_cast<char>(random());
    for (const std::string& content : {std::string(), std::string(40, '\0'), noise}) {
        Close();
        Write(cache, content);
        Start();
        EXPECT_EQ(std::filesystem::file_size(cache), size);
    }
}

// The installation's identity is lost with them. The old file stays for whoever can read it.
TEST_F(Broken, PreferencesBeginANewGame) {
    Start();
    const std::int64_t player = Core::Player().Id();
    Close();
    const std::string file = device.folder / "preferences.json";
    Write(file, "{ damaged");
    *device.preferences = Platform::FilePreferences(file);
    ExpectError("The preferences were damaged");
    Start();
    EXPECT_NE(Core::Player().Id(), player);
    EXPECT_TRUE(std::filesystem::exists(file + ".damaged"));
}

TEST_F(Broken, ScreenLeavesTheRestAlone) {
    Start();
    Close();
    const std::string assets = CopyAssets();
    Write(assets + "/Screens/Settings.json", "{ damaged");
    std::filesystem::remove(assets + "/Screens/DiscordPopup.json");
    ExpectError("Screens/Settings");
    ExpectError("Screens/DiscordPopup");
    Open();
    Platform::Resources::SetFolder(assets);
    UntilInBase();
    for (const char* const button : {"Settings", "Chat"}) {
        hand.Tap(button);
        EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::BaseScreen);
    }
    hand.Tap("Map");
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::MapScreen);
}

TEST_F(Broken, LoadingScreenStillLeadsIntoTheGame) {
    const std::string assets = CopyAssets();
    Write(assets + "/Screens/Loading.json",
          R"({ "name": "Loading", "rect": {}, "with": [{ "is": "LoadingScreen" }] })");
    Open();
    Platform::Resources::SetFolder(assets);
    UntilInBase();
}

}  // namespace
}  // namespace Korrin::Client
