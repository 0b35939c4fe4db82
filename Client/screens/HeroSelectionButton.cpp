/*
 * Fills a button with a hero's icon and stars and passes a tap on as the index given to Init.
 * Until Init has run there is no listener, and a tap does nothing.
 */
#include "Client/screens/HeroSelectionButton.h"

#include "Client/core/AssetCache.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/HeroOps.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Utils/widgets/BLWUIHook.h"

namespace Korrin::Client {

void HeroSelectionButton::Describe(Description<HeroSelectionButton>& is) {
    is.Inherits<BLWButton>();
    is.Operation("OnButtonClick", &HeroSelectionButton::OnButtonClick);
}

void HeroSelectionButton::Init(IHeroSelectionButtonCallback* ui, const Rules::Hero& hero, int heroIndex,
                               bool selected) {
    m_ui = ui;
    m_heroIndex = heroIndex;
    if (const auto layout = Layout()) layout->ActivateLayout(selected ? "selected" : "stars");
    SetIcon(AssetCache::GetHeroIcon(hero.Config()->Icon));

    const auto* const stars = Owner().FindBelow<Brellow::Utils::BLWUIHook>(Platform::Among::All);
    if (!stars) return;
    int number = 0;
    // Stars are lit from the first child on. With five children and a hero of three stars, number
    // runs from 0 to 4 and only 0, 1 and 2 pass.
    for (const auto& star : stars->Owner().Children()) star->SetActive(number++ < Rules::HeroOps::HeroStars(hero));
}

void HeroSelectionButton::OnButtonClick() {
    if (m_ui) m_ui->SelectHero(m_heroIndex);
}

}  // namespace Korrin::Client
