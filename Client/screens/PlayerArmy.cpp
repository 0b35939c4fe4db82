/*
 * Keeps one HUD entry in step with an army by comparing, each frame, what it shows with what the
 * rules say now. Init binds the army, and Refresh then writes label, layout and time only where
 * they differ. m_shown and m_shownSeconds remember what was last written.
 */
#include "Client/screens/PlayerArmy.h"

#include <utility>

#include "Base/Numbers.h"
#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Client/core/LS.h"
#include "Client/screens/HUD.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/values/TimeExt.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/motion/BLWTween.h"
#include "Utils/widgets/BLWButton.h"

namespace Korrin::Client {

using Brellow::Utils::BLWTween;
using Rules::ArmyOps::ArmyStatus;
using Rules::TimeExt::DeltaOrZero;

namespace {

bool HasTimer(const Rules::OutArmy& army, ArmyStatus status) {
    using enum ArmyStatus;
    // A recall can appear or vanish while the army goes on mining. Refresh compares this answer
    // along with the status, so the layout follows even then.
    if (status == Mining) return army.ProjectedRecall().has_value();
    return status == Traveling || status == Returning || status == Contesting;
}

}  // namespace

void PlayerArmy::Describe(Description<PlayerArmy>& is) {
    is.Field("m_hero", &PlayerArmy::m_hero);
    is.Operation("Clicked", &PlayerArmy::Clicked);
}

void PlayerArmy::OnEnable() { BLWTween::StartTweensInChildren(&Owner()); }
void PlayerArmy::OnDisable() { BLWTween::StopTweensInChildren(&Owner()); }

void PlayerArmy::Init(const Rules::OutArmy& army) {
    // Armies are told apart by address. For another one the old time has to be wiped here: if its
    // contest is paused, Refresh has no time to write and the old army's would stay.
    if (m_army.get() != &army) {
        m_army = Share(army);
        m_shown.reset();
        m_hero->SetLabel("", BLWText::BLWTextFieldID::Timer);
    }
    m_hero->SetIcon(AssetCache::GetHeroIcon(army));
    Refresh();
}

void PlayerArmy::Refresh() {
    // Frames can come before Init or before the game is ready.
    if (!m_army || !Core::Ready()) return;
    const ArmyStatus status = Rules::ArmyOps::GetArmyStatus(*m_army, Core::GameState());
    const std::pair state{status, HasTimer(*m_army, status)};
    if (m_shown != state) {
        m_shown = state;
        m_hero->Layout()->ActivateLayout(state.second ? "timer" : "label");
        m_hero->SetLabel(LS::Get("army_status." + ToLower(ToText(status))));
        // Forgets the last time, so that the next one is written even if it is the same number.
        m_shownSeconds = -1;
    }
    // Without a time the last number stands in for it, so the exchange finds no difference: 42 on
    // view stays 42 through a pause.
    const std::int64_t seconds = SecondsLeft(status).value_or(m_shownSeconds);
    if (std::exchange(m_shownSeconds, seconds) != seconds)
        m_hero->SetLabel(Brellow::Utils::BLWFormattingUtils::TimeToHoursMinsSecs(ClampToInt32(seconds)),
                         BLWText::BLWTextFieldID::Timer);
}

std::optional<std::int64_t> PlayerArmy::SecondsLeft(ArmyStatus status) const {
    const auto now = Core::TimeNow();
    const auto in = [](Rules::Duration span) { return static_cast<std::int64_t>(span.Value); };
    if (status == ArmyStatus::Traveling || status == ArmyStatus::Returning) return in(m_army->TravelTimeLeft(now));
    if (status == ArmyStatus::Mining) return in(DeltaOrZero(m_army->ProjectedRecall(), now));
    if (status != ArmyStatus::Contesting) return {};
    const Rules::Map& map = Core::Map();
    // The first contest that has started counts. Started at 100 with 60 remaining, it ends at 160,
    // and the time is measured from now to there.
    if (const Rules::POI* const point = map.TryGetPOI(m_army->TargetHexPos()))
        for (const auto& contest : point->ContestProgress())
            if (contest.StartedAt()) return in(DeltaOrZero(*contest.StartedAt() + contest.Remaining(), now));
    return {};
}

void PlayerArmy::Clicked() {
    if (m_army) HUD::OnArmyClicked.Raise(*m_army);
}

}  // namespace Korrin::Client
