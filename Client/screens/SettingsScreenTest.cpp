/*
 * Tries the settings and the popups around them as a player would, with simulated fingers in a
 * whole test game. Taps and screen calls go in, and the checks read what came out: the text on
 * screen, the parameters and calls of the sound engine, the stored preferences and the messages
 * that were heard. BLWScreenManager holds which screens are open, so most checks on order ask it
 * for the topmost one. Frames have to pass between an action and its check, which is why steps and
 * waits stand between them.
 */
#include "Client/screens/SettingsScreen.h"

#include "Client/core/GenericPopup.h"
#include "Client/core/TestGame.h"
#include "Client/screens/ChatScreen.h"
#include "Client/screens/Components.h"
#include "Client/screens/HUD.h"
#include "Engine/Core/values/Status.h"
#include "Platform/services/LocalHelpDesk.h"
#include "Platform/services/Services.h"

namespace Korrin::Client {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

struct SettingsScreenTest : TestGame {
    SettingsScreenTest() : TestGame(AddScreenComponents) {}

    static Object& Box(ScreenID id) { return *BLWScreenManager::GetOpenScreen(id)->Owner().Child("Box"); }
};

TEST_F(SettingsScreenTest, VolumesAreHeardWhileTheFingerMovesAndAreThereAfterARestart) {
    constexpr std::string_view preference = "korrin.client.music_volume";
    stage.Create("Audio/SoundEngineAudioManager");
    SettingsScreen::InitVolumeSettings();
    BLWScreenManager::Show(ScreenID::Settings);
    stage.StepSeconds(0.5f);
    EXPECT_FALSE(device.preferences->HasKey(preference));  // nobody has chosen one yet

    // The track in screen coordinates, so that a place on it can be compared with a volume:
    // at(0.25f) lies a quarter of the width from its left edge.
    const Platform::Rect slider = Box(ScreenID::Settings).Child("Music")->Child("Slider")->Rect()->ScreenBounds();
    const auto at = [&](float part) { return Vector2{slider.x + part * slider.width, slider.Center().y}; };
    stage.stage.Inputs().Press(0, at(0.7f));
    stage.Step();
    for (const float part : {0.5f, 0.25f}) {
        stage.stage.Inputs().Move(0, at(part));
        stage.Step();
        // Checked while the finger is still down. The volume has to follow each move, not just the
        // release, and may differ from the finger's place by 0.03.
        EXPECT_NEAR(stage.sound.Parameter("param_volume_music"), part, 0.03f);
    }
    stage.stage.Inputs().Release(0);
    stage.Step();
    const float chosen = stage.sound.Parameter("param_volume_music");
    // The other slider was never touched, so its parameter must not have moved along.
    EXPECT_EQ(stage.sound.Parameter("param_volume_sfx"), 0);  // as the sound engine has it

    // A second reader of the same file: the volume counts as stored only if it was written to
    // disk, and it must be exactly the one that was heard last.
    EXPECT_EQ(Platform::FilePreferences(device.folder / "preferences.json").GetFloat(preference), chosen);
    // Moves the engine away from the chosen volume first. Otherwise the last check would pass even
    // if InitVolumeSettings did nothing.
    stage.sound.SetParameter("param_volume_music", 1);
    SettingsScreen::InitVolumeSettings();
    EXPECT_EQ(stage.sound.Parameter("param_volume_music"), chosen);
}

TEST_F(SettingsScreenTest, LeadsToHelpAndToOthersAndSaysWhatIsNotBuilt) {
    stage.Create("Main/HUD");
    HUD::Instance()->SettingsClicked();
    ShowPicture(stage, "Settings");
    hand.Tap("Language");
    EXPECT_TRUE(hand.Sees("Coming soon."));
    auto& helpDesk = dynamic_cast<Platform::LocalHelpDesk&>(*Platform::Services::Current().helpDesk);
    // Taken right before the tap, so that earlier showings don't count.
    const int shown = helpDesk.timesShown;
    hand.Tap("Help");
    EXPECT_EQ(helpDesk.timesShown, shown + 1);
    hand.Tap("Community");
    ShowPicture(stage, "Community");
    // Emptied so that the one entry expected below can come from this tap alone.
    device.application->opened.clear();
    hand.Tap("Open the chat");
    EXPECT_EQ(device.application->opened.size(), 1u);
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::Settings);

