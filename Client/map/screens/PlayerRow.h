// An army in a list: whose it is, who leads it, and how strong it is.
#pragma once
#include <cstdint>

#include "Client/core/Names.h"
#include "Engine/Core/army/UnitList.h"

namespace Korrin::Engine::Core {
struct ScoutedArmy;
}

namespace Korrin::Client {

class PlayerRow : public Component {
public:
    static void Describe(Description<PlayerRow>& is);

    void Init(const Rules::ArmyBase& army);
    void Init(const Rules::ScoutedArmy& army);

    // ---- buttons ----
    void HeroClicked();
    void InfoClicked();

    // What a row shows of anybody; blank for one who isn't known.
    static void ShowPlayer(BLWText& name, std::int64_t playerId);
    static void ShowLeader(BLWButton& button, const Rules::HeroList& heroes);

private:
    void Fill(std::int64_t playerId, const Rules::HeroList& heroes, int power);

    Ref<BLWText> m_playerName, m_power;
    Ref<BLWButton> m_hero;
};

}  // namespace Korrin::Client
