#include "Benchmarks/Bench.h"
#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Engine::Core;

// Ann has researched everything, runs every boost and sends out a stack of each unit.
struct Veteran {
    Veteran() {
        Player& ann = world.Ann;
        ann.Skills().Clear();
        for (const auto& [id, skill] : world.Config.Skills)
            if (skill->Type == SkillType::Player)
                ann.Skills().Emplace(
                    world.Config.GetSkill(ConfigUtils::GetSpecificLevel(id, skill->IndexRange().second)));
        for (const auto& [id, boost] : world.Config.Boosts)
            ann.Boosts().Emplace(boost, TestWorld::NowSeconds, boost->Duration);
        ann.GetBaseArmy()->Units().Clear();
        for (const auto& [id, unit] : world.Config.ArmyUnits) {
            ann.GetBaseArmy()->Units().Emplace(unit, 1000);
            units.Emplace(unit, 4);
        }
    }

    TestWorld world;
    UnitList units;
    std::vector<std::string> heroes{"u_rambo.1"};
};

const Bench sending("army: 100 checks before sending one", "", [] {
    return Sides([veteran = std::make_shared<Veteran>()] {
        const TestWorld& world = veteran->world;
        int allowed = 0;
        for (int i = 0; i != 100; ++i)
            allowed += ArmyOps::TestSendArmy(world.State, world.Config, world.Ann, TestWorld::MinePos, veteran->units,
                                             veteran->heroes) == Status::OK;
        if (allowed != 100) throw InvalidOperation("The army may not be sent");
        return allowed;
    });
});

}  // namespace
}  // namespace Korrin::Benchmarks
