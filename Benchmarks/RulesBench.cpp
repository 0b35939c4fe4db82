#include <algorithm>

#include "Benchmarks/Bench.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/CapabilityOps.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Engine::Core;

// A player with every skill at its highest level, every boost, every slot built on, and heroes with skills.
struct Veteran {
    Config config = Config::TestConfig();
    Player player{7};
    HeroList heroes;

    Veteran() {
        // The built-in configuration is small: as many skills more as a full game has.
        for (int i = 0; i != 100; ++i)
            PutRecord(config.Skills, {.ID = "sk_more_" + std::to_string(i) + ".[$x=0-5]",
                                      .Effect = static_cast<CapabilityEffect>(i % 50),
                                      .EffectDetail = "*",
                                      .ValueFormula = "[$x*0.05]",
                                      .Type = SkillType::Player});
        const auto highest = [](const std::string& id) {
            return ConfigUtils::GetSpecificLevel(id, ConfigUtils::GetIndexRange(id).second);
        };
        for (const auto& [id, skill] : config.Skills)
            if (skill->Type == SkillType::Player) player.Skills().Emplace(config.GetSkill(highest(id)));
        for (const auto& [id, boost] : config.Boosts) player.Boosts().Emplace(boost, 0, boost->Duration);
        std::uint8_t number = 0;
        for (const auto& [id, structure] : config.Structures)
            for (const std::int32_t slot : structure->GetAllowedSlots())
                player.Structures().Emplace(Guid({++number}), config.GetStructure(highest(id)),
                                            Structure::Values{.StructureSlot = slot});
        heroes.Emplace("u_hero.1", std::vector{HeroSkill(config.GetHeroSkill("hs_rc.5"), 0),
                                               HeroSkill(config.GetHeroSkill("hs_rf.5"), 1)});
    }
};

// As a base's screen asks for them in every frame, and the composition of an army with every change.
const Bench capability("rules: 1000 capability values, all researched", "", [] {
    return Sides([veteran = std::make_shared<const Veteran>()] {
        const auto& [config, player, heroes] = *veteran;
        const Structure* const producer = player.Structures().Find(
            [](const Structure& structure) { return structure.Config()->ProducedType == Strings::ITEM_RSSA; });
        float sum = 0;
        for (int i = 0; i != 500; ++i) {
            sum += CapabilityOps::GetCapabilityFloatValue(config, player, CapabilityEffect::ProductionSpeed,
                                                          {.Detail = Strings::ITEM_RSSA, .Structure = producer->Id()});
            sum += CapabilityOps::GetCapabilityFloatValue(config, player, CapabilityEffect::ArmySpeed,
                                                          {.Heroes = &heroes});
        }
        return sum;
    });
});

// What the buildings of a base ask in every frame to choose their looks, and the popup of an upgrade for its buttons.
const Bench frame("rules: a frame of a base's screen", "", [] {
    return Sides([veteran = std::make_shared<Veteran>()] {
        constexpr std::int64_t now = 1800;  // every boost runs
        const Config& config = veteran->config;
        Player& player = veteran->player;
        std::int64_t sum = 0;
        for (const Structure& structure : player.Structures()) {
            const std::string& product = structure.Config()->ProducedType;
            sum += UpgradeOps::CanTheoreticallyUpgrade(structure, player);
            if (std::ranges::find(Strings::ITEM_ALL_RESOURCES, product) == Strings::ITEM_ALL_RESOURCES.end()) continue;
            StructureOps::UpdateProduction(config, player, product, now);
            sum += StructureOps::GetTotalProduction(player).Num(product);
            sum += StructureOps::ProductionAtLimitTime(config, player, structure, now);
        }
        const Structure& shown = player.Structures()[0];
        sum += UpgradeOps::TestUpgrade(shown, config, player) == Status::OK;
        sum += UpgradeOps::TestGetNow(shown, config, player, now, {}) == Status::OK;
        return sum + UpgradeOps::GetNowCost(shown, config, player, now).Num(Strings::ITEM_HARD_CURRENCY);
    });
});

}  // namespace
}  // namespace Korrin::Benchmarks
