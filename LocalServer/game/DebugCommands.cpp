/*
 * Changes a testing player at once: gives or clears items, teaches skills, raises buildings, ends
 * timers, adds units or sends them to the hospital. Orders that name what to do are looked up in
 * tables that pair a word with a function. Teaching, clearing and building run inside
 * ChangeSpeeds, which encloses them in Speeds::Change and unlocks units afterwards. Most replies
 * are then made by Views::Own from the player as the change has left him.
 */
#include <algorithm>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "Base/Numbers.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "LocalServer/game/Commands.h"
#include "LocalServer/game/Turn.h"
#include "LocalServer/game/Views.h"
#include "LocalServer/world/Marches.h"
#include "LocalServer/world/Speeds.h"

namespace Korrin::LocalServer::Commands {

using namespace Engine::Core;
using namespace Transport;

namespace {

// Of one item, or of one kind of units. Sums, loads and power stay far below 32 bits.
constexpr std::int32_t MostAtOnce = 1'000'000;

// Both ends of the range count: 1 and 1'000'000 pass, while 0, -5 and 1'000'001 are refused.
void RequireAmount(std::int32_t amount) {
    if (amount <= 0 || amount > MostAtOnce) throw KernelError(Status::INVALID_ARGUMENT);
}

// ---- the words of an order, and what they do ----

struct Word {
    std::string_view Text;
    void (*Do)(const Turn&);
};
// The table comes as a reference to an array, so its length is known and std::end works on it.
// Words must match exactly. Callers look the word up before they change anything, so an unknown
// one leaves the player as he was.
template <std::size_t N>
const Word& Find(const Word (&words)[N], const Records::Text& text) {
    const auto* const found = std::ranges::find(words, TextOf(text), &Word::Text);
    if (found == std::end(words)) throw KernelError(Status::INVALID_ARGUMENT);
    return *found;
}

// UnlockUnits comes after the change, so it sees the new skills and buildings. It is inside the
// callback as well, so what it does still falls within Speeds::Change.
void ChangeSpeeds(const Turn& turn, const std::function<void()>& change) {
    Speeds::Change(turn.World, turn.Player, [&] {
        change();
        UnitOps::UnlockUnits(turn.Config(), turn.Player);
    });
}

// ---- learning ----

// In place of another level.
template <class Upgradable, class Record>
void Learn(ObjectModel::EntityList<Upgradable>& known, const std::shared_ptr<const Record>& record) {
    // Levels of one thing share a BaseID, so afterwards the list has exactly one entry for it. If
    // level 3 is known and level 5 is given, 5 remains. A lower level replaces a higher one just
    // the same.
    known.RemoveAll([&](const Upgradable& other) { return other.Config()->BaseID() == record->BaseID(); });
    known.Emplace(record);
}

// Research begins at level 0: what lacks that one is for trying things out.
void LearnSkills(const Turn& turn) {
    // Each skill is learnt at the end of its range: one with levels 0 to 10 at 10. One whose range
    // begins at 1 is passed over, and so is whatever isn't a skill of the player.
    for (const auto& [id, master] : turn.Config().Skills)
        if (const auto [first, last] = master->IndexRange(); master->Type == SkillType::Player && first == 0)
            Learn(turn.Player.Skills(), turn.Config().GetSkill(ConfigUtils::GetSpecificLevel(id, last)));
}
// Unlike skills, units are taken wherever their range begins: each one in the configuration is
// learnt at its highest level.
void LearnUnits(const Turn& turn) {
    for (const auto& [id, master] : turn.Config().ArmyUnits)
        Learn(turn.Player.ArmyUnitSkills(),
              turn.Config().GetArmyUnit(ConfigUtils::GetSpecificLevel(id, master->IndexRange().second)));
}

void Teach(const Config& config, HeroList& heroes) {
    for (Hero& hero : heroes) {
        // The new levels are written to a list of its own, which then replaces the hero's. Each
        // skill keeps its Order and its place. Heroes gain no skills that they lacked, just the
        // highest level of those they have.
        std::vector<HeroSkill> skills = hero.Skills().Values();
        for (HeroSkill& skill : skills) {
            const std::int32_t highest = skill.Config->IndexRange().second;
            skill = HeroSkill(config.GetHeroSkill(ConfigUtils::GetSpecificLevel(skill.ConfigId, highest)), skill.Order);
        }
        hero.Skills().Assign(std::move(skills));
    }
}
// Heroes may be at home or away with an army, so both are gone through. The state holds the armies
// of all players, hence the comparison of ids.
void TeachHeroes(const Turn& turn) {
    Teach(turn.Config(), turn.Player.GetBaseArmy()->Heroes());
    for (const auto [id, army] : turn.State().Armies())
        if (army.PlayerId() == turn.Player.Id()) Teach(turn.Config(), army.Heroes());
}

constexpr Word lessons[]{{"skills", LearnSkills}, {"army_unit_skills", LearnUnits}, {"hero_skills", TeachHeroes}};

// ---- timers ----

template <class Upgradables>
void FinishUpgrades(const Turn& turn, Upgradables& upgradables) {
    // The time that is left is itself the step: with 90 seconds to go, UpdateUpgradeTime is given
    // 90. One moment serves for the whole list. Whatever has no time left isn't touched.
    const std::int64_t now = turn.World.NowSeconds();
    for (auto& upgradable : upgradables)
        if (const std::int64_t left = UpgradeOps::UpgradeTimeLeft(upgradable, now); left > 0)
            UpgradeOps::UpdateUpgradeTime(upgradable, turn.Config(), turn.Player, left, now);
}
// This ends the work but collects nobody. ClearStructures does that itself afterwards, while the
// order to skip timers leaves it to the player.
void FinishWorkOnUnits(const Turn& turn) {
    for (PlayerArmy& army : turn.Player.Armies())
        if (const Duration left = UnitOps::EffortTimeLeft(army, turn.Now()); left > Duration::Zero)
            UnitOps::UpdateUnitsEffort(army, turn.Config(), turn.Player, left, turn.Now());
}

// ---- clearing: what is left is what a newcomer has ----

std::shared_ptr<Player> Newcomer(const Turn& turn) {
    // A player made for comparison, with the same id. The clearing functions just read from it, so
    // what a beginner owns is settled in PlayerOps::Equip and needs no second list here.
    const auto newcomer = std::make_shared<Player>(turn.Player.Id());
    PlayerOps::Equip(turn.Config(), *newcomer, turn.World.NowSeconds());
    return newcomer;
}

void ClearSkills(const Turn& turn) {
    const auto newcomer = Newcomer(turn);
    turn.Player.Skills().CopyFrom(newcomer->Skills());
    turn.Player.ArmyUnitSkills().CopyFrom(newcomer->ArmyUnitSkills());
}

void ClearBoosts(const Turn& turn) { turn.Player.Boosts().Clear(); }

// Whoever is trained or healed comes out first. The buildings stay the same ones, or they would lose their places.
void ClearStructures(const Turn& turn) {
    Player& player = turn.Player;
    FinishWorkOnUnits(turn);
    const auto isWorkedOn = [](const PlayerArmy& army) { return army.Effort().has_value(); };
    // Each collection has to take the army away or end its effort, or Find would give the same one
    // again and the loop wouldn't end. Searching anew each time means that no iterator is held
    // while the command changes the armies.
    while (const PlayerArmy* const army = player.Armies().Find(isWorkedOn))
        Run(turn, CmdCollectUnits{.army_id = ToText(army->Id())});

    const auto newcomer = Newcomer(turn);
    for (Structure& structure : player.Structures()) {
        // Buildings are matched by slot, not by their order in the list. This relies on a newcomer
        // having each slot that the player has, because the result is dereferenced below.
        const Structure* const first = newcomer->Structures().Find(
            [&](const Structure& other) { return other.StructureSlot() == structure.StructureSlot(); });
        // The id stays the building's own. Its record, slot and time of collecting are the
        // newcomer's.
        structure.Update(Structure(structure.Id(), first->Config(),
                                   {.StructureSlot = first->StructureSlot(), .CollectedAt = first->CollectedAt()}));
    }
    // The unit skills go back along with the buildings. UnlockUnits, which ChangeSpeeds calls
    // next, then works from the lowered levels.
    player.ArmyUnitSkills().CopyFrom(newcomer->ArmyUnitSkills());
}

// Those who fight can't be taken away.
UnitList& UnitsAtHome(const Turn& turn) {
    // ClearBaseArmy and the order that fills the hospital both get their units here, so neither
    // can empty the list during a fight at the base. What is returned is the base army's own list,
    // and clearing it clears the army.
    if (turn.World.Map().POIs().At(turn.Player.BaseHexPos()).CombatId()) throw KernelError(Status::POI_UNDER_COMBAT);
    return turn.Player.GetBaseArmy()->Units();
}
// The units go, but the army and its heroes stay.
void ClearBaseArmy(const Turn& turn) { UnitsAtHome(turn).Clear(); }

// Those who are being healed are among the wounded.
void ClearHospital(const Turn& turn) {
    const auto isInHospital = [](const PlayerArmy& army) {
        return army.Type() == PlayerArmyType::Hospitalized || army.Type() == PlayerArmyType::Healed;
    };
    // The armies themselves are removed, not just their units. The clear order finds them missing
    // and reports them to the client as destroyed.
    turn.Player.Armies().RemoveAll(isInHospital);
}

constexpr Word clearings[]{{"skills", ClearSkills},
                           {"boosts", ClearBoosts},
                           {"structures", ClearStructures},
                           {"basearmy", ClearBaseArmy},
                           {"hospital", ClearHospital}};

// ---- building ----

// Each level opens the way for others.
void RaiseStructures(const Turn& turn) {
    const auto canRise = [&](const Structure& structure) {
        return UpgradeOps::CanTheoreticallyUpgrade(structure, turn.Player);
    };
    // The search starts from the beginning after each step, since a building passed over before
    // may be able to rise now. If A needs B at level 2, A is skipped until B gets there, and is
    // found after that. The loop relies on GetNow raising the level, and ends when nothing can
    // rise.
    while (Structure* const structure = turn.Player.Structures().Find(canRise)) {
        // What stands at level 0 has had nothing to collect, so its time of collecting begins now.
        // This has to come before GetNow, after which the level no longer tells.
        if (structure->Level() == 0) structure->SetCollectedAt(turn.World.NowSeconds());
        UpgradeOps::GetNow(*structure, turn.Config());
    }
}

}  // namespace

// Clients send it with every connection. Silent ones are dropped here all the same.
void Run(const Turn&, const CmdHackConfigureTimeouts&) {}

ReplyHackInventory Run(const Turn& turn, const CmdHackInventory& command) {
    // Each item is looked up and its amount checked before the inventory is touched, so a refused
    // one leaves everything as it was.
    const Objects::ItemCollection added = command.items.value_or(Objects::ItemCollection());
    for (const Objects::Item& item : added.items) {
        turn.Config().GetItem(TextOf(item.item_id));
        RequireAmount(item.amount);
    }
    Inventory& inventory = turn.Player.Inventory();
    // Clearing comes before adding, so the two can be combined: clear_all together with 500 of an
    // item leaves 500 of it, not none.
    if (command.clear_all) inventory.Clear();
    if (command.clear_hc) inventory.Remove(Strings::ITEM_HARD_CURRENCY);
    if (command.clear_rss)
        for (const std::string_view resource : Strings::ITEM_ALL_RESOURCES) inventory.Remove(resource);
    inventory.Add(ItemCollectionExt::FromTransport(added));
    return Views::Own<ReplyHackInventory>(turn.Player);
}

// Where no level is named, it is the first.
ReplyHackGetSkill Run(const Turn& turn, const CmdHackGetSkill& command) {
    const std::string id(TextOf(command.skill));
    const auto& skill = turn.Config().GetSkill(ConfigUtils::HasLevel(id) ? id : ConfigUtils::GetSpecificLevel(id, 1));
    // The type is checked before the change begins, so this order can't put another type of skill
    // into the player's list.
    if (skill->Type != SkillType::Player) throw KernelError(Status::INVALID_ARGUMENT);
    ChangeSpeeds(turn, [&] { Learn(turn.Player.Skills(), skill); });
    return Views::Own<ReplyHackGetSkill>(turn.Player);
}

ReplyHackGetAllSkills Run(const Turn& turn, const CmdHackGetAllSkills& command) {
    const Word& lesson = Find(lessons, command.what);
    ChangeSpeeds(turn, [&] { lesson.Do(turn); });
    return Views::Own<ReplyHackGetAllSkills>(turn.Player);
}

ReplyHackClear Run(const Turn& turn, const CmdHackClear& command) {
    const Word& clearing = Find(clearings, command.what);
    // These shared pointers keep the armies alive through the clearing, because those that vanish
    // must still be described to the client.
    std::vector<std::shared_ptr<PlayerArmy>> before;
    for (PlayerArmy& army : turn.Player.Armies()) before.push_back(Share(army));
    ChangeSpeeds(turn, [&] { clearing.Do(turn); });

    auto reply = Views::Own<ReplyHackClear>(turn.Player);
    // What was there before and can't be found by its id now is reported. If clearing the hospital
    // removes two armies, two destroyed ones are added to the reply.
    for (const auto& army : before)
        if (!turn.Player.GetArmyWithId(army->Id()))
            reply.armies.push_back(Transport::ArmyExt::ArmyToTransportAsDestroyed(*army));
    return reply;
}

ReplyHackGetAllStructures Run(const Turn& turn, const CmdHackGetAllStructures&) {
    ChangeSpeeds(turn, [&] { RaiseStructures(turn); });
    return Views::Own<ReplyHackGetAllStructures>(turn.Player);
}

ReplyHackProduction Run(const Turn& turn, const CmdHackProduction& command) {
    if (TextOf(command.what) != "full_production") throw KernelError(Status::INVALID_ARGUMENT);
    // Producers are filled but not collected from. The limit is clamped, so one that doesn't fit
    // into 32 bits is stored as the largest value and doesn't wrap around.
    for (Structure& structure : turn.Player.Structures())
        if (StructureOps::IsProducer(structure))
            structure.SetProduced(
                ClampToInt32(StructureOps::GetProductionLimit(turn.Config(), turn.Player, structure)));
    return Views::Own<ReplyHackProduction>(turn.Player);
}

ReplyHackSkipTimers Run(const Turn& turn, const CmdHackSkipTimers&) {
    FinishUpgrades(turn, turn.Player.Structures());
    FinishUpgrades(turn, turn.Player.Skills());
    FinishUpgrades(turn, turn.Player.ArmyUnitSkills());
    FinishWorkOnUnits(turn);
    // The result is ignored: having nobody on the march is no error here, whereas CmdHackArmies
    // refuses in that case.
    Marches::SkipWays(turn.World, turn.Player);
    return Views::Own<ReplyHackSkipTimers>(turn.Player);
}

// More than the storehouse feeds, if need be.
ReplyHackGetUnits Run(const Turn& turn, const CmdHackGetUnits& command) {
    // All stacks are checked before the first unit joins, so either the whole order is carried out
    // or none of it. The greatest amount holds for each stack by itself.
    const UnitList units = turn.UnitsOf(command.army_units);
    for (const ArmyUnits& stack : units) {
        if (!UnitOps::Exists(turn.Config(), stack)) throw KernelError(Status::INVALID_ARGUMENT);
        RequireAmount(stack.Amount());
    }
    turn.World.JoinBaseArmy(turn.Player, units);
    return {.base_army = turn.BaseArmy()};
}

// More than it has beds for, if need be. But without a hospital nobody would ever heal them.
ReplyHackHospitalizeBaseArmy Run(const Turn& turn, const CmdHackHospitalizeBaseArmy&) {
    UnitList& healthy = UnitsAtHome(turn);
    if (healthy.Empty()) throw KernelError(Status::NO_UNITS_IN_ARMY);
    if (UnitOps::HospitalLimit(turn.Config(), turn.Player) == 0) throw KernelError(Status::STRUCTURE_IS_NOT_BUILT);
    // `healthy` is the base army's own list, so it must be added to the hospital before it is
    // cleared. The other way round the units would be lost.
    Engine::Core::ArmyExt::AddUnits(World::Hospital(turn.Player).Units(), healthy);
    healthy.Clear();
    return Views::Own<ReplyHackHospitalizeBaseArmy>(turn.Player);
}

}  // namespace Korrin::LocalServer::Commands
