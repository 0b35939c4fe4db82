#include "Client/map/screens/ArmyCompositionScreen.h"

#include <algorithm>

#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/LS.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/map/Map3D.h"
#include "Client/map/screens/ArmyPresetButton.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/HeroOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/sound/AudioWrapper.h"
#include "Utils/widgets/BLWCollection.h"

namespace Korrin::Client {

using namespace Brellow::Utils::BLWFormattingUtils;
using Brellow::Utils::AudioWrapper::PostEvent;
using BLWTextFieldID = BLWText::BLWTextFieldID;
namespace ArmyOps = Rules::ArmyOps;
namespace HeroOps = Rules::HeroOps;

namespace {

const Rules::HeroList& HeroesAtHome() {
    static const Rules::HeroList nobody;
    const auto* const home = Core::Player().GetBaseArmy();
    return home ? home->Heroes() : nobody;
}

Rules::Status Test(Rules::HexPos hexPos, const Rules::UnitList& units, const Rules::HeroList& heroes) {
    return ArmyOps::TestSendArmy(Core::GameState(), Core::Config(), Core::Player(), hexPos, units,
                                 HeroOps::GetHeroIds(heroes));
}

}  // namespace

void ArmyCompositionScreen::Describe(Description<ArmyCompositionScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_heroNameLabel", &ArmyCompositionScreen::m_heroNameLabel);
    is.Field("m_heroPowerLabel", &ArmyCompositionScreen::m_heroPowerLabel);
    is.Field("m_totalPowerLabel", &ArmyCompositionScreen::m_totalPowerLabel);
    is.Field("m_unitsLabel", &ArmyCompositionScreen::m_unitsLabel);
    is.Field("m_loadLabel", &ArmyCompositionScreen::m_loadLabel);
    is.Field("m_heroImage", &ArmyCompositionScreen::m_heroImage);
    is.Field("m_heroIcon", &ArmyCompositionScreen::m_heroIcon);
    is.Field("m_heroStars", &ArmyCompositionScreen::m_heroStars);
    is.Field("m_skillIconContainers", &ArmyCompositionScreen::m_skillIconContainers);
    is.Field("m_skillIcons", &ArmyCompositionScreen::m_skillIcons);
    is.Field("m_sliderCollection", &ArmyCompositionScreen::m_sliderCollection);
    is.Field("m_heroesPopupCollection", &ArmyCompositionScreen::m_heroesPopupCollection);
    is.Field("m_marchButton", &ArmyCompositionScreen::m_marchButton);
    is.Field("m_heroesPopup", &ArmyCompositionScreen::m_heroesPopup);
    is.Field("m_hero", &ArmyCompositionScreen::m_hero);
    is.Field("m_presets", &ArmyCompositionScreen::m_presets);
    is.Field("m_armyControls", &ArmyCompositionScreen::m_armyControls);
    is.Operation("OnMarchButtonClicked", &ArmyCompositionScreen::OnMarchButtonClicked);
    is.Operation("OnMaximizeButtonClicked", &ArmyCompositionScreen::OnMaximizeButtonClicked);
    is.Operation("OnClearButtonClicked", &ArmyCompositionScreen::OnClearButtonClicked);
    is.Operation("OnCloseButtonClicked", &ArmyCompositionScreen::OnCloseButtonClicked);
    is.Operation("OnButtonChangeLeftHeroClicked", &ArmyCompositionScreen::OnButtonChangeLeftHeroClicked);
    is.Operation("OnButtonChangeRightHeroClicked", &ArmyCompositionScreen::OnButtonChangeRightHeroClicked);
    is.Operation("OnSavePresetClicked", &ArmyCompositionScreen::OnSavePresetClicked);
    is.Operation("OnCancelHeroSelectionButtonClicked", &ArmyCompositionScreen::OnCancelHeroSelectionButtonClicked);
}

// ---- what it begins with ----

bool ArmyCompositionScreen::TestSendArmy(Rules::HexPos hexPos, const Rules::UnitList& units,
                                         const Rules::HeroList& heroes) {
    const Rules::Status status = Test(hexPos, units, heroes);
    if (status == Rules::Status::OK) return true;
    GenericPopup::Open("ui.army_composition.cant_send_army_popup_title", GenericPopup::GetStatusString(status), "ok");
    return false;
}

void ArmyCompositionScreen::Open(Rules::HexPos hexPos, const Rules::UnitList& initialUnits,
                                 const Rules::HeroList& initialHeroes, bool) {
    if (auto* const screen = BLWScreenManager::Show<ArmyCompositionScreen>(ScreenID::ArmyCompositionScreen))
        screen->Init(hexPos, initialUnits, initialHeroes);
}
void ArmyCompositionScreen::Init(Rules::HexPos hexPos, const Rules::UnitList& initialUnits,
                                 const Rules::HeroList& initialHeroes) {
    m_hexPos = hexPos;
    SetData(initialUnits, initialHeroes);
    m_selectedPreset = -1;
    m_presets->Owner().SetActive(false);
    UpdatePresets();
    ShowHeroList(false);
}

void ArmyCompositionScreen::SetData(const Rules::UnitList& units, const Rules::HeroList& heroes) {
    m_sliderCollection->Clear();
    m_units.Clear();
    m_heroes.Clear();
    ChooseHero(heroes);
    const auto* const home = Core::Player().GetBaseArmy();
    for (const Rules::ArmyUnits& stack : units) {
        const auto isSame = [&](const Rules::ArmyUnits& own) { return own.ConfigId() == stack.ConfigId(); };
        const Rules::ArmyUnits* const own = home ? home->Units().Find(isSame) : nullptr;
        m_sliderCollection->GetNewObject<ArmyCompositionSlider>()->Init(this, own ? *own : stack, stack.Amount());
    }
    UpdateHeroInfo();
}

void ArmyCompositionScreen::OnEnable() {
    m_changes = GameStateNotification::When(NotificationType::PlayerArmy, [this] { FollowThoseAtHome(); });
}

void ArmyCompositionScreen::FollowThoseAtHome() {
    const auto* const home = Core::Player().GetBaseArmy();
    for (auto* row : m_sliderCollection->GetCollection<ArmyCompositionSlider>()) {
        const int left = home ? Rules::ArmyExt::CountUnits(home->Units(), row->Units().ConfigId()) : 0;
        row->Init(this, *ArmyOps::CreateArmyUnit(row->Units().Config(), left), std::min(row->Value(), left));
    }
}

void ArmyCompositionScreen::ChooseHero(const Rules::HeroList& wanted) {
    const auto atHome = [](std::string_view id) { return Rules::ArmyExt::GetHero(HeroesAtHome(), id); };
    const Rules::Hero* hero = wanted.Empty() ? nullptr : atHome(wanted[0].ConfigId());
    if (!hero && m_currentHero) hero = atHome(m_currentHero->ConfigId());
    m_currentHero = hero ? Share(*hero) : nullptr;
}

// ---- the hero ----

void ArmyCompositionScreen::UpdateHeroInfo() {
    m_hero->SetActive(m_currentHero != nullptr);
    if (m_currentHero) ShowHero(*m_currentHero);
    UpdateArmyTotals();
}

void ArmyCompositionScreen::ShowHero(const Rules::Hero& hero) {
    m_heroNameLabel->SetLabel(LS::Get(hero.Config()->Name));
    AssetCache::SetHeroImage(*m_heroImage, hero.Config()->Image);
    AssetCache::SetHeroImage(*m_heroIcon, hero.Config()->Icon);
    for (int i = 0; const auto& star : m_heroStars) star->SetActive(i++ < HeroOps::HeroStars(hero));

    const auto& skills = hero.Skills().Values();
    for (std::size_t i = 0; i < m_skillIconContainers.size(); ++i) {
        const bool isThere = i < skills.size() && i < m_skillIcons.size() && skills[i].Config;
        m_skillIconContainers[i]->SetActive(isThere);
        if (isThere) m_skillIcons[i]->SetSprite(AssetCache::GetHeroSkillIcon(skills[i].Config->Icon));
    }
}

void ArmyCompositionScreen::OnButtonChangeLeftHeroClicked() {
    m_heroesPopupCollection->Clear();
    m_heroSelection.clear();
    for (const Rules::Hero& hero : HeroesAtHome()) {
        if (hero.ConfigId() == Core::Player().DefenceHero()) continue;
        const bool isCurrent = m_currentHero && m_currentHero->ConfigId() == hero.ConfigId();
        m_heroesPopupCollection->GetNewObject<HeroSelectionButton>()->Init(
            this, hero, static_cast<int>(m_heroSelection.size()), isCurrent);
        m_heroSelection.push_back(Share(hero));
    }
    ShowHeroList(true);
}

void ArmyCompositionScreen::SelectHero(int index) {
    m_currentHero = m_heroSelection.at(static_cast<std::size_t>(index));
    ShowHeroList(false);
    UpdateHeroInfo();
}

void ArmyCompositionScreen::OnCancelHeroSelectionButtonClicked() { ShowHeroList(false); }

void ArmyCompositionScreen::ShowHeroList(bool isShown) {
    m_heroesPopup->SetActive(isShown);
    m_armyControls->SetActive(!isShown);
}

// ---- the units ----

// What may go with so many units may go with fewer, too.
int ArmyCompositionScreen::AdjustUnitAmount(const Rules::ArmyUnits& unitToAdjust, int newAmount) {
    if (newAmount <= 0) return 0;
    Rules::UnitList trial = Rules::ArmyUnits::DeepClone(m_units);
    Rules::ArmyUnits* stack =
        trial.Find([&](const Rules::ArmyUnits& own) { return own.ConfigId() == unitToAdjust.ConfigId(); });
    if (!stack) stack = &trial.Add(ArmyOps::CreateArmyUnit(unitToAdjust.Config(), newAmount));
    const auto mayGo = [&](int amount) {
        stack->SetAmount(amount);
        return Test(m_hexPos, trial, m_heroes) == Rules::Status::OK;
    };
    if (mayGo(newAmount)) return newAmount;
    int allowed = 0, refused = newAmount;
    while (refused - allowed > 1) {
        const int middle = allowed + (refused - allowed) / 2;
        (mayGo(middle) ? allowed : refused) = middle;
    }
    return allowed;
}

void ArmyCompositionScreen::UpdateArmyTotals() {
    m_units.Clear();
    for (const auto* row : m_sliderCollection->GetCollection<ArmyCompositionSlider>())
        if (row->Value() > 0) m_units.Add(ArmyOps::CreateArmyUnit(row->Units().Config(), row->Value()));
    m_heroes.Clear();
    if (m_currentHero) m_heroes.Add(m_currentHero->DeepClone());

    const Rules::Player& player = Core::Player();
    const int heroPower = HeroOps::HeroPower(m_heroes);
    std::int64_t load = 0, seconds = 0;
    if (m_currentHero) {  // an army without one has no speed
        const auto army = ArmyOps::CreateTraveling(Core::Config(), player, Core::TimeNow(), {}, player.BaseHexPos(),
                                                   m_hexPos, m_units, m_heroes);
        load = ArmyOps::ArmyLoad(*army, Core::Config(), player);
        seconds = static_cast<std::int64_t>(army->TravelDuration().Value);
    }
    m_unitsLabel->SetLabel(NumberToString(Rules::ArmyExt::CountUnits(m_units)) + " / " +
                           NumberToString(Rules::PlayerOps::MaxArmySize(Core::Config(), player)));
    m_loadLabel->SetLabel(FormatLargeValue(load));
    m_heroPowerLabel->SetLabel(FormatLargeValue(heroPower));
    m_totalPowerLabel->SetLabel(FormatLargeValue(ArmyOps::TotalArmyPower(m_units, m_heroes)));
    if (const auto layout = m_marchButton->Layout()) layout->ActivateLayout("timer");
    m_marchButton->SetLabel(TimerToString(ClampToInt32(seconds), false, false, false), BLWTextFieldID::Timer);
}

void ArmyCompositionScreen::OnMaximizeButtonClicked() {
    const ArmyOps::ComposedArmy strongest = ArmyOps::CreateMostPowerfulArmy(Core::Config(), Core::Player());
    SetData(strongest.Units, strongest.Heroes);
}

void ArmyCompositionScreen::OnClearButtonClicked() {
    for (auto* row : m_sliderCollection->GetCollection<ArmyCompositionSlider>()) row->SetValue(0);
}

// ---- presets ----

void ArmyCompositionScreen::PresetButtonClicked(int index) {
    m_selectedPreset = index;
    UpdatePresets();
}

void ArmyCompositionScreen::UpdatePresets() {
    m_presets->Create(NumPresets);
    for (int i = 0; i < m_presets->GetCount(); ++i) {
        m_presets->GetItem<ArmyPresetButton>(i)->Init(i);
        auto* const button = m_presets->GetItem<BLWButton>(i);
        button->SetLabel(NumberToText(i + 1));
        if (const auto layout = button->Layout()) layout->ActivateLayout(i == m_selectedPreset ? "selected" : "empty");
    }
}

// ---- going ----

void ArmyCompositionScreen::OnMarchButtonClicked() {
    if (ServerCmds::IsSendArmyPending() || !TestSendArmy(m_hexPos, m_units, m_heroes)) return;
    PostEvent("gameplay_map_command_sendTroop_gen");
    ServerCmds::SendArmy(m_hexPos, m_units, HeroOps::GetHeroIds(m_heroes));
    HideMe();
    if (Map3D* map = Map3D::Instance()) map->ZoomToBaseAndPOI(m_hexPos);
}

}  // namespace Korrin::Client
