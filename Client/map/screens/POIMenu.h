// The menu beside a point of the map: what stands there, and what the player can do with it. It follows its hex on the
// screen, and closes itself when nothing is left there to act on.
//
// What it shows for which point stands in POISituation, and where it is in MenuPlace.
#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "Base/Event.h"
#include "Client/core/Names.h"
#include "Client/map/screens/MenuPlace.h"
#include "Engine/Core/values/HexPos.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {
struct ConfigMine;
}
namespace Korrin::Platform {
class Image;
}

namespace Korrin::Client {

class POIMenu : public Component {
public:
    static void Describe(Description<POIMenu>& is);

    void Init(Rules::HexPos hexPos);  // whatever it showed before
    void Refresh();                   // with the news of the same hex
    Rules::HexPos HexPos() const { return m_hexPos; }
    Rules::POI::POIType POIType() const { return m_POIType; }  // when it was filled; Invalid without a point

    // ---- buttons ----
    void SendArmyClicked();
    void ScoutClicked();
    void DefencesClicked();
    void ScoutReportClicked();
    void SeeCombatClicked();
    void CombatReportClicked();
    void CallBackClicked();
    void RetreatClicked() { CallBackClicked(); }  // the same, under the name that it has in a combat
    void OpenGuildListClicked() { ShowGuildList(true); }
    void CloseGuildListClicked() { ShowGuildList(false); }
    void PlayerAvatarClicked() {}
    void AddMarkerClicked() {}
    void ShareToChatClicked() {}
    void BoostsClicked() {}

    void OnEnable() override;
    void OnLateFrame() override;  // the camera stands still by then
    void OnDisable() override;

private:
    // ---- showing ----
    void Fill();
    void SetPlayerInfo(const Rules::POI& base);
    void SetGuildInfo(std::optional<std::int64_t> guildId);
    void SetMineInfo(const Rules::POI& mine);
    void SetContestInfo(const Rules::POI& outpost);
    void ShowGuildList(bool isShown);
    void UpdateContent(const Rules::POI& poi);  // what changes by itself

    std::vector<const Object*> ShownButtons() const;

    // ---- its place ----
    bool HasSomethingToActOn() const;
    void Place();
    void ShowPointer(const MenuPlace& place);

    void Close();
    void ShowCombatReport(std::optional<Guid> combatId);

    Ref<BLWLayout> m_layout;
    Ref<BLWText> m_nameLabel, m_levelLabel, m_playerPowerLabel;
    Ref<Object> m_guildInfo;
    Ref<BLWText> m_guildShortNameLabel, m_guildFullNameLabel;
    Ref<Platform::Image> m_guildIcon, m_resourceIcon;
    Ref<BLWText> m_mineReservesLabel, m_miningRateLabel, m_mineOwnerLabel;
    Ref<BLWText> m_shieldEndLabel;
    Ref<BLWText> m_contestingGuildShortNameLabel, m_contestionTimerLabel;
    Ref<Platform::Image> m_contestingGuildIcon, m_contestProgress;
    Ref<Object> m_contest, m_contestionTimer;
    Ref<BLWCollection> m_contesterListRoot;
    Ref<Object> m_leftArrow, m_rightArrow, m_upArrow, m_downArrow;
    Ref<Object> m_scoutReportButton, m_combatReportButton;
    Ref<BLWButton> m_sendSquadButton;
    Ref<Object> m_defensesButton, m_scoutButton, m_seeCombatButton, m_callBackButton;
    Ref<Object> m_buttons, m_pause;  // the latter lies over them and takes the touches

    Rules::HexPos m_hexPos = Rules::HexPos::Bad;
    Rules::POI::POIType m_POIType = Rules::POI::POIType::Invalid;
    std::shared_ptr<const Rules::ConfigMine> m_mine;  // none without one
    bool m_isReinforcing = false;
    bool m_contesterListOpen = false;
    float m_pauseEnd = 0;
    Subscription m_changes;  // of the player, such as a new scout report
    // Where the hex was when the menu chose its side. Small movements don't change that.
    std::optional<Vector2> m_anchor;
    bool m_anchorLeft = false;  // it stands right of its hex
};

}  // namespace Korrin::Client
