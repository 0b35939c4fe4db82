// How a combat went: who won, what was taken, and what became of each army.
#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "Base/Event.h"
#include "Base/Guid.h"
#include "Client/map/screens/AskingPopup.h"

namespace Korrin::Platform {
class Image;
}
namespace Korrin::Engine::Core {
class CombatInput;
}

namespace Korrin::Client {

class CombatReportScreen : public AskingPopup {
public:
    static void Open(const Guid& combat);  // asks the server for the report, which comes when the combat is over
    static void Describe(Description<CombatReportScreen>& is);

    void CombatReportReceived(const std::shared_ptr<const Rules::CombatReport>& report);

    void Show() override { Fill(); }
    void OnFrame() override;
    void OnEnable() override;
    void OnDisable() override;

    // The key of what the place is to the player; empty for one that has no owner.
    static std::string_view PlaceOf(const Rules::CombatInput& combat, const Rules::Player& self);

private:
    void Init(const Guid& combat);
    bool IsAskingPending() const override;
    void Ask() override;
    void AskAtTheEnd();
    void Fill();
    void FillBlank();
    void ShowStanding();
    void ShowPlace(const Rules::CombatInput& combat);
    void ShowLoot(const Rules::ItemCollection& loot);
    void ShowArmies(const Rules::CombatReport& report, bool attackersWon);

    Ref<BLWLayout> m_result;
    Ref<BLWText> m_resultLabel, m_poiName, m_poiLocation, m_guildName, m_guildMembersAmount;
    Ref<BLWText> m_rssA, m_rssB, m_rssC, m_rssD;
    std::vector<Ref<Object>> m_details;  // hidden while there is no report
    Ref<Object> m_standing;              // how many are left, shown while they fight
    Ref<BLWText> m_attackersLeft, m_defendersLeft;
    Ref<Platform::Image> m_attackersBar, m_defendersBar;
    Ref<BLWCollection> m_attackers, m_defenders;

    std::shared_ptr<const Rules::CombatReport> m_report;  // none while it waits
    Guid m_id{};
    bool m_awaitsEnd = false;  // of the combat
    Subscription m_answers, m_changes;
};

}  // namespace Korrin::Client
