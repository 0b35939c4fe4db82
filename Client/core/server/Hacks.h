// The wishes of developers, as commands to the server. It decides whether it obeys.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Engine::Core {
struct PlayerName;
}
namespace Korrin::Transport {
enum class OutpostOccupier : std::int32_t;
}

namespace Korrin::Client::Hacks {

// ---- inventory ----
void ClearHC();
void ClearRSS();
void ClearInventory();
void GetHC();
void GetResources();
void GetItems();
void GetArmySpeedups();
void HackSetName(const Rules::PlayerName& name);

// ---- skills, units and structures ----
void GetSuperMiningSpeed();
void GetSuperArmyLoad();
void GetSuperArmySpeed();
void GetSuperArmySize();
void GetSuperMaxUnits();
void GetSuperHospitalSize();
void GetSuperProductionSpeed();
void GetAllSkills();
void GetAllArmyUnitSkills();
void GetAllHeroSkills();
void GetUnits();
void GetAllStructures();
void HospitalizeBaseArmy();
void ClearSkills();
void ClearBoosts();
void ClearStructures();
void ClearBaseArmy();
void ClearHospital();

// ---- time ----
void HackAdvanceTime(int seconds);
void FullProduction();
void ArmiesToTarget();
void SkipTimers();
void CompleteUpgrades();

// ---- others come to this player ----
void AttackMe();
void AttackMe_Guild2();
void ReinforceMe();
void AttackMyMine();
void AttackMyOutpost();
void ReinforceMyOutpost();
void ScoutMe();
void AttackMe50();
void AttackMe50_Guild2();
void ReinforceMe50();
void ScoutMe50();

// ---- the world ----
void ResetOutpostContests(Transport::OutpostOccupier whose);
void ElapseOutpostContests(Transport::OutpostOccupier whose);
void OpenOutposts(Transport::OutpostOccupier whose);
void CloseOutposts(Transport::OutpostOccupier whose);
void KillServer();

void OutputCapabilities();  // to the log
void StartBaseUpgrader();   // nothing: the upgrader is not part of this client

}  // namespace Korrin::Client::Hacks
