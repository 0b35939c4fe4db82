#include "Client/base/screens/HeroSelectionPopup.h"

#include "Engine/Core/army/Hero.h"
#include "Utils/widgets/BLWCollection.h"

namespace Korrin::Client {

void HeroSelectionPopup::Describe(Description<HeroSelectionPopup>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_heroes", &HeroSelectionPopup::m_heroes);
    is.Operation("ConfirmClicked", &HeroSelectionPopup::ConfirmClicked);
}

void HeroSelectionPopup::Init(std::string, std::function<void(const std::string&)>) {}
void HeroSelectionPopup::SelectHero(int) {}
void HeroSelectionPopup::ConfirmClicked() {}
void HeroSelectionPopup::OnDisable() {}
void HeroSelectionPopup::Fill() {}

}  // namespace Korrin::Client
