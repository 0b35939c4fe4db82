// The HUD's entry of one of the player's armies on the map: its hero, what it does, and for how long. Not to be taken
// for the army of the rules, whose name it has.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <utility>

#include "Client/core/Names.h"
#include "Engine/Core/army/ArmyOps.h"

namespace Korrin::Client {

class PlayerArmy : public Component {
public:
    static void Describe(Description<PlayerArmy>& is);

    void Init(const Rules::OutArmy& army);
    void Clicked();
    void OnEnable() override;
    void OnFrame() override { Refresh(); }
    void OnDisable() override;

private:
    // None while a contest is paused: then the last time stays.
    std::optional<std::int64_t> SecondsLeft(Rules::ArmyOps::ArmyStatus status) const;
    void Refresh();

    Ref<BLWButton> m_hero;  // its look has the layouts "timer" and "label"
    std::shared_ptr<const Rules::OutArmy> m_army;
    std::optional<std::pair<Rules::ArmyOps::ArmyStatus, bool>> m_shown;  // what it does, and whether that has a time
    std::int64_t m_shownSeconds = -1;
};

}  // namespace Korrin::Client
