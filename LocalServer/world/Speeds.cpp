#include "LocalServer/world/Speeds.h"

#include <algorithm>
#include <array>

#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/economy/BoostOps.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "LocalServer/world/Marches.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer::Speeds {

using namespace Engine::Core;

namespace {

// ---- one function for each kind of work: it counts what was done, and reckons anew when it will end ----

void UpdateProduction(World& world, Player& player) {
    StructureOps::UpdateProduction(world.Config(), player, "", world.NowSeconds());
}

template <class Upgradables>
void UpdateUpgrades(World& world, Player& player, Upgradables& upgradables) {
    const std::int64_t now = world.NowSeconds();
    for (auto& upgradable : upgradables)
        if (upgradable.UpgradeFinishedAt() > now)
            UpgradeOps::UpdateUpgradeTime(upgradable, world.Config(), player, 0, now);
}
void UpdateStructures(World& world, Player& player) { UpdateUpgrades(world, player, player.Structures()); }
void UpdateSkills(World& world, Player& player) { UpdateUpgrades(world, player, player.Skills()); }
void UpdateUnitSkills(World& world, Player& player) { UpdateUpgrades(world, player, player.ArmyUnitSkills()); }

void UpdateUnits(World& world, Player& player) {
    for (PlayerArmy& army : player.Armies())
        if (army.EffortEnded() && *army.EffortEnded() > world.Now())
            UnitOps::UpdateUnitsEffort(army, world.Config(), player, Duration::Zero, world.Now());
}

void UpdateMining(World& world, Player& player) {
    for (const auto [id, army] : world.State().Armies())
        if (POI* const poi = army.PlayerId() == player.Id() ? world.Map().TryGetPOI(army.TargetHexPos()) : nullptr)
            Marches::UpdateMining(world, *poi);
}

void Update(World& world, Player& player, std::span<const CapabilityEffect> changed) {
    using enum CapabilityEffect;
    struct Work {
        void (*update)(World& world, Player& player);
        std::array<CapabilityEffect, 3> dependsOn;
    };
    constexpr Work all[]{
        {UpdateProduction, {ProductionSpeed, ProductionLimit}},
        {UpdateStructures, {StructureUpgradeSpeed}},
        {UpdateSkills, {SkillUpgradeSpeed}},
        {UpdateUnitSkills, {ArmyUnitSkillUpgradeSpeed}},
        {UpdateUnits, {UnitBuildSpeed, UnitHealSpeed, UnitPromoteSpeed}},
        {UpdateMining, {MiningSpeed, ArmyLoad}},
    };
    for (const Work& work : all)
        if (changed.empty() || std::ranges::find_first_of(changed, work.dependsOn) != changed.end())
            work.update(world, player);
}

}  // namespace

void Change(World& world, Player& player, const std::function<void()>& change,
            std::span<const CapabilityEffect> effects) {
    Update(world, player, effects);
    change();
    Update(world, player, effects);
}

// ---- boosts ----

void Boost(World& world, Player& player, const std::shared_ptr<const ConfigBoost>& boost, std::int64_t seconds) {
    const auto start = [&] {
        if (Core::Boost* const running =
                player.Boosts().Find([&](const Core::Boost& other) { return other.ConfigId() == boost->ID; }))
            running->SetDuration(running->Duration() + seconds);
        else
            player.Boosts().Emplace(boost, world.NowSeconds(), seconds);
    };
    Change(world, player, start, BoostOps::GetBoostEffects(world.Config(), *boost));
}

void Step(World& world) {
    const auto isOver = [&](const Core::Boost& boost) { return BoostOps::Expires(boost) <= world.NowSeconds(); };
    for (const auto [id, player] : world.State().Players())
        while (const Core::Boost* const over = player.Boosts().Find(isOver))
            Change(
                world, player, [&] { player.Boosts().Remove(*over); },
                BoostOps::GetBoostEffects(world.Config(), *over));
}

}  // namespace Korrin::LocalServer::Speeds
