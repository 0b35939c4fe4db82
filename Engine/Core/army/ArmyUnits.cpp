/*
 * Does the arithmetic of unit stacks, singly and in lists. Stacks are matched by config id, so
 * this also works before they are resolved. Sums stop at the limits of the integer and do not wrap
 * around.
 */
#include "Engine/Core/army/ArmyUnits.h"

#include <unordered_map>

#include "Base/Numbers.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/values/KUtil.h"

namespace Korrin::Engine::Core {
namespace {

auto SameUnit(const ArmyUnits& units) {
    return [&units](const ArmyUnits& other) { return other.ConfigId() == units.ConfigId(); };
}

void CheckAmount(std::int32_t amount) { KUtil::DebugCheck(amount >= 0, "Negative amount of army units."); }

}  // namespace

// The id is read before the config is moved from, because m_configId is declared before m_config.
// Swapping the two fields would break this.
ArmyUnits::ArmyUnits(std::shared_ptr<const ConfigArmyUnit> config, std::int32_t amount)
    : m_configId(config ? config->ID : std::string()), m_config(std::move(config)), m_amount(amount) {}
ArmyUnits::ArmyUnits(std::string configId, std::int32_t amount) : m_configId(std::move(configId)), m_amount(amount) {}

std::shared_ptr<ArmyUnits> ArmyUnits::DeepClone() const {
    return m_config ? std::make_shared<ArmyUnits>(m_config, m_amount)
                    : std::make_shared<ArmyUnits>(m_configId, m_amount);
}

void ArmyUnits::ResolveConfig(const Core::Config& config) { m_config = config.GetArmyUnit(m_configId); }

ArmyUnits& ArmyUnits::Add(std::int32_t amount) {
    CheckAmount(amount);
    SetAmount(SaturatingAdd(m_amount, amount));
    return *this;
}
// May go below zero: 3 less 5 leaves -2. Only SubtractInPlace removes such stacks.
ArmyUnits& ArmyUnits::Substract(std::int32_t amount) {
    CheckAmount(amount);
    SetAmount(SaturatingSubtract(m_amount, amount));
    return *this;
}

bool ArmyUnits::Contains(const UnitList& master, const ArmyUnits& required) {
    const ArmyUnits* const held = master.Find(SameUnit(required));
    return held && held->Amount() >= required.Amount();
}

// With 10 held, two required stacks of 6 fail at the second, where the need reaches 12. The sum
// has 64 bits so that it cannot overflow first, and an empty list is always met.
bool ArmyUnits::Contains(const UnitList& master, const UnitList& required) {
    std::unordered_map<std::string_view, std::int64_t> needed;
    for (const ArmyUnits& units : required) {
        if (units.Amount() < 0) return false;
        std::int64_t& neededOfUnit = needed[units.ConfigId()];
        neededOfUnit += units.Amount();
        const ArmyUnits* const held = master.Find(SameUnit(units));
        if (!held || held->Amount() < neededOfUnit) return false;
    }
    return true;
}

UnitList ArmyUnits::DeepClone(const UnitList& units) {
    UnitList copies;
    copies.CopyFrom(units);
    return copies;
}

// Copies keep the two lists from sharing a stack, so later changes to one leave the other alone.
void ArmyUnits::CombineInPlace(UnitList& units, const UnitList& newUnits) {
    for (const ArmyUnits& added : newUnits) {
        if (ArmyUnits* const held = units.Find(SameUnit(added)))
            held->SetAmount(SaturatingAdd(held->Amount(), added.Amount()));
        else
            units.Add(added.DeepClone());
    }
}

void ArmyUnits::SubtractInPlace(UnitList& units, const UnitList& removedUnits) {
    for (const ArmyUnits& removed : removedUnits) {
        ArmyUnits* const held = units.Find(SameUnit(removed));
        // Units that are not there are skipped, so call Contains first where all must be paid.
        if (!held) continue;
        held->SetAmount(SaturatingSubtract(held->Amount(), removed.Amount()));
        if (held->Amount() <= 0) units.Remove(*held);
    }
}

}  // namespace Korrin::Engine::Core
