/*
 * Keeps the music and effects volumes, shows ids and versions, and leads on to other screens.
 * InitVolumeSettings has to load the saved volumes before OnWake puts them on the sliders, or
 * these stand at the default. A moved slider goes through Choose, which applies the value and
 * saves it, while loading only applies it.
 */
#include "Client/screens/SettingsScreen.h"

#include "Base/Errors.h"
#include "Client/core/Core.h"
#include "Client/core/LS.h"
#include "Client/screens/DiscordPopup.h"
#include "Client/screens/HUD.h"
#include "Client/screens/LegalScreen.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Platform/device/Device.h"
#include "Utils/sound/AudioWrapper.h"
#include "Utils/widgets/BLWSlider.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

namespace {

constexpr float Unchosen = 0.7f;  // the sound engine begins with its own

struct Volume {
    std::string_view preference;
    std::string_view parameter;  // of the sound engine
    float value = Unchosen;      // 0 to 1
};
// Shared by all instances of the screen, so a new one finds the volumes as they were last set.
Volume s_music{"korrin.client.music_volume", "param_volume_music"};
Volume s_fx{"korrin.client.fx_volume", "param_volume_sfx"};

Platform::IPreferences& Preferences() { return Platform::Device::Current().Preferences(); }

void Apply(Volume& volume, float value) {
    volume.value = value;
    // The value above is kept even when there is no sound engine to tell, so the slider still
    // shows it.
    if (const auto sound = Brellow::Utils::AudioWrapper::Instance()) sound->SetParameter(volume.parameter, value);
}
void Choose(Volume& volume, float value) {
    Apply(volume, value);
    Preferences().SetFloat(volume.preference, value);
    // Saving comes last: should it fail, the sound and the preference have already changed.
    Guarded("The chosen volume", [] { Preferences().Save(); });
}

}  // namespace

void SettingsScreen::Describe(Description<SettingsScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_playerId", &SettingsScreen::m_playerId);
    is.Field("m_mapId", &SettingsScreen::m_mapId);
    is.Field("m_configHash", &SettingsScreen::m_configHash);
    is.Field("m_configVersion", &SettingsScreen::m_configVersion);
    is.Field("m_clientVersion", &SettingsScreen::m_clientVersion);
    is.Field("m_musicSlider", &SettingsScreen::m_musicSlider);
    is.Field("m_fxSlider", &SettingsScreen::m_fxSlider);
    is.Operation("OnMusicSliderValueChanged", &SettingsScreen::OnMusicSliderValueChanged);
    is.Operation("OnFXSliderValueChanged", &SettingsScreen::OnFXSliderValueChanged);
    is.Operation("HelpClicked", &SettingsScreen::HelpClicked);
    is.Operation("CommunityClicked", &SettingsScreen::CommunityClicked);
    is.Operation("LegalClicked", &SettingsScreen::LegalClicked);
    // One handler serves all these names. A button that gets a screen of its own has to leave this
    // list and be bound by itself.
    for (const auto* later : {"CreditsClicked", "OnAccountClicked", "OnBlockClicked", "OnGameSettingsClicked",
                              "OnLanguagesClicked", "OnNotificationsClicked"})
        is.Operation(later, &SettingsScreen::NotImplementedClicked);
}

// ---- volumes ----

void SettingsScreen::InitVolumeSettings() {
    for (Volume* const volume : {&s_music, &s_fx}) {
        // Without a saved choice the sound engine is not called and keeps its own volume. Only the
        // value for the slider goes back to the default.
        if (Preferences().HasKey(volume->preference))
            Apply(*volume, Preferences().GetFloat(volume->preference));
        else
            volume->value = Unchosen;
    }
}

void SettingsScreen::OnWake() {
    // Set without notice, since a notice would end in Choose and save a volume the player never
    // picked. The next start would then find a key and take it for a choice.
    m_musicSlider->SetValueDontNotify(s_music.value);
    m_fxSlider->SetValueDontNotify(s_fx.value);
}
void SettingsScreen::OnMusicSliderValueChanged(float volume) { Choose(s_music, volume); }
void SettingsScreen::OnFXSliderValueChanged(float volume) { Choose(s_fx, volume); }

// ---- what it tells ----

void SettingsScreen::Show() {
    // There may be no map, and its id then reads 0. The texts are made at each Show, so they
    // follow a change of player, map or configuration.
    const Rules::Map* const map = Core::GameState().Map();
    m_playerId->SetLabel(LS::Format("ui.settings.player_id", Core::Player().Id()));
    m_mapId->SetLabel(LS::Format("ui.settings.map_id", map ? map->Id() : 0));
    m_configHash->SetLabel(LS::Format("ui.settings.config_hash", Core::Config().Hash));
    m_configVersion->SetLabel(LS::Format("ui.settings.config_version", Core::Config().Consts.ConfigVersion));
    m_clientVersion->SetLabel(
        LS::Format("ui.settings.client_version", Platform::Device::Current().Application().Version()));
}

// ---- where it leads ----

void SettingsScreen::HelpClicked() { Core::ShowHelpDesk(); }
void SettingsScreen::CommunityClicked() { DiscordPopup::Open(); }
void SettingsScreen::LegalClicked() { LegalScreen::Open(); }
void SettingsScreen::NotImplementedClicked() { HUD::ShowFeatureNotImplemented(); }

}  // namespace Korrin::Client
