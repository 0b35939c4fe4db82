// Looking up the records of what armies are made of.
#include "Engine/Core/army/ArmyBase.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/ScoutReport.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Engine::Core {
namespace {

// Shared by armies and scouted armies, whose lists have the same types. The entities are changed
// in place; when a lookup raises, those before it stay resolved.
void ResolveAll(const Config& config, UnitList& units, HeroList& heroes) {
    for (ArmyUnits& stack : units) stack.ResolveConfig(config);
    for (Hero& hero : heroes) hero.ResolveConfig(config);
}

}  // namespace

// The id stays the key, so calling this again with another configuration replaces the record.
void ArmyUnits::ResolveConfig(const Core::Config& config) { m_config = config.GetArmyUnit(m_configId); }

void HeroSkill::ResolveConfig(const Core::Config& config) { Config = config.GetHeroSkill(ConfigId); }

void Hero::ResolveConfig(const Core::Config& config) {
    m_config = config.GetHero(m_configId);
    // Worked on as a copy and put back in one Assign: when the lookup of a skill raises, m_skills
    // is as it was, though m_config is already the new record.
    std::vector<HeroSkill> skills = m_skills.Values();
    for (HeroSkill& skill : skills) skill.ResolveConfig(config);
    m_skills.Assign(std::move(skills));
}

void ArmyBase::ResolveConfig(const Config& config) { ResolveAll(config, m_units, m_heroes); }

void ScoutedArmy::ResolveConfig(const Config& config) { ResolveAll(config, ArmyUnits, Heroes); }
void ScoutReport::ResolveConfig(const Config& config) {
    for (ScoutedArmy& army : Armies) army.ResolveConfig(config);
}

}  // namespace Korrin::Engine::Core
