#include "Client/base/screens/ArmyInfoScreen.h"

#include "Client/base/screens/HospitalScreen.h"
#include "Client/core/Core.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/LS.h"
#include "Client/core/state/GameStateNotification.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

using Brellow::Utils::BLWFormattingUtils::FormatLargeValue;
using Rules::ArmyExt::CountUnits;

void ArmyInfoScreen::Describe(Description<ArmyInfoScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_capacity", &ArmyInfoScreen::m_capacity);
    is.Field("m_capacityProgress", &ArmyInfoScreen::m_capacityProgress);
    is.Field("m_assault", &ArmyInfoScreen::m_assault);
    is.Field("m_antiArmor", &ArmyInfoScreen::m_antiArmor);
    is.Field("m_mechanized", &ArmyInfoScreen::m_mechanized);
    is.Field("m_cargo", &ArmyInfoScreen::m_cargo);
    is.Field("m_unitsAtHospital", &ArmyInfoScreen::m_unitsAtHospital);
    is.Field("m_unitsProduced", &ArmyInfoScreen::m_unitsProduced);
    is.Operation("DismissClicked", &ArmyInfoScreen::DismissClicked);
}

void ArmyInfoScreen::OnEnable() {
    m_changes = GameStateNotification::When(NotificationType::PlayerInventory | NotificationType::PlayerArmy,
                                            [this] { Fill(); });
}

void ArmyInfoScreen::Fill() {
    const Rules::Player& player = Core::Player();
    const Rules::UnitList units = Rules::ArmyOps::GetCombinedPlayerArmies(Core::GameState(), player);
    const int count = CountUnits(units), limit = Rules::PlayerOps::MaxUnits(Core::Config(), player);
    m_capacity->SetLabel(LS::Format("ui.army_info.capacity", FormatLargeValue(count), FormatLargeValue(limit)));
    m_capacityProgress->SetFillAmount(limit > 0 ? static_cast<float>(count) / static_cast<float>(limit) : 1);

    using enum Rules::UnitClass;
    const std::pair<const Ref<BLWText>&, Rules::UnitClass> classes[] = {
        {m_assault, Assault}, {m_antiArmor, AntiArmor}, {m_mechanized, Mechanized}, {m_cargo, Cargo}};
    for (const auto& [label, unitClass] : classes)
        label->SetLabel(FormatLargeValue(Rules::ArmyOps::TotalArmyUnitsOfClass(units, unitClass)));
    const auto* const wounded = player.GetHospitalizedArmy();
    m_unitsAtHospital->SetLabel(FormatLargeValue(wounded ? CountUnits(wounded->Units()) : 0));
    m_unitsProduced->SetLabel(FormatLargeValue(Rules::PlayerOps::TotalProducedUnits(player)));
}

void ArmyInfoScreen::DismissClicked() {
    const Rules::POI* const base = Core::Map().TryGetPOI(Core::Player().BaseHexPos());
    if (!base) return;
    if (base->CombatId())
        return GenericPopup::Open("ui.army_info.cant_dismiss_title", "ui.army_info.cant_dismiss", "ok");
    HideMe();
    HospitalScreen::OpenToDismiss();
}

}  // namespace Korrin::Client
