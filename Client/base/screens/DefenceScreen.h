// Who defends the base: the units at home, and the hero who leads them.
#pragma once
#include "Base/Event.h"
#include "Client/core/Names.h"

namespace Korrin::Platform {
class Image;
}

namespace Korrin::Engine::Core {
class Hero;
}

namespace Korrin::Client {

class HeroSelectionButton;

class DefenceScreen : public BLWScreen {
public:
    static void Open();
    static void Describe(Description<DefenceScreen>& is);

    void Show() override { Fill(); }
    void ChangeHeroClicked();
    void OnHeroIconClicked();

    void OnEnable() override;
    void OnDisable() override { m_changes.End(); }

private:
    void Fill();
    void ShowHero(const Rules::Hero* hero);

    Ref<BLWCollection> m_units;
    Ref<BLWText> m_armyPower, m_heroName;
    Ref<HeroSelectionButton> m_heroButton;
    Ref<Platform::Image> m_heroImage;
    Subscription m_changes;
};

}  // namespace Korrin::Client
