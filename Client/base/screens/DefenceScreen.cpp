#include "Client/base/screens/DefenceScreen.h"

#include "Client/base/screens/HeroSelectionPopup.h"
#include "Client/base/screens/UnitWork.h"
#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/LS.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/screens/HUD.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWCollection.h"

namespace Korrin::Client {

using Brellow::Utils::BLWFormattingUtils::FormatLargeValue;

void DefenceScreen::Describe(Description<DefenceScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_units", &DefenceScreen::m_units);
    is.Field("m_armyPower", &DefenceScreen::m_armyPower);
    is.Field("m_heroName", &DefenceScreen::m_heroName);
    is.Field("m_heroButton", &DefenceScreen::m_heroButton);
    is.Field("m_heroImage", &DefenceScreen::m_heroImage);
    is.Operation("ChangeHeroClicked", &DefenceScreen::ChangeHeroClicked);
    is.Operation("OnHeroIconClicked", &DefenceScreen::OnHeroIconClicked);
}

// ---- showing ----

void DefenceScreen::Open() { BLWScreenManager::Show(ScreenID::DefenceScreen); }

void DefenceScreen::OnEnable() {
    using enum NotificationType;
    m_changes = GameStateNotification::When(Player | PlayerInventory | PlayerArmy, [this] { Fill(); });
}

void DefenceScreen::Fill() {
    m_units->Clear();
    const auto* const home = Core::Player().GetBaseArmy();
    if (home)
        for (const Rules::ArmyUnits* stack : Rules::ArmyOps::GetSortedUnits(*home))
            UnitWork::ShowUnits(*m_units->GetNewObject<BLWButton>(), *stack);
    m_armyPower->SetLabel(FormatLargeValue(home ? Rules::ArmyOps::TotalArmyPower(*home) : 0));
    ShowHero(home ? Rules::ArmyExt::GetHero(home->Heroes(), Core::Player().DefenceHero()) : nullptr);
}

// Of one who is away there is nothing to show.
void DefenceScreen::ShowHero(const Rules::Hero* hero) {
    m_heroName->Owner().SetActive(hero);
    m_heroImage->Owner().SetActive(hero);
    m_heroButton->Owner().SetActive(hero);
    if (!hero) return;
    m_heroName->SetLabel(LS::Get(hero->Config()->Name));
    AssetCache::SetHeroImage(*m_heroImage, hero->Config()->Image);
    m_heroButton->Init(nullptr, *hero, 0, false);
}

// ---- acting ----

void DefenceScreen::ChangeHeroClicked() {
    HeroSelectionPopup::Open(Core::Player().DefenceHero(), [](const std::string& hero) {
        if (ServerCmds::IsSetDefenceHeroPending()) return;
        if (GenericPopup::TellRefusal(Rules::PlayerOps::TestSetDefenceHero(Core::GameState(), Core::Player(), hero)))
            return;
        ServerCmds::SetDefenceHero(hero);
    });
}

void DefenceScreen::OnHeroIconClicked() { HUD::ShowFeatureNotImplemented(); }

}  // namespace Korrin::Client
