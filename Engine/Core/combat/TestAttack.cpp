/*
 * Builds a small, repeatable attack on Ben's base and drives it through CombatOps. The constructor
 * sets up the combat and both armies and then names the originators; after that the test calls
 * NextRound until it returns false, and End last. All of them share the clock in Now.
 */
#include "Engine/Core/combat/TestAttack.h"

#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/HeroOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/CombatOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {

// Arrive already runs in this list and uses m_lastId, World and Now, so those must stay declared
// before Attacker in the class.
TestAttack::TestAttack(const Units& attackers, const Units& defenders)
    : Combat(std::make_shared<Core::Combat>(
          Guid({0xC0}),
          CombatInput::Values{.HexPos = TestWorld::BensBase, .POIType = POI::POIType::PlayerBase, .StartTime = Now})),
      Base(*World.Map.TryGetPOI(TestWorld::BensBase)),
      Home(*World.Ben.GetBaseArmy()),
      Attacker(Arrive(World.Ann, attackers)) {
    for (Player* const player : {&World.Ann, &World.Ben, &World.Cleo}) player->Skills().Clear();
    Home.Units().CopyFrom(ListOf(World.Config, defenders));
    // The span needs an array of base class pointers, and this local serves as an array of one for
    // the length of the call.
    const ArmyBase* const defender = &Home;
    CombatOps::SetOriginators(World.State, World.Config, *Combat, Base, Attacker, {&defender, 1}, Now);
}
TestAttack::~TestAttack() = default;

// The ids count up from 1: the constructor's attacker gets 1 and the next arrival 2. The world's
// state owns the army, and the reference points into it.
OutArmy& TestAttack::Arrive(const Player& player, const Units& units, HexPos target) {
    const auto army = std::make_shared<OutArmy>(
        Guid({++m_lastId}), player.Id(),
        OutArmy::Values{.TargetHexPos = target, .TravelStarted = TimePoint::FromVal(Now), .HasArrivedAtPoi = true});
    army->Units().CopyFrom(ListOf(World.Config, units));
    army->Heroes().Add(HeroOps::CreateHero(World.Config, "u_rambo.1"));
    return World.State.Armies().Add(army->Id(), army);
}

bool TestAttack::NextRound() {
    // The clock moves before the round is resolved, so the call that returns false has advanced it
    // too, and End uses that time.
    Now += World.Config.Consts.CombatRoundDuration;
    return CombatOps::ResolveCombatRound(World.State, World.Config, *Combat, Now);
}
void TestAttack::End() { CombatOps::EndCombat(World.State, World.Config, *Combat, TimePoint::FromVal(Now)); }

}  // namespace Korrin::Engine::Core
