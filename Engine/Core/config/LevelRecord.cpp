/*
 * Makes the record of one level out of its master. The master is copied, the copy gets the id that
 * was asked for, and each formula listed for the record's type is evaluated with the level as $x.
 * The lists pair a formula member with its value member, whose type picks the Evaluate that stores
 * the result. A formula that is not listed is never evaluated, and its value stays as the master
 * has it.
 */
#include "Engine/Core/config/LevelRecord.h"

#include <algorithm>
#include <string>
#include <tuple>
#include <type_traits>

#include "Engine/Core/formula/ExpressionEvaluator.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core {
namespace {

// Value is deduced from the member, so a list entry needs no type of its own.
template <class Record, class Value>
struct LevelValue {
    std::string Record::*formula;
    Value Record::*value;
};

// Which members of a record hold a formula, and which ones its value.
template <class Record>
constexpr std::tuple levelValues{};

// A type without such a list would get the empty one above: it would still compile, and its level
// records would keep the master's values.
template <>
constexpr std::tuple levelValues<ConfigStructure>{
    LevelValue{&ConfigStructure::PowerFormula, &ConfigStructure::Power},
    LevelValue{&ConfigStructure::UpgradeTimeFormula, &ConfigStructure::UpgradeTime},
    LevelValue{&ConfigStructure::UpgradeCostFormula, &ConfigStructure::UpgradeCost},
    LevelValue{&ConfigStructure::PrereqsFormula, &ConfigStructure::Prereqs},
    LevelValue{&ConfigStructure::PrefabFormula, &ConfigStructure::Prefab},
    LevelValue{&ConfigStructure::StructureIconFormula, &ConfigStructure::StructureIcon},
};
template <>
constexpr std::tuple levelValues<ConfigSkill>{
    LevelValue{&ConfigSkill::PowerFormula, &ConfigSkill::Power},
    LevelValue{&ConfigSkill::ValueFormula, &ConfigSkill::Value},
    LevelValue{&ConfigSkill::UpgradeTimeFormula, &ConfigSkill::UpgradeTime},
    LevelValue{&ConfigSkill::UpgradeCostFormula, &ConfigSkill::UpgradeCost},
    LevelValue{&ConfigSkill::PrereqsFormula, &ConfigSkill::Prereqs},
};
// Power is not among these, so a unit has that of its master: "u_test.9" made from "u_test.1/2"
// has the power of level 1.
template <>
constexpr std::tuple levelValues<ConfigArmyUnit>{
    LevelValue{&ConfigArmyUnit::UpgradeTimeFormula, &ConfigArmyUnit::UpgradeTime},
    LevelValue{&ConfigArmyUnit::UpgradeCostFormula, &ConfigArmyUnit::UpgradeCost},
    LevelValue{&ConfigArmyUnit::BuildTimeFormula, &ConfigArmyUnit::BuildTime},
    LevelValue{&ConfigArmyUnit::BuildCostFormula, &ConfigArmyUnit::BuildCost},
    LevelValue{&ConfigArmyUnit::HealTimeFormula, &ConfigArmyUnit::HealTime},
    LevelValue{&ConfigArmyUnit::HealCostFormula, &ConfigArmyUnit::HealCost},
    LevelValue{&ConfigArmyUnit::PromotionTimeFormula, &ConfigArmyUnit::PromotionTime},
    LevelValue{&ConfigArmyUnit::PromotionCostFormula, &ConfigArmyUnit::PromotionCost},
    LevelValue{&ConfigArmyUnit::RefundFormula, &ConfigArmyUnit::Refund},
    LevelValue{&ConfigArmyUnit::PrereqsFormula, &ConfigArmyUnit::Prereqs},
};
template <>
constexpr std::tuple levelValues<ConfigMine>{
    LevelValue{&ConfigMine::ReservesFormula, &ConfigMine::Reserves},
    LevelValue{&ConfigMine::OutputFormula, &ConfigMine::Output},
    LevelValue{&ConfigMine::ExpirationFormula, &ConfigMine::Expiration},
    LevelValue{&ConfigMine::BonusItemFormula, &ConfigMine::BonusItem},
    LevelValue{&ConfigMine::PrefabFormula, &ConfigMine::Prefab},
};
// Everything else about a hero, such as the initial skills, is the same at all levels.
template <>
constexpr std::tuple levelValues<ConfigHero>{
    LevelValue{&ConfigHero::PowerFormula, &ConfigHero::Power},
};
template <>
constexpr std::tuple levelValues<ConfigHeroSkill>{
    LevelValue{&ConfigHeroSkill::SkillsFormula, &ConfigHeroSkill::Skills},
};

void Evaluate(const std::string& formula, ExpressionParams x, std::string& value) {
    value = ExpressionEvaluator::EvaluateCompoundToString(formula, x);
}
void Evaluate(const std::string& formula, ExpressionParams x, float& value) {
    value = ExpressionEvaluator::EvaluateCompoundToFloat(formula, x);
}
// Covers the integer members of any width; the fraction of a result is lost, so "[7.99]" gives 7.
template <std::integral Integer>
void Evaluate(const std::string& formula, ExpressionParams x, Integer& value) {
    value = ExpressionEvaluator::EvaluateCompoundToInt(formula, x);
}

}  // namespace

template <class Record>
std::shared_ptr<const Record> MakeLevelRecord(const Record& master, std::string_view id) {
    // Units may have any level, even one beyond their master's range. All others have to lie
    // within it.
    if (!std::is_same_v<Record, ConfigArmyUnit> && !ConfigUtils::IsValidConfigId(master.ID, id))
        throw CoreError("Invalid config ID: " + std::string(id));

    // The copy brings along whatever does not depend on the level, and leaves the master
    // unchanged.
    const auto record = std::make_shared<Record>(master);
    record->ID = id;
    record->MasterID = master.ID;

    // This is the range of the id itself and not of the master, so "u_test.9" gives 9 to 9 and $x
    // = 9. It matters for an id that is a range: "u_a.[$x=3-5]" has level 0, which is raised to 3.
    const auto [min, max] = ConfigUtils::GetIndexRange(id);
    const std::vector<ExpressionParam> x{{"$x", std::min(std::max(ConfigUtils::GetLevel(id), min), max)}};
    // Formulas are read from the master and results go into the copy, so no formula sees another's
    // result. If one raises an error, the caller gets no record at all.
    const auto evaluate = [&](const auto&... values) {
        (Evaluate(master.*values.formula, x, (*record).*values.value), ...);
    };
    std::apply(evaluate, levelValues<Record>);
    return record;
}

// The template's body is in this file alone, so each type of record needs its line here to be
// linked elsewhere.
template std::shared_ptr<const ConfigStructure> MakeLevelRecord(const ConfigStructure&, std::string_view);
template std::shared_ptr<const ConfigSkill> MakeLevelRecord(const ConfigSkill&, std::string_view);
template std::shared_ptr<const ConfigArmyUnit> MakeLevelRecord(const ConfigArmyUnit&, std::string_view);
template std::shared_ptr<const ConfigMine> MakeLevelRecord(const ConfigMine&, std::string_view);
template std::shared_ptr<const ConfigHero> MakeLevelRecord(const ConfigHero&, std::string_view);
template std::shared_ptr<const ConfigHeroSkill> MakeLevelRecord(const ConfigHeroSkill&, std::string_view);

}  // namespace Korrin::Engine::Core
