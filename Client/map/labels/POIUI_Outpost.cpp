#include "Client/map/labels/POIUI_Outpost.h"

#include "Client/map/Contest.h"
#include "Engine/Core/world/POI.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/motion/BLWTween.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

using Brellow::Utils::BLWTween;
using Brellow::Utils::BLWFormattingUtils::TimeToMinsSecs;

void POIUI_Outpost::Describe(Description<POIUI_Outpost>& is) {
    is.Inherits<POIUI>();
    is.Field("m_guildIcon", &POIUI_Outpost::m_guildIcon);
    is.Field("m_contestingGuildIcon", &POIUI_Outpost::m_contestingGuildIcon);
    is.Field("m_flagRoot", &POIUI_Outpost::m_flagRoot);
    is.Field("m_flagPositionY", &POIUI_Outpost::m_flagPositionY);
    is.Field("m_contestAlert", &POIUI_Outpost::m_contestAlert);
    is.Field("m_contestInfo", &POIUI_Outpost::m_contestInfo);
    is.Field("m_contestProgress", &POIUI_Outpost::m_contestProgress);
    is.Field("m_contestionTimer", &POIUI_Outpost::m_contestionTimer);
    is.Field("m_contestionTimerLabel", &POIUI_Outpost::m_contestionTimerLabel);
}

void POIUI_Outpost::OnEnable() { BLWTween::StartTweensInChildren(m_contestionTimer.Get()); }
void POIUI_Outpost::OnDisable() { BLWTween::StopTweensInChildren(m_contestionTimer.Get()); }

void POIUI_Outpost::Fill() {
    const auto* const contest = Contest::Running(POI());
    m_guildIcon->SetTint(GuildColor(POI().GuildId()));
    m_contestingGuildIcon->SetTint(GuildColor(contest ? contest->GuildId() : std::nullopt));
    ShowContest(contest != nullptr);
}

void POIUI_Outpost::ShowContest(bool isShown) {
    m_contestAlert->SetActive(isShown);
    if (m_contestInfo->IsActive() == isShown) return;
    m_contestInfo->SetActive(isShown);
    if (isShown)
        BLWTween::StartTweensInChildren(m_contestionTimer.Get());
    else
        BLWTween::StopTweensInChildren(m_contestionTimer.Get());
}

void POIUI_Outpost::UpdateUI() {
    PlaceAbove(*m_flagRoot, m_flagPositionY);
    const auto* const contest = Contest::Running(POI());
    if (!contest) return;
    m_contestionTimerLabel->SetLabel(TimeToMinsSecs(Contest::SecondsLeft(*contest)));
    m_contestProgress->SetFillAmount(Contest::Progress(POI(), *contest));
}

}  // namespace Korrin::Client
