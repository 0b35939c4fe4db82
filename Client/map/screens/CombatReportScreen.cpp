#include "Client/map/screens/CombatReportScreen.h"

#include <algorithm>

#include "Client/core/Core.h"
#include "Client/core/LS.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/map/screens/PlayerRowCombatReport.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatInput.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/combat/CombatResult.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/combat/CombatUpdate.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWCollection.h"
#include "Utils/widgets/BLWLayout.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

using Brellow::Utils::BLWFormattingUtils::FormatLargeValue;
using Brellow::Utils::BLWFormattingUtils::FormatValueWithPostfix;
using POIType = Rules::POI::POIType;

namespace {

bool StillGoesOn(const Guid& combat) {
    return std::ranges::any_of(Core::Map().POIs(),
                               [&](const auto& entry) { return entry.second.CombatId() == combat; });
}

}  // namespace

void CombatReportScreen::Describe(Description<CombatReportScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_result", &CombatReportScreen::m_result);
    is.Field("m_resultLabel", &CombatReportScreen::m_resultLabel);
    is.Field("m_poiName", &CombatReportScreen::m_poiName);
    is.Field("m_poiLocation", &CombatReportScreen::m_poiLocation);
    is.Field("m_guildName", &CombatReportScreen::m_guildName);
    is.Field("m_guildMembersAmount", &CombatReportScreen::m_guildMembersAmount);
    is.Field("m_rssA", &CombatReportScreen::m_rssA);
    is.Field("m_rssB", &CombatReportScreen::m_rssB);
    is.Field("m_rssC", &CombatReportScreen::m_rssC);
    is.Field("m_rssD", &CombatReportScreen::m_rssD);
    is.Field("m_details", &CombatReportScreen::m_details);
    is.Field("m_standing", &CombatReportScreen::m_standing);
    is.Field("m_attackersLeft", &CombatReportScreen::m_attackersLeft);
    is.Field("m_defendersLeft", &CombatReportScreen::m_defendersLeft);
    is.Field("m_attackersBar", &CombatReportScreen::m_attackersBar);
    is.Field("m_defendersBar", &CombatReportScreen::m_defendersBar);
    is.Field("m_attackers", &CombatReportScreen::m_attackers);
    is.Field("m_defenders", &CombatReportScreen::m_defenders);
}

// ---- asking ----

void CombatReportScreen::OnEnable() {
    m_answers = ServerCmds::OnCombatReport.Subscribe([this](const auto& report) { CombatReportReceived(report); });
    m_changes = GameStateNotification::When(NotificationType::Map, [this] { AskAtTheEnd(); });
}
void CombatReportScreen::OnDisable() {
    m_answers.End();
    m_changes.End();
}

void CombatReportScreen::Open(const Guid& combat) {
    if (auto* const screen = BLWScreenManager::Show<CombatReportScreen>(ScreenID::CombatReportScreen))
        screen->Init(combat);
}
void CombatReportScreen::Init(const Guid& combat) {
    m_report = nullptr;
    m_id = combat;
    m_awaitsEnd = false;
    AskAnew();
    Fill();
}
bool CombatReportScreen::IsAskingPending() const { return ServerCmds::IsGetCombatReportPending(); }
void CombatReportScreen::Ask() { ServerCmds::GetCombatReport(m_id); }

void CombatReportScreen::CombatReportReceived(const std::shared_ptr<const Rules::CombatReport>& report) {
    if (report && report->Input && report->Result && report->Input->Id() == m_id) {
        NeedNotAsk();
        m_report = report;
        return Fill();
    }
    if (!HasAsked() || (report && report->Result)) return;
    m_awaitsEnd = StillGoesOn(m_id);
    m_resultLabel->SetLabel(LS::Get(m_awaitsEnd ? "ui.combat_report.running" : "ui.combat_report.none"));
}

void CombatReportScreen::AskAtTheEnd() {
    if (!m_awaitsEnd || StillGoesOn(m_id)) return;
    m_awaitsEnd = false;
    AskAnew();
}

// ---- showing ----

void CombatReportScreen::OnFrame() {
    AskingPopup::OnFrame();
    ShowStanding();
}

