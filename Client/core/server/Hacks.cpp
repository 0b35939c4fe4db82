/*
 * Offers the commands with which a developer changes a game for trying things out: filling or
 * emptying the inventory, granting skills and units, skipping time and calling others to attack.
 * The functions are thin and mostly turn a choice into one call of ServerCmds, so the change
 * itself is left to the server. Those that need lists, such as GetItems and GetUnits, first build
 * them from the client's configuration.
 */
#include "Client/core/server/Hacks.h"

#include <algorithm>
#include <set>
#include <string>

#include "Base/Log.h"
#include "Client/core/Core.h"
#include "Client/core/server/ServerCmds.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/ConfigUtils.h"
#include "Engine/Core/economy/ItemOps.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerName.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Transport/contracts/HackMessages.h"

namespace Korrin::Client::Hacks {

using Rules::ItemCollection;
using Rules::ItemType;
using Transport::OutpostAction;
using Transport::OutpostOccupier;

namespace {

// The three flags ask for hard currency, resources and inventory to be cleared, in the order in
// which the Clear functions below set them. Here all are off, so the items are only added.
void Give(const ItemCollection& items) { ServerCmds::HackInventory(false, false, false, items); }

void HackMe50(const std::string& what) {
    // Sends 50 separate commands, one for each attack, reinforcement or scout.
    for (int i = 0; i < 50; ++i) ServerCmds::HackMe(what);
}

// Serves structures and skills alike, as both tell whether an upgrade is in progress and have a
// price for finishing it. What is not being upgraded is passed over.
template <class Upgradables>
void Complete(const Upgradables& upgradables) {
    for (const auto& upgradable : upgradables)
        if (upgradable.IsUpgradeInProgress())
            ServerCmds::GetNow(
                upgradable,
                Rules::UpgradeOps::GetNowCost(upgradable, Core::Config(), Core::Player(), Core::Now()).Num("t_hc"));
}

}  // namespace

// ---- inventory ----

void ClearHC() { ServerCmds::HackInventory(true, false, false, ItemCollection()); }
void ClearRSS() { ServerCmds::HackInventory(false, true, false, ItemCollection()); }
void ClearInventory() { ServerCmds::HackInventory(false, false, true, ItemCollection()); }
void GetHC() { Give(ItemCollection("(t_hc=5000)")); }
void GetResources() { Give(ItemCollection("(t_rss_a=50000,t_rss_b=50000,t_rss_c=50000,t_rss_d=50000)")); }
void GetItems() {
    ItemCollection items;
    // Leaves out currencies and resources, which have functions of their own above, except for the
    // guild's currency, and items without a type. Of every other item there are ten.
    for (const auto& [id, item] : Core::Config().Items)
        if (item->Type != ItemType::None && item->Type != ItemType::HardCurrency &&
            item->Type != ItemType::GuildCurrency && item->Type != ItemType::Resource)
            items.Add(id, 10);
    Give(items);
}
void GetArmySpeedups() {
    ItemCollection items;
    // One of each item that can speed up an army, as ItemOps picks them from the configuration.
    for (const std::string& id : Rules::ItemOps::GetItemsForArmySpeedup(Core::Config())) items.Add(id, 1);
    Give(items);
}
void HackSetName(const Rules::PlayerName& name) {
    // The item for a change of name is asked for first, so that the request to set the name finds
    // it in the inventory.
    Give(ItemCollection("(t_set_name=1)"));
    ServerCmds::SetName(name, false);
}

// ---- skills, units and structures ----

void GetSuperMiningSpeed() { ServerCmds::HackGetSkill("sk_hack_supermining"); }
void GetSuperArmyLoad() { ServerCmds::HackGetSkill("sk_hack_superload"); }
void GetSuperArmySpeed() { ServerCmds::HackGetSkill("sk_hack_superspeed"); }
void GetSuperArmySize() { ServerCmds::HackGetSkill("sk_hack_super_army_size"); }
void GetSuperMaxUnits() { ServerCmds::HackGetSkill("sk_hack_super_max_units"); }
void GetSuperHospitalSize() { ServerCmds::HackGetSkill("sk_hack_super_hospital_size"); }
void GetSuperProductionSpeed() { ServerCmds::HackGetSkill("sk_hack_super_production_speed"); }
void GetAllSkills() { ServerCmds::HackGetAllSkills("skills"); }
void GetAllArmyUnitSkills() { ServerCmds::HackGetAllSkills("army_unit_skills"); }
void GetAllHeroSkills() { ServerCmds::HackGetAllSkills("hero_skills"); }
// Some of each level of each unit.
void GetUnits() {
    const Rules::Config& config = Core::Config();
    Rules::UnitList units;
    std::set<std::string> known;
    for (const auto& [master, record] : config.ArmyUnits) {
        const auto [first, last] = Rules::ConfigUtils::GetIndexRange(master);
        // Begins at level 1 even if the range begins lower.
        for (std::int32_t level = std::max(first, 1); level <= last; ++level) {
            const auto& unit = config.GetArmyUnit(Rules::ConfigUtils::GetSpecificLevel(master, level));
            // An id that was seen before ends the loop for this record. If levels 1 to 3 give
            // three units and level 4 gives the third again, three are added and the rest of the
            // range is skipped.
            if (!known.insert(unit->ID).second) break;
            units.Emplace(unit, 50);
        }
    }
    ServerCmds::HackGetUnits(units);
}
void GetAllStructures() { ServerCmds::HackGetAllStructures(); }
void HospitalizeBaseArmy() { ServerCmds::HackHospitalizeBaseArmy(); }
// The word says which part of the player is to be emptied; the other Clear functions here differ
// only in it.
void ClearSkills() { ServerCmds::HackClear("skills"); }
void ClearBoosts() { ServerCmds::HackClear("boosts"); }
void ClearStructures() { ServerCmds::HackClear("structures"); }
void ClearBaseArmy() { ServerCmds::HackClear("basearmy"); }
void ClearHospital() { ServerCmds::HackClear("hospital"); }

// ---- time ----

void HackAdvanceTime(int seconds) { ServerCmds::HackAdvanceTime(seconds); }
void FullProduction() { ServerCmds::HackProduction("full_production"); }
void ArmiesToTarget() { ServerCmds::HackArmies(); }
void SkipTimers() { ServerCmds::HackSkipTimers(); }
// Uses GetNow for each upgrade in progress, structures first and then skills, so it sends as many
// commands as there are upgrades.
void CompleteUpgrades() {
    Complete(Core::Player().Structures());
    Complete(Core::Player().Skills());
}

// ---- others come to this player ----

void AttackMe() { ServerCmds::HackMe("attack_me"); }
// The variants for the second guild differ from the plain ones only in the word that is sent.
void AttackMe_Guild2() { ServerCmds::HackMe("attack_me2"); }
void ReinforceMe() { ServerCmds::HackMe("reinforce_me"); }
void AttackMyMine() { ServerCmds::HackMe("attack_my_mine"); }
void AttackMyOutpost() { ServerCmds::HackMe("attack_my_outpost"); }
void ReinforceMyOutpost() { ServerCmds::HackMe("reinforce_my_outpost"); }
void ScoutMe() { ServerCmds::HackMe("scout_me"); }
void AttackMe50() { HackMe50("attack_me"); }
void AttackMe50_Guild2() { HackMe50("attack_me2"); }
void ReinforceMe50() { HackMe50("reinforce_me"); }
void ScoutMe50() { HackMe50("scout_me"); }

// ---- the world ----

void ResetOutpostContests(OutpostOccupier whose) { ServerCmds::HackOutposts(OutpostAction::ResetProgress, whose); }
void ElapseOutpostContests(OutpostOccupier whose) { ServerCmds::HackOutposts(OutpostAction::ElapseContest, whose); }
void OpenOutposts(OutpostOccupier whose) { ServerCmds::HackOutposts(OutpostAction::Open, whose); }
void CloseOutposts(OutpostOccupier whose) { ServerCmds::HackOutposts(OutpostAction::Close, whose); }
void KillServer() { ServerCmds::HackKillServer(); }

// Sends nothing to the server. It works out the limits from the client's own configuration and
// player and writes them to the log.
void OutputCapabilities() {
    using enum Rules::CapabilityEffect;
    const Rules::Config& config = Core::Config();
    const Rules::Player& player = Core::Player();
    const auto vault = [&](Rules::CapabilityEffect effect) {
        return Rules::StructureOps::GetVaultLimit(config, player, effect);
    };
    // The values stand in the order of the placeholders, from the four vaults to the units, so a
    // new line needs its value at the same place.
    Log(LogLevel::Information,
        "Vault_A: {a}\nVault_B: {b}\nVault_C: {c}\nVault_D: {d}\nMax army size: {size}\nMax armies out: {out}\n"
        "Max units: {units}\n",
        vault(VaultLimitA), vault(VaultLimitB), vault(VaultLimitC), vault(VaultLimitD),
        Rules::PlayerOps::MaxArmySize(config, player), Rules::PlayerOps::MaxArmiesOut(config, player),
        Rules::PlayerOps::MaxUnits(config, player));
}
void StartBaseUpgrader() {}

}  // namespace Korrin::Client::Hacks
