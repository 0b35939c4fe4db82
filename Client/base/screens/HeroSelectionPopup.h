// The heroes at home, of whom the player takes one.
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
    // Heroes are named by their configuration ids. The callback comes after the popup has closed.
    static void Open(std::string currentHeroId, std::function<void(const std::string& heroId)> confirmCallback);
    static void Describe(Description<HeroSelectionPopup>& is);

    void SelectHero(int index) override;
    void ConfirmClicked();

private:
    void Fill();

    Ref<BLWCollection> m_heroes;
    std::function<void(const std::string&)> m_confirmCallback;
    std::vector<std::shared_ptr<const Rules::Hero>> m_heroSelection;  // as the list shows them
    std::string m_selectedId;
};

}  // namespace Korrin::Client
