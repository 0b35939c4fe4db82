#include "Client/base/screens/HeroSelectionPopup.h"

#include "Client/core/Core.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/player/Player.h"
#include "Utils/sound/AudioWrapper.h"
#include "Utils/widgets/BLWCollection.h"

namespace Korrin::Client {

using Brellow::Utils::AudioWrapper::PostEvent;

void HeroSelectionPopup::Describe(Description<HeroSelectionPopup>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_heroes", &HeroSelectionPopup::m_heroes);
    is.Operation("ConfirmClicked", &HeroSelectionPopup::ConfirmClicked);
}

void HeroSelectionPopup::Open(std::string currentHeroId, std::function<void(const std::string&)> confirmCallback) {
    auto* const popup = BLWScreenManager::Show<HeroSelectionPopup>(ScreenID::HeroSelectionPopup);
    if (!popup) return;
    popup->m_selectedId = std::move(currentHeroId);
    popup->m_confirmCallback = std::move(confirmCallback);
    popup->Fill();
}

void HeroSelectionPopup::Fill() {
    m_heroes->Clear();
    m_heroSelection.clear();
    const auto* const home = Core::Player().GetBaseArmy();
    if (!home) return;
    for (const Rules::Hero& hero : home->Heroes()) {
        m_heroes->GetNewObject<HeroSelectionButton>()->Init(this, hero, static_cast<int>(m_heroSelection.size()),
                                                            hero.ConfigId() == m_selectedId);
        m_heroSelection.push_back(Share(hero));
    }
}

void HeroSelectionPopup::SelectHero(int index) {
    m_selectedId = m_heroSelection.at(static_cast<std::size_t>(index))->ConfigId();
    Fill();
}

void HeroSelectionPopup::ConfirmClicked() {
    PostEvent("gameplay_map_defence_select");
    const auto confirm = std::exchange(m_confirmCallback, {});  // it may open this popup again
    HideMe();
    if (confirm) confirm(m_selectedId);
}

}  // namespace Korrin::Client
