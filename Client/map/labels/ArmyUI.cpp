/*
 * Keeps the label over one army up to date. Init ties it to the army and sets the name and
 * colours, and OnLateFrame then places it and decides anew each time whether label and timer show.
 * The player's own armies can keep their label at any zoom, others' only from near.
 */
#include "Client/map/labels/ArmyUI.h"

#include "Client/core/Core.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Client/map/MapSelection.h"
#include "Client/map/armies/Army3D.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/world/GameState.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

using BLWText::BLWTextFieldID::Timer;
using Brellow::Utils::BLWFormattingUtils::TimeToHoursMinsSecs;

namespace {
bool IsOwn(const Rules::OutArmy& army) { return army.PlayerId() == Core::Player().Id(); }
}  // namespace

void ArmyUI::Describe(Description<ArmyUI>& is) {
    is.Inherits<MapOverlay>();
    is.Field("m_label", &ArmyUI::m_label);
    is.Field("m_timer", &ArmyUI::m_timer);
    is.Field("m_playerColor", &ArmyUI::m_playerColor);
    is.Field("m_neutralColor", &ArmyUI::m_neutralColor);
}

// m_army3D has to be set first, since UpdateTimer and OnLateFrame read it. The closing OnLateFrame
// places the label at once, without waiting for the next frame.
void ArmyUI::Init(Army3D& army3D) {
    m_army3D = &army3D;
    const Rules::OutArmy& army = *army3D.Army();
    const Rules::Player* const owner = Core::GameState().Players().Find(army.PlayerId());
    const Color& color = IsOwn(army) ? m_playerColor : m_neutralColor;
    // The owner may not be among the known players; the name then stays blank.
    m_label->SetLabel(owner ? Rules::PlayerOps::PlayerNameWithGuild(Core::GameState(), *owner) : "");
    m_label->SetColor(color);
    m_timer->SetColor(color, Timer);
    UpdateTimer();
    OnLateFrame();
}

void ArmyUI::OnLateFrame() {
    if (!m_army3D || m_army3D->IsDestroyed()) return;
    const bool isNear = Map3D::Instance()->CameraManager().Zoom() <= Map3D::Instance()->ArmyZoomScaleHeroOnly();
    const bool isShown = m_army3D->Owner().IsActiveInHierarchy() && (isNear || IsOwn(*m_army3D->Army()));
    if (!isShown) return Hide();
    if (!ShowAt(m_army3D->GetArmyPosition())) return;

    // From afar, an own army shows its time only while it is selected.
    const bool hasTimer = isNear || MapSelection::Army() == m_army3D.Get();
    if (hasTimer) UpdateTimer();
    m_timer->Owner().SetActive(hasTimer);
}

void ArmyUI::UpdateTimer() {
    const Rules::Duration left = m_army3D->Army()->TravelTimeLeft(Core::TimeNow());
    // Clamped, so that a very long time stops at the 32-bit limit and doesn't wrap round.
    m_timer->SetLabel(TimeToHoursMinsSecs(ClampToInt32(left.Value)), Timer);
}

}  // namespace Korrin::Client