// The server tells it with each round.
void CombatReportScreen::ShowStanding() {
    const Rules::CombatUpdateStats* const now = m_awaitsEnd ? Core::CombatUpdate().CombatStats.Find(m_id) : nullptr;
    m_standing->SetActive(now && now->AttackerTotal > 0);
    if (!m_standing->IsActive()) return;
    const auto show = [](BLWText& text, Platform::Image& bar, std::uint32_t left, std::uint32_t total) {
        text.SetLabel(LS::Format("ui.combat_report.standing", FormatLargeValue(left), FormatLargeValue(total)));
        bar.SetFillAmount(static_cast<float>(left) / static_cast<float>(std::max(total, 1U)));
    };
    show(*m_attackersLeft, *m_attackersBar, now->AttackerRemaining, now->AttackerTotal);
    show(*m_defendersLeft, *m_defendersBar, now->DefenderRemaining, now->DefenderTotal);
}

void CombatReportScreen::Fill() {
    m_attackers->Clear();
    m_defenders->Clear();
    for (const auto& part : m_details) part->SetActive(m_report != nullptr);
    if (!m_report) return FillBlank();
    const bool attackersWon = m_report->Result->Status() == Rules::CombatResult::CombatStatus::AttackersWon;
    m_result->ActivateLayout(attackersWon ? "victory" : "defeat");
    m_resultLabel->SetLabel(
        LS::Get(attackersWon ? "ui.combat_report.attackers_won" : "ui.combat_report.defenders_won"));
    ShowPlace(*m_report->Input);

    Rules::ItemCollection loot;
    if (attackersWon)
        for (const auto [id, army] : m_report->Result->ResultingAttackers()) loot = loot + army.Cargo();
    ShowLoot(loot);
    ShowArmies(*m_report, attackersWon);
}

void CombatReportScreen::FillBlank() {
    m_result->ActivateLayout("defeat");
    m_resultLabel->SetLabel(LS::Get("ui.combat_report.fetching"));
    for (const auto& text : {m_poiName, m_guildName, m_guildMembersAmount}) text->SetLabel("-");
    m_poiLocation->SetLabel(LS::Format("ui.combat_report.location", "-"));
    ShowLoot(Rules::ItemCollection());
}

void CombatReportScreen::ShowPlace(const Rules::CombatInput& combat) {
    const std::string_view place = PlaceOf(combat, Core::Player());
    m_poiName->SetLabel(place.empty() ? "" : LS::Get(place));
    m_poiLocation->SetLabel(LS::Format("ui.combat_report.location", ToDebugString(combat.HexPos())));
    const Rules::Guild* const guild = Core::GameState().Guilds().Find(combat.DefenderGuildId());
    m_guildName->SetLabel(guild ? LS::Format("ui.full_guild_name", guild->GuildShortName(), guild->GuildName()) : "");
    m_guildMembersAmount->SetLabel(
        LS::Format("ui.combat_report.guild_member_count", combat.DefenderGuildMemberCount()));
}

std::string_view CombatReportScreen::PlaceOf(const Rules::CombatInput& combat, const Rules::Player& self) {
    struct Names {
        std::string_view own, friendly, enemy;
    };
    const auto names = [&]() -> Names {
        switch (combat.POIType()) {
            case POIType::MiningSpot:
            case POIType::GroupMiningSpot:
                return {"poi.own_occupied_mine", "poi.friendly_mine", "poi.enemy_mine"};
            case POIType::HQ:
                return {"", "poi.friendly_hq", "poi.enemy_hq"};
            case POIType::PlayerBase:
                return {"poi.my_base", "poi.friendly_base", "poi.enemy_base"};
            default:
                return {};
        }
    }();
    if (combat.DefenderPlayerId() == self.Id() && !names.own.empty()) return names.own;
    return self.GuildId() == combat.DefenderGuildId() ? names.friendly : names.enemy;
}

void CombatReportScreen::ShowLoot(const Rules::ItemCollection& loot) {
    for (std::size_t i = 0; const auto& text : {m_rssA, m_rssB, m_rssC, m_rssD})
        text->SetLabel(FormatValueWithPostfix(loot.Num(Rules::Strings::ITEM_ALL_RESOURCES.at(i++)), 10));
}

void CombatReportScreen::ShowArmies(const Rules::CombatReport& report, bool attackersWon) {
    const auto show = [](BLWCollection& rows, const auto& armies, const auto& results, bool isWinning) {
        for (const Rules::CombatArmy& army : armies) {
            const Rules::CombatResultArmy* const result = results.Find(army.ArmyId());
            rows.GetNewObject<PlayerRowCombatReport>()->Init(army, result, result ? result->UnitsHospitalized() : 0,
                                                             result ? result->UnitsLost() : 0, isWinning);
        }
    };
    show(*m_attackers, report.Input->Attackers(), report.Result->ResultingAttackers(), attackersWon);
    show(*m_defenders, report.Input->Defenders(), report.Result->ResultingDefenders(), !attackersWon);
}

}  // namespace Korrin::Client
