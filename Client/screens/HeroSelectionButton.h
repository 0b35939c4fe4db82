// A hero with their stars, to be chosen in a list or only looked at.
#pragma once
#include "Client/core/Names.h"
#include "Utils/widgets/BLWButton.h"

namespace Korrin::Engine::Core {
class Hero;
}

namespace Korrin::Client {

class HeroSelectionButton : public BLWButton {
public:
    class IHeroSelectionButtonCallback {
    public:
        virtual ~IHeroSelectionButtonCallback() = default;
        virtual void SelectHero(int index) = 0;
    };

    static void Describe(Description<HeroSelectionButton>& is);

    // Nobody needs to be told of a tap: then `ui` is none.
    void Init(IHeroSelectionButtonCallback* ui, const Rules::Hero& hero, int heroIndex, bool selected);
    void OnButtonClick();

private:
    int m_heroIndex = 0;
    Ref<IHeroSelectionButtonCallback> m_ui;
};

}  // namespace Korrin::Client
