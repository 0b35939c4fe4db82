// A player and a configuration for the tests of the economy, with numbers that can be added up in one's head.
//
// Every capability is 1 and what skills, boosts, heroes and a structure add to it. Timed work is done at that speed.
#pragma once
#include <cstdint>
#include <string>

#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"

namespace Korrin::Engine::Core {

struct TestEconomy {
    Core::Config Config;
    Core::Player Player{7};

    TestEconomy() {
        for (const EnumMember& effect : EnumMembers<CapabilityEffect>())
            SetCapability(static_cast<CapabilityEffect>(effect.number), "[1+$SKILLS+$BOOSTS+$HEROSKILLS+$STRUCTURE]");
    }

    // With a structure it contributes its level.
    void SetCapability(CapabilityEffect effect, std::string value, std::string structureBaseId = "-") {
        PutRecord(Config.Capabilities, {.ID = ToText(effect),
                                        .Effect = effect,
                                        .StructureBaseID = std::move(structureBaseId),
                                        .StructureValue = "$LEVEL",
                                        .Value = std::move(value),
                                        .Aux0 = "[ceil($SECONDS/$VALUE)]",
                                        .Aux1 = "[floor($SECONDS*$VALUE)]"});
        Config.ClearCaches();
    }

    // Adds 1 to the capability while it runs.
    Boost& AddBoost(CapabilityEffect effect, std::int64_t start, std::int64_t end) {
        const std::string skill = "sk_" + ToText(effect);
        PutRecord(Config.Skills, {.ID = skill + ".[$x=0-9]",
                                  .Effect = effect,
                                  .EffectDetail = "*",
                                  .ValueFormula = "$x",
                                  .Type = SkillType::Boost});
        ConfigBoost boost;
        boost.ID = "bu_" + ToText(effect);
        boost.Skills = skill + ".1";
        return Player.Boosts().Emplace(std::make_shared<const ConfigBoost>(boost), start, end - start);
    }

    Structure& AddStructure(std::string_view id, const Structure::Values& values = {}) {
        const auto number = static_cast<std::uint8_t>(Player.Structures().Count() + 1);
        return Player.Structures().Emplace(Guid({number}), Config.GetStructure(id), values);
    }
};

}  // namespace Korrin::Engine::Core
