#include "Client/screens/HeroSelectionButton.h"

namespace Korrin::Client {

void HeroSelectionButton::Describe(Description<HeroSelectionButton>& is) {
    is.Inherits<BLWButton>();
    is.Operation("OnButtonClick", &HeroSelectionButton::OnButtonClick);
}

void HeroSelectionButton::Init(IHeroSelectionButtonCallback* ui, const Rules::Hero&, int heroIndex, bool) {
    m_armyCompositionScreen = ui;
    m_heroIndex = heroIndex;
}

void HeroSelectionButton::OnButtonClick() {
    if (m_armyCompositionScreen) m_armyCompositionScreen->SelectHero(m_heroIndex);
}

}  // namespace Korrin::Client
