// The heroes at home, of whom the player takes one.
//
//     if (auto* popup = BLWScreenManager::Show<HeroSelectionPopup>(ScreenID::HeroSelectionPopup))
//         popup->Init(hero, [](const std::string& chosen) { ... });
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "Client/core/Names.h"
#include "Client/screens/HeroSelectionButton.h"

namespace Korrin::Client {

class HeroSelectionPopup : public BLWScreen, public HeroSelectionButton::IHeroSelectionButtonCallback {
public:
    static void Describe(Description<HeroSelectionPopup>& is);

    // Heroes are named by their configuration ids. The callback comes after the popup has closed.
    void Init(std::string currentHeroId, std::function<void(const std::string& heroId)> confirmCallback);
    void SelectHero(int index) override;
    void ConfirmClicked();

    void OnDisable() override;

private:
    void Fill();

    Ref<BLWCollection> m_heroes;
    std::function<void(const std::string&)> m_confirmCallback;
    std::vector<std::shared_ptr<const Rules::Hero>> m_heroSelection;  // as the list shows them
    std::string m_selectedId;
};

}  // namespace Korrin::Client
