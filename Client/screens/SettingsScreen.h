// How loud the game is, who plays it in which version, and the ways to help, community and legal texts.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class SettingsScreen : public BLWScreen {
public:
    static void Open() { BLWScreenManager::Show(ScreenID::Settings); }
    static void Describe(Description<SettingsScreen>& is);

    // Once at the start, before any screen: the volumes that the player chose the last time.
    static void InitVolumeSettings();

    void OnWake() override;
    void Show() override;

private:
    void OnMusicSliderValueChanged(float volume);
    void OnFXSliderValueChanged(float volume);
    void HelpClicked();
    void CommunityClicked();
    void LegalClicked();
    void NotImplementedClicked();

    Ref<BLWText> m_playerId, m_mapId, m_configHash, m_configVersion, m_clientVersion;
    Ref<BLWSlider> m_musicSlider, m_fxSlider;
};

}  // namespace Korrin::Client