    // The same way without a browser has to end in a message that the player can read, and without
    // a logged error.
    device.application->hasBrowser = false;
    hand.Tap("Community");
    hand.Tap("Open the chat");
    EXPECT_TRUE(hand.Sees("It opens in a web browser, and none was found here."));
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(SettingsScreenTest, WhatIsWrittenIsHeardByAll) {
    std::vector<std::string> heard;
    const auto listening = ServerCmds::OnChatMessage.Subscribe(
        [&](const Transport::MsgChatMessage& message) { heard.push_back(message.text.value_or("")); });
    ChatScreen::Open({.type = Transport::TilloChannelType::Map});
    ShowPicture(stage, "Chat");
    Box(ScreenID::ChatPopup).Child("Line")->Find<Platform::TextField>()->SetText("Hello!");
    hand.Tap("Send");
    // The text comes back as a chat message some time after the tap, so the test waits for it, and
    // then checks that it came exactly once.
    EXPECT_TRUE(Until([&] { return !heard.empty(); }));
    EXPECT_THAT(heard, ElementsAre("Hello!"));
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::Invalid);
}

TEST_F(SettingsScreenTest, EachPopupIsHeardWhenItComesAndWhenItGoes) {
    stage.Create("Audio/SoundEngineAudioManager");
    using enum ScreenID;
    for (const ScreenID popup : {Settings, CreditScreen, LegalScreen, ResourcesBreakdownScreen, ItemsPointOfUse,
                                 ChatPopup, DiscordPopup, SurveyPopup, GenericPopup}) {
        // Without this, the closing sound of the popup before would still be listed, and the check
        // that nothing closes yet would fail from the second popup on.
        stage.sound.ForgetCalls();
        BLWScreenManager::Show(popup);
        stage.StepSeconds(0.5f);
        // Exactly once: a missing sound fails here, and so does one that is posted twice.
        EXPECT_THAT(stage.sound.Calls(), Contains(HasSubstr("post ui_popup_open")).Times(1)) << ToText(popup);
        EXPECT_THAT(stage.sound.Calls(), Not(Contains(HasSubstr("ui_popup_close")))) << ToText(popup);
        BLWScreenManager::Hide(popup);
        stage.StepSeconds(0.5f);
        EXPECT_THAT(stage.sound.Calls(), Contains(HasSubstr("post ui_popup_close")).Times(1)) << ToText(popup);
    }
}

TEST_F(SettingsScreenTest, NoScreenReplacesAMessageThatDemandsAReload) {
    const auto isOnTop = [] { return BLWScreenManager::TopmostID() == ScreenID::GenericPopup; };
    GenericPopup::Open("Another device", "", "reload");
    // A refusal is told in a generic popup too, so it competes for the same place as the message
    // that is already there.
    GenericPopup::TellRefusal(Rules::Status::ARMIES_OUT);
    BLWScreenManager::Show(ScreenID::Settings);
    EXPECT_TRUE(isOnTop());
    BLWScreenManager::Hide(ScreenID::GenericPopup);
    EXPECT_TRUE(isOnTop());
    EXPECT_TRUE(hand.Sees("Another device"));

    // A new login gives in to it.
    BLWScreenManager::HideAllScreens();
    // Plays the part of the loading screen: a bare screen with that ID, announced by hand through
    // the same event that tells of real changes.
    auto* const loading = Object::Create("Loading")->Add<BLWScreen>();
    loading->Init(ScreenID::Loading);
    BLWScreenManager::OnScreenChanged().Raise(loading);
    BLWScreenManager::Show(ScreenID::Settings);
    EXPECT_FALSE(isOnTop());
}

}  // namespace
}  // namespace Korrin::Client
