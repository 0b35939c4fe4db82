#include "Client/base/screens/DefenceScreen.h"

#include "Client/screens/HeroSelectionButton.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/widgets/BLWCollection.h"

namespace Korrin::Client {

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

void DefenceScreen::OnEnable() {}
void DefenceScreen::OnDisable() {}
void DefenceScreen::Fill() {}
void DefenceScreen::ChangeHeroClicked() {}
void DefenceScreen::OnHeroIconClicked() {}

}  // namespace Korrin::Client
