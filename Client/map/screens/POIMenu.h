// The menu beside a point of the map: what stands there, and what the player can do with it. It follows its hex on the
// screen, and closes itself when nothing is left there to act on.
#pragma once
#include "Client/core/Names.h"
#include "Engine/Core/values/HexPos.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Client {

class POIMenu : public Component {
public:
    static void Describe(Description<POIMenu>& is);

    void Init(Rules::HexPos hexPos);  // whatever it showed before
    Rules::HexPos HexPos() const { return m_hexPos; }
    Rules::POI::POIType POIType() const { return m_POIType; }  // when it was filled; Invalid without a point

    // ---- buttons ----
    void SendArmyClicked();
    void ScoutClicked();
    void DefencesClicked();
    void ScoutReportClicked();
    void SeeCombatClicked();
    void CombatReportClicked();
    void RetreatClicked();
    void CallBackClicked();
    void OpenGuildListClicked();
    void CloseGuildListClicked();
    void PlayerAvatarClicked() {}
    void AddMarkerClicked() {}
    void ShareToChatClicked() {}
    void BoostsClicked() {}

    void OnLateFrame() override;

private:
    Rules::HexPos m_hexPos = Rules::HexPos::Bad;
    Rules::POI::POIType m_POIType = Rules::POI::POIType::Invalid;
};

}  // namespace Korrin::Client
