#include "Benchmarks/Bench.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/CapabilityOps.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Engine::Core;

// A player with every skill at its highest level, every boost, every structure, and heroes with skills.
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
            player.Structures().Emplace(Guid({++number}), config.GetStructure(highest(id)), Structure::Values{});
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

}  // namespace
}  // namespace Korrin::Benchmarks
