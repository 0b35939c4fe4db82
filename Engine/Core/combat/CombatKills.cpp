#include "Engine/Core/combat/CombatKills.h"

#include <algorithm>
#include <vector>

#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatRandom.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Engine::Core::CombatResolver {
namespace {

// All units of one type on the side that was hit.
struct Victims {
    FixedPoint Health{};
    std::int32_t Count{};
    std::int32_t Killed{};
    FixedPoint Carry{};  // the part of a unit by which the last share was rounded
};

// What one army has done to one type of unit.
struct Claim {
    std::int32_t Draw;
    CombatResultArmy* Dealer;
    std::string_view UnitId;
    FixedPoint Damage;
};

OrderedMap<std::string, Victims> CountVictims(
    const ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy>& takers) {
    OrderedMap<std::string, Victims> victims;
    for (const auto& [id, taker] : takers) {
        for (const ArmyUnits& units : taker.TotalArmyUnits()) {
            Victims& ofType = victims[units.ConfigId()];
            ofType.Health += units.Config()->Health * units.Amount();
            ofType.Count += units.Amount();
        }
    }
    return victims;
}

// In the order in which the dead are handed out. It is drawn, so that no army is always the first.
std::vector<Claim> DrawClaims(const Combat& combat,
                              ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy>& dealers) {
    CombatRandom random(CombatRandom::SeedOf(combat.Input().Id()));
    std::vector<Claim> claims;
    for (auto [id, dealer] : dealers)
        for (const auto& [unitId, damage] : combat.Data().DamageDealt.At(id))
            claims.push_back({random.Next(), &dealer, unitId, damage});
    std::ranges::stable_sort(claims, {}, &Claim::Draw);
    return claims;
}

// How many units the damage is worth. What rounding takes or adds is made up for by the next claim.
std::int32_t TakeKills(Victims& victims, FixedPoint damage) {
    const FixedPoint part = Clamp((damage + victims.Carry) / victims.Health, 0, 1);
    const FixedPoint exact = part * victims.Count;
    const std::int32_t kills = std::min(exact.RoundToInt(), victims.Count - victims.Killed);
    victims.Carry = exact - kills;
    victims.Killed += kills;
    return kills;
}

}  // namespace

void CalculateKills(const Config& config, const Combat& combat,
                    ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy>& dealers,
                    const ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy>& takers) {
    OrderedMap<std::string, Victims> victims = CountVictims(takers);
    for (auto [id, dealer] : dealers) dealer.Kills().Clear();
    for (const Claim& claim : DrawClaims(combat, dealers)) {
        Victims* const ofType = victims.Find(claim.UnitId);
        if (!ofType) continue;
        const std::int32_t kills = TakeKills(*ofType, claim.Damage);
        if (kills > 0) claim.Dealer->Kills().Emplace(config.GetArmyUnit(claim.UnitId), kills);
    }
}

}  // namespace Korrin::Engine::Core::CombatResolver
