/*
 * Checks how LS chooses its language, finds a text by its key and fills in placeholders. The tests
 * work on global state, namely the culture, the preferences of a test device and the loaded
 * configuration. Load stands in for the server by beginning a game with a given table of texts.
 */
#include "Client/core/LS.h"

#include <gtest/gtest.h>

#include "Client/core/TestState.h"
#include "Platform/device/FakeDevice.h"
#include "Platform/scene/Culture.h"
#include "Platform/scene/TestStage.h"
#include "Platform/scene/templates/Resources.h"

namespace Korrin::Client {
namespace {

struct LSTest : testing::Test {
    // Members outlive this body, so device and stage still exist here. The culture is set before
    // Init, which reads it.
    ~LSTest() override {
        Core::StartReload();
        Core::BeginGame({});
        Platform::Culture::SetCurrent("en_GB");
        LS::Init();
    }
    static void Load(Rules::ConfigTexts texts) {
        Rules::ConfigTables tables;
        tables.Language = std::move(texts);
        Core::SetPlayer(std::make_shared<Rules::Player>(1));
        Core::BeginGame(Rules::Config(std::move(tables)));
        Core::ReloadComplete();
    }
    Platform::TestDevice device;
    Platform::TestStage stage;
};

TEST_F(LSTest, ChoosesTheLanguage) {
    struct Case {
        std::string device, stored, expected;
    };
    // A stored choice wins over the device and is taken as it is, even the unknown "xx". Without
    // one the device's language counts, and "ja" and "C" fall back to English.
    for (const Case& c : {Case{"de_AT", "", "de"}, Case{"ja_JP", "", "en"}, Case{"C", "", "en"},
                          Case{"de_AT", "it", "it"}, Case{"en_GB", "xx", "xx"}}) {
        Platform::Culture::SetCurrent(c.device);
        // Removes what the previous case stored, as it would win over the culture.
        device.preferences->DeleteKey("korrin.client.current_lc");
        if (!c.stored.empty()) device.preferences->SetText("korrin.client.current_lc", c.stored);
        LS::Init();
        EXPECT_EQ(LS::GetLanguage(), c.expected) << c.device << c.stored;
    }
    LS::SetLanguage("fr");
    LS::Init();
    EXPECT_EQ(LS::GetLanguage(), "fr");
}

TEST_F(LSTest, FindsTextsBeforeAndAfterTheLoad) {
    struct Case {
        std::string key, before, after;
    };
    // A loaded text wins over the one in the assets, and a key without a text comes back itself.
    // In test.lines the halves D83D and DE00 join to 0x10000 + 0x3D * 0x400 + 0x200 = 0x1F600,
    // four bytes in UTF-8. Incomplete escapes stay as written.
    const Case cases[]{
        {"Reload", "Reload", "Reload"},
        {"", "", ""},
        {"7.5", "7.5", "7.5"},
        {"ui.generic_popup.status.title", "That doesn't work", "No"},
        {"ui.generic_popup.exit_game.title", "Leave the game?", "Leave the game?"},  // which the server lacks
        {"ui.unknown", "ui.unknown", "ui.unknown"},
        {"test.lines", "test.lines", "one\ntwo\tthree \\ \xC3\xA4 \xF0\x9F\x98\x80"},
        {"test.cut", "test.cut", "at the end \\"},
        {"test.half", "test.half", "half \\uD83D of it"},
        {"test.short", "test.short", "short \\u00e"},
    };
    Platform::Resources::SetFolder("Assets");
    for (const Case& c : cases) EXPECT_EQ(LS::Get(c.key), c.before);
    // Get already finds this text in the assets, but the key counts as present only after the
    // load.
    EXPECT_FALSE(LS::HasLocalizationKey("ui.generic_popup.status.title"));

    Load({{"ui.generic_popup.status.title", "No"},
          {"test.lines", R"(one\ntwo\tthree \\ \u00e4 \uD83D\uDE00)"},
          {"test.cut", "at the end \\"},
          {"test.half", "half \\uD83D of it"},
          {"test.short", "short \\u00e"}});
    for (const Case& c : cases) EXPECT_EQ(LS::Get(c.key), c.after);
    EXPECT_TRUE(LS::HasLocalizationKey("ui.generic_popup.status.title"));
}

TEST_F(LSTest, FillsPlaceholdersOrGivesNothing) {
    Load({{"a.both", "{1} of {0}"},
          {"a.format", "{0:N0} left, {{really}}"},
          {"a.wide", "[{0,4}]"},
          {"a.beyond", "{1}"},
          {"a.open", "{0"}});
    EXPECT_EQ(LS::Format("a.both", 7, "Ada"), "Ada of 7");
    EXPECT_EQ(LS::Format("a.format", 1200), "1200 left, {really}");
    EXPECT_EQ(LS::Format("a.wide", 12), "[  12]");
    EXPECT_EQ(LS::Format("a.beyond", 1), "");
    EXPECT_EQ(LS::Format("a.open", 1), "");
    // Without arguments the text is not parsed, so the open brace that gave an empty text above
    // comes back unchanged.
    EXPECT_EQ(LS::Format("a.open"), "{0");
}

}  // namespace
}  // namespace Korrin::Client
