// What scouts have seen: the armies at a place, and what there is to take.
#pragma once
#include <memory>

#include "Base/Event.h"
#include "Base/Guid.h"
#include "Client/map/screens/AskingPopup.h"

namespace Korrin::Client {

class ScoutReportScreen : public AskingPopup {
public:
    static void Open(const Guid& id);  // asks the server for the report
    static void Describe(Description<ScoutReportScreen>& is);

    void ScoutReportReceived(const std::shared_ptr<const Rules::ScoutReport>& report);

    void Show() override { Fill(); }
    void OnEnable() override;
    void OnDisable() override { m_answers.End(); }

private:
    void Init(const Guid& id);
    bool IsAskingPending() const override;
    void Ask() override;
    void Fill();

    Ref<BLWCollection> m_collection;
    Ref<BLWText> m_rssA, m_rssB, m_rssC, m_rssD;
    Ref<BLWText> m_note;  // why there is nobody in the list

    std::shared_ptr<const Rules::ScoutReport> m_scoutReport;  // none while it waits
    Guid m_id{};
    Subscription m_answers;
};

}  // namespace Korrin::Client
