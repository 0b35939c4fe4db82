#include "Client/map/screens/ScoutReportScreen.h"

#include "Client/core/LS.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/map/screens/PlayerRow.h"
#include "Engine/Core/army/ScoutReport.h"
#include "Engine/Core/config/Strings.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWCollection.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

using Brellow::Utils::BLWFormattingUtils::FormatLargeValue;

void ScoutReportScreen::Describe(Description<ScoutReportScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_collection", &ScoutReportScreen::m_collection);
    is.Field("m_rssA", &ScoutReportScreen::m_rssA);
    is.Field("m_rssB", &ScoutReportScreen::m_rssB);
    is.Field("m_rssC", &ScoutReportScreen::m_rssC);
    is.Field("m_rssD", &ScoutReportScreen::m_rssD);
    is.Field("m_note", &ScoutReportScreen::m_note);
    is.Operation("CloseClicked", &ScoutReportScreen::CloseClicked);
}

void ScoutReportScreen::OnEnable() {
    m_answers = ServerCmds::OnScoutReport.Subscribe([this](const auto& report) { ScoutReportReceived(report); });
}

void ScoutReportScreen::Open(const Guid& id) {
    if (auto* const screen = BLWScreenManager::Show<ScoutReportScreen>(ScreenID::ScoutReportScreen)) screen->Init(id);
}
void ScoutReportScreen::Init(const Guid& id) {
    m_scoutReport = nullptr;
    m_id = id;
    AskAnew();
    Fill();
}
bool ScoutReportScreen::IsAskingPending() const { return ServerCmds::IsGetScoutReportPending(); }
void ScoutReportScreen::Ask() { ServerCmds::GetScoutReport(m_id); }

void ScoutReportScreen::ScoutReportReceived(const std::shared_ptr<const Rules::ScoutReport>& report) {
    if (report && report->Id == m_id) {
        NeedNotAsk();
        m_scoutReport = report;
        return Fill();
    }
    if (HasAsked()) m_note->SetLabel(LS::Get("ui.scout_report.none"));
}

void ScoutReportScreen::Fill() {
    static const Rules::ScoutReport nothing;
    const Rules::ScoutReport& report = m_scoutReport ? *m_scoutReport : nothing;
    m_collection->Create(static_cast<int>(report.Armies.size()));
    for (int i = 0; const auto& army : report.Armies) m_collection->GetItem<PlayerRow>(i++)->Init(army);
    m_note->SetLabel(m_scoutReport && report.Armies.empty() ? LS::Get("ui.scout_report.nobody") : "");

    for (std::size_t i = 0; const auto& text : {m_rssA, m_rssB, m_rssC, m_rssD})
        text->SetLabel(FormatLargeValue(report.Resources.Num(Rules::Strings::ITEM_ALL_RESOURCES.at(i++))));
}

}  // namespace Korrin::Client
