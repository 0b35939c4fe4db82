/*
 * Implements the player's lookups, its change of name and the merging of newer copies. Lookups
 * search the child lists with small predicates shared by structures, skills, boosts and armies;
 * the const versions do the work and most changeable ones cast their result. Merging updates
 * matching objects in place, so pointers to them stay valid, while an object without a match joins
 * the list as the very instance passed in. Searches by root id or for the highest level read the
 * records, so these must be resolved first.
 */
#include "Engine/Core/player/Player.h"

#include <algorithm>

#include "Base/Text.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/config/Language.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Reward.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/values/KUtil.h"

namespace Korrin::Engine::Core {
namespace {

// Lookups are written once, for a player that can't be changed.
template <class T>
T* Changeable(const T* found) {
    // Relies on being reached from non-const members, whose caller may already change the player.
    // Null passes through.
    return const_cast<T*>(found);
}

auto HasId(const Guid& id) {
    return [id](const auto& entity) { return entity.Id() == id; };
}
// Captures only a view, so the predicate must not outlive the text it was made from.
auto HasConfigId(std::string_view configId) {
    return [configId](const auto& entity) { return entity.ConfigId() == configId; };
}
auto HasBaseId(std::string_view baseId) {
    return [baseId](const IUpgradable& entity) { return ConfigUtils::GetBaseID(entity.ConfigId()) == baseId; };
}
// Dereferences the record of each structure it is asked about, so an unresolved one must not be in
// the list searched.
auto HasRootId(std::string_view rootId) {
    return [rootId](const Structure& structure) { return structure.Config()->RootID == rootId; };
}

// The first one of the highest level.
template <class T, class Predicate>
const T* FindHighest(const ObjectModel::EntityList<T>& list, Predicate fits) {
    const T* highest = nullptr;
    // The strict comparison keeps the earlier item on a tie: of levels 3, 5 and 5, the first 5 is
    // returned. Level() needs a resolved record, but is read only for items that fit.
    for (const T& item : list)
        if (fits(item) && (!highest || item.Level() > highest->Level())) highest = &item;
    return highest;
}

bool SameId(const Structure& a, const Structure& b) { return a.Id() == b.Id(); }
bool SameConfigId(const IUpgradable& a, const IUpgradable& b) { return a.ConfigId() == b.ConfigId(); }
bool SameBaseId(const IUpgradable& a, const IUpgradable& b) {
    // The base id of `a` is used up within this expression, so the view that HasBaseId captures
    // stays valid even if it points into a temporary.
    return HasBaseId(ConfigUtils::GetBaseID(a.ConfigId()))(b);
}

// Removes the elements that `stays` refuses for every newer one. Then each newer one updates the first element that it
// `replaces`; where there is none, it joins the list itself.
template <class T, class Stays, class Replaces>
void Merge(ObjectModel::EntityList<T>& held, std::span<const std::shared_ptr<T>> newer, Stays stays,
           Replaces replaces) {
    // With an empty `newer`, none_of is true for every element, so the whole list is cleared.
    held.RemoveAll(
        [&](const T& old) { return std::ranges::none_of(newer, [&](const auto& item) { return stays(old, *item); }); });
    // An item added here can be found by a later one. Two newer items that match each other
    // therefore end up as one entry, the second updating the first.
    for (const std::shared_ptr<T>& item : newer) {
        if (T* const old = held.Find([&](const T& candidate) { return replaces(candidate, *item); }))
            old->Update(*item);
        else
            held.Add(item);
    }
}

}  // namespace

Player::Player(std::int64_t id) : Player(id, Values()) {}
Player::Player(std::int64_t id, Values values) : m_id(id), m_values(std::move(values)) {}
// Defined here because the header only declares the child types, which must be complete where the
// lists are destroyed.
Player::~Player() = default;

std::string Player::Language() const { return std::string(Core::Language::GetName(LanguageCode())); }

// ---- a change of name ----

void Player::SetNameReservation(std::optional<Core::NameReservation> reservation) {
    // Asks only whether a reservation is present, not for its state, so an applied or canceled one
    // also blocks the next until it is cleared.
    if (m_nameReservation && reservation)
        throw InvalidOperation("Cannot overwrite a name reservation before the old one has been applied or canceled.");
    SetField(m_nameReservation, std::move(reservation));
}

bool Player::TryApplyNameReservation() {
    // Testing for Created up front means AsApplied below can't throw after the name has already
    // been changed.
    if (!m_nameReservation || m_nameReservation->State != NameReservationState::Created) return false;
    SetPlayerName(m_nameReservation->ReservedName);
    SetField(m_nameReservation, m_nameReservation->AsApplied());
    SetHasSetName(true);
    return true;
}

bool Player::TryCancelNameReservation() {
    if (!m_nameReservation || m_nameReservation->State != NameReservationState::Created) return false;
    SetField(m_nameReservation, m_nameReservation->AsCanceled());
    return true;
}

// ---- merging newer copies ----

Player& Player::Update(const Player& newer) {
    if (this == &newer) return *this;
    KUtil::DebugCheck(newer.m_id == m_id, "Player Id mismatch.");
    // Replaces the whole of Values at once. The name reservation, the rewards and m_ostrelId are
    // not part of it and keep what this player already holds.
    SetField(m_values, newer.m_values);
    m_boosts.CopyFrom(newer.m_boosts);
    m_scoutReportInfos = newer.m_scoutReportInfos;
    m_settings = newer.m_settings;
    return *this;
}

void Player::UpdateStructures(std::span<const std::shared_ptr<Structure>> newer) {
    // Matches by entity id, not by level id, so a structure whose level changed is still updated
    // in place.
    Merge(m_structures, newer, SameId, SameId);
}
// A skill that reached another level comes as a new one.
void Player::UpdateSkills(std::span<const std::shared_ptr<Skill>> newer) {
    // If level 2 is held and the newer list has only level 3, the old object is removed and the
    // newer one added, so pointers to the old one don't follow. The looser base id counts when the
    // newer list has both levels: the held level 2 stays, and is then updated by each of them in
    // turn.
    Merge(m_skills, newer, SameConfigId, SameBaseId);
}
void Player::UpdateArmyUnitSkills(std::span<const std::shared_ptr<ArmyUnitSkill>> newer) {
    // Both steps compare the full level id, so unlike skills, two levels with the same base id
    // remain separate entries.
    Merge(m_armyUnitSkills, newer, SameConfigId, SameConfigId);
}

void Player::UpdateArmy(const std::shared_ptr<PlayerArmy>& newer) {
    // Unlike the merges above, this handles a single army and removes none of the others. `newer`
    // must not be null.
    if (PlayerArmy* const army = GetArmyWithId(newer->Id()))
        ArmyExt::Update(*army, *newer);
    else
        m_armies.Add(newer);
}

// ---- structures ----

const Structure* Player::GetStructureWithGuid(const Guid& id) const { return m_structures.Find(HasId(id)); }
Structure* Player::GetStructureWithGuid(const Guid& id) {
    return Changeable(std::as_const(*this).GetStructureWithGuid(id));
}
const Structure* Player::GetStructureWithId(std::string_view id) const {
    const std::optional<Guid> guid = Guid::TryParse(id);
    return guid ? GetStructureWithGuid(*guid) : nullptr;
}
const Structure* Player::GetFirstStructureWithRootId(std::string_view rootId) const {
    return m_structures.Find(HasRootId(rootId));
}
const Structure* Player::GetHighestLevelStructureWithConfigBaseId(std::string_view baseId) const {
    return FindHighest(m_structures, HasBaseId(baseId));
}
const Structure* Player::GetHighestLevelStructureWithRootId(std::string_view rootId) const {
    return FindHighest(m_structures, HasRootId(rootId));
}

// ---- skills ----

const Skill* Player::GetSkillWithConfigId(std::string_view configId) const {
    return m_skills.Find(HasConfigId(configId));
}
Skill* Player::GetSkillWithConfigId(std::string_view configId) {
    return Changeable(std::as_const(*this).GetSkillWithConfigId(configId));
}
const Skill* Player::GetSkillWithConfigBaseId(std::string_view baseId) const {
    // Takes the first match in list order, whatever its level.
    return m_skills.Find(HasBaseId(baseId));
}
const Skill* Player::GetHighestLevelSkillWithConfigBaseId(std::string_view baseId) const {
    return FindHighest(m_skills, HasBaseId(baseId));
}

const ArmyUnitSkill* Player::GetArmyUnitSkillWithConfigId(std::string_view configId) const {
    return m_armyUnitSkills.Find(HasConfigId(configId));
}
ArmyUnitSkill* Player::GetArmyUnitSkillWithConfigId(std::string_view configId) {
    return Changeable(std::as_const(*this).GetArmyUnitSkillWithConfigId(configId));
}
const ArmyUnitSkill* Player::GetArmyUnitSkillWithConfigBaseId(std::string_view baseId) const {
    return m_armyUnitSkills.Find(HasBaseId(baseId));
}
const ArmyUnitSkill* Player::GetHighestlevelArmyUnitSkillWithConfigBaseId(std::string_view baseId) const {
    return FindHighest(m_armyUnitSkills, HasBaseId(baseId));
}

// ---- armies ----

const PlayerArmy* Player::GetArmyOfType(PlayerArmyType type) const {
    return m_armies.Find([type](const PlayerArmy& army) { return army.Type() == type; });
}
PlayerArmy* Player::GetArmyOfType(PlayerArmyType type) { return Changeable(std::as_const(*this).GetArmyOfType(type)); }
const PlayerArmy* Player::GetArmyWithId(const Guid& id) const { return m_armies.Find(HasId(id)); }
PlayerArmy* Player::GetArmyWithId(const Guid& id) { return Changeable(std::as_const(*this).GetArmyWithId(id)); }

const PlayerArmy* Player::GetBaseArmy() const {
    const PlayerArmy* const army = GetArmyOfType(PlayerArmyType::Base);
    KUtil::DebugCheck(army, "No base army found.");
    return army;
}
PlayerArmy* Player::GetBaseArmy() { return Changeable(std::as_const(*this).GetBaseArmy()); }
// The hospitalized and healed armies may be absent: the result is then null, without the check
// made for the base army.
const PlayerArmy* Player::GetHospitalizedArmy() const { return GetArmyOfType(PlayerArmyType::Hospitalized); }
PlayerArmy* Player::GetHospitalizedArmy() { return GetArmyOfType(PlayerArmyType::Hospitalized); }
const PlayerArmy* Player::GetHealedArmy() const { return GetArmyOfType(PlayerArmyType::Healed); }
PlayerArmy* Player::GetHealedArmy() { return GetArmyOfType(PlayerArmyType::Healed); }

const PlayerArmy* Player::GetArmyOperatedByStructure(const Guid& structureId) const {
    const Structure* const structure = GetStructureWithGuid(structureId);
    // Tested before the search, because a hospital gets the healed army whatever structure id that
    // army carries. An id that matches none of the player's structures still goes on to the search
    // below.
    if (structure && structure->Config()->RootID == Strings::STRUCTURE_HOSPITAL_ROOT_ID) return GetHealedArmy();
    return m_armies.Find([&](const PlayerArmy& army) { return army.StructureId() == structureId; });
}
PlayerArmy* Player::GetArmyOperatedByStructure(const Guid& structureId) {
    return Changeable(std::as_const(*this).GetArmyOperatedByStructure(structureId));
}

// ---- boosts ----

std::shared_ptr<Boost> Player::RemoveBoost(std::string_view configId) {
    Boost* const found = m_boosts.Find(HasConfigId(configId));
    if (!found) return nullptr;
    // Taken before the removal, since the list may hold the last reference and the boost would
    // otherwise be destroyed with its entry.
    std::shared_ptr<Boost> boost = Share(*found);
    m_boosts.Remove(*boost);
    return boost;
}

std::string Player::ToString() const {
    // Without a guild the last part stays empty, as in "Korrin.Engine.Core.Player[7:4,-2:]".
    return FormatText("Korrin.Engine.Core.Player[{0}:{1}:{2}]", m_id, BaseHexPos(),
                      GuildId() ? NumberToText(*GuildId()) : std::string());
}

}  // namespace Korrin::Engine::Core
