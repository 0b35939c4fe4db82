/*
 * Creates players and answers questions about their name, strength and limits. CreatePlayer builds
 * the object, then Equip adds the base army and after it the configured grants, and
 * AddToMapAndGuild finds a hex last. The Test functions change nothing; they give the Status of
 * the first rule that is broken. Power and limits are worked out anew at each call from what the
 * player has, except that the armies that are out come from the game state.
 */
#include "Engine/Core/player/PlayerOps.h"

#include <algorithm>
#include <cmath>

#include "Base/Numbers.h"
#include "Base/Text.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/HeroOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/CapabilityOps.h"
#include "Engine/Core/economy/ShopOps.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/values/CoreError.h"
#include "Engine/Core/values/KUtil.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core::PlayerOps {
namespace {

// The configuration names a setting by text. An unknown name raises here, so it can't be stored
// under a wrong number.
PlayerSetting SettingNamed(const std::string& name) {
    const auto setting = Parse<PlayerSetting>(name);
    if (!setting) throw CoreError(FormatText("There is no player setting \"{0}\"", name));
    return *setting;
}

// For these types Grant never reads the amount. A new type that uses its amount has to be listed
// here, or the check in Grant complains about amounts other than 1.
bool IsGivenOnce(PlayerSetupType type) {
    return type != PlayerSetupType::ArmyUnits && type != PlayerSetupType::Item && type != PlayerSetupType::Setting &&
           type != PlayerSetupType::Boost;
}

// What a new player gets by one entry of the configuration.
void Grant(const Config& config, Player& player, const ConfigPlayerSetup& grant, std::int64_t now) {
    KUtil::DebugCheck(!IsGivenOnce(grant.Type) || grant.Amount == 1, grant.ID + ": the amount is not 1");
    switch (grant.Type) {
        case PlayerSetupType::ArmyUnitSkill:
            player.ArmyUnitSkills().Emplace(config.GetArmyUnit(grant.Key));
            break;
        case PlayerSetupType::ArmyUnits:
            // Grants of the same unit are added up: 10 and then 5 of "u_test.1" end as one entry
            // of 15.
            ArmyExt::AddUnits(player.GetBaseArmy()->Units(),
                              ArmyOps::CreateArmyUnit(config.GetArmyUnit(grant.Key), grant.Amount));
            break;
        case PlayerSetupType::Hero:
            AddHero(config, player, grant.Key);
            break;
        case PlayerSetupType::Structure: {
            const auto& record = config.GetStructure(grant.Key);
            // Looked up before the structure is added, so that the next grant of the same kind
            // sees this slot taken. With the slots 10 and 11, three hospitals get 10, 11 and −1;
            // the third is added all the same.
            const std::int32_t slot = GetFirstFreeStructureSlot(player, record->GetAllowedSlots());
            player.Structures().Emplace(Guid::Random(), record,
                                        Structure::Values{.StructureSlot = slot, .CollectedAt = now});
            break;
        }
        case PlayerSetupType::Item:
            player.Inventory().Add(grant.Key, grant.Amount);
            break;
        case PlayerSetupType::Skill:
            player.Skills().Emplace(config.GetSkill(grant.Key));
            break;
        case PlayerSetupType::Setting:
            player.Settings().Set(SettingNamed(grant.Key), grant.Amount);
            break;
        case PlayerSetupType::DefenceHero:
            // Stores the id alone. The hero itself comes by a grant of the type Hero, and
            // TestSetDefenceHero looks for it in the base army.
            player.SetDefenceHero(config.GetHero(grant.Key)->ID);
            break;
        case PlayerSetupType::Boost: {
            const auto& record = config.GetBoost(grant.Key);
            // The boost runs from the moment of creation, for as long as its configuration says.
            player.Boosts().Emplace(record, now, record->Duration);
            break;
        }
    }
}

// Of all that is built or researched. What has level 0 counts nothing.
template <class Upgradable>
std::int32_t PowerOf(const ObjectModel::EntityList<Upgradable>& upgradables) {
    // Level 0 has a configuration with a power of its own, so the level must be tested: 1,000,000
    // at level 0 adds nothing.
    std::int32_t power = 0;
    for (const Upgradable& upgradable : upgradables)
        if (upgradable.Level() > 0) power += upgradable.Config()->Power;
    return power;
}
// Lets the callers pass the result of a getter directly; a missing army has no power.
std::int32_t PowerOf(const PlayerArmy* army) { return army ? ArmyOps::TotalArmyPower(*army) : 0; }

// The capability module adds up the value. The structure handed over is the one whose level
// matters for this effect, or none.
std::int32_t Limit(const Config& config, const Player& player, CapabilityEffect effect) {
    return CapabilityOps::GetCapabilityIntValue(config, player, effect,
                                                {.Structure = GetStructureForCapability(config, player, effect)});
}

}  // namespace

// ---- creating a player ----

std::shared_ptr<Player> CreatePlayer(const Config& config, Map& map, std::int64_t playerId, std::int64_t guildId,
                                     PlayerName name, std::int64_t now, const Draw& draw) {
    auto player = std::make_shared<Player>(playerId, Player::Values{.PlayerName = std::move(name),
                                                                    .GuildId = guildId,
                                                                    .State = PlayerState::ACTIVE,
                                                                    .Tier = map.Tier(),
                                                                    .CreationTime = now});
    // Equipped before it is placed. When the map has no room the exception drops this player, and
    // nobody else holds it yet.
    Equip(config, *player, now);
    AddToMapAndGuild(*player, map, guildId, TimePoint::FromVal(now), draw);
    return player;
}

void Equip(const Config& config, Player& player, std::int64_t now) {
    // Must come before the grants: those for units and heroes use the base army without asking
    // whether it exists.
    player.Armies().Add(PlayerArmy::NewBase(player.Id()));
    for (const auto& [id, grant] : config.PlayerSetup) Grant(config, player, *grant, now);
}

void AddToMapAndGuild(Player& player, Map& map, std::int64_t guildId, TimePoint now, const Draw& draw) {
    // Set before the base is placed, because PutPlayerOnMap gets no guild but the one in the
    // player, and the base on the map has to show it.
    player.SetGuildId(guildId);
    const HexPos position = MapOps::PutPlayerOnMap(map, player, now, draw);
    // Tested before the position is stored, so a player never gets Bad as its base by this way.
    if (position == HexPos::Bad) throw InvalidOperation("Could not find a proper hexpos for player");
    player.SetBaseHexPos(position);
    player.SetState(PlayerState::ACTIVE);
}

void AddHero(const Config& config, Player& player, std::string_view configId) {
    // The player must have a base army already, as Equip sees to.
    player.GetBaseArmy()->Heroes().Add(HeroOps::CreateHero(config, configId));
}

std::int32_t GetFirstFreeStructureSlot(const Player& player, std::span<const std::int32_t> slots) {
    // A slot is taken as soon as one structure names it, whatever its level.
    const auto isFree = [&](std::int32_t slot) {
        return !player.Structures().Find([&](const Structure& other) { return other.StructureSlot() == slot; });
    };
    // The order of `slots` decides, not their size: the first free entry wins.
    const auto free = std::ranges::find_if(slots, isFree);
    return free == slots.end() ? -1 : *free;
}

// ---- names ----

bool IsValidPlayerName(std::string_view name) {
    // Of the printable ASCII characters these are missing: the blank, the exclamation mark, the
    // double quote, both angle brackets, the backslash and the backtick. "#" is allowed, which is
    // why TryParse looks for the last one.
    static constexpr std::string_view allowed =
        "#$%&'()*+,-./0123456789:;=?@ABCDEFGHIJKLMNOPQRSTUVWXYZ[]^_abcdefghijklmnopqrstuvwxyz{|}~";
    // An empty name has no forbidden character and passes.
    return name.find_first_not_of(allowed) == std::string_view::npos;
}

Status TestSetName(const Config& config, const Player& player, std::string_view name, bool purchase) {
    // Comes first, so a bad name is reported even when the player could not pay for it either.
    if (!IsValidPlayerName(name)) return Status::INVALID_PLAYER_NAME;
    if (purchase) {
        // An item already owned does not help here. At a price of 100, a player with 99 and one
        // such item gets CANT_AFFORD_ITEMS.
        const bool canBuy = ShopOps::CanBuy(config, player, Strings::ITEM_SET_NAME, 1, ConfigShopType::ItemShop);
        return canBuy ? Status::OK : Status::CANT_AFFORD_ITEMS;
    }
    return player.Inventory().HasItem(Strings::ITEM_SET_NAME) ? Status::OK : Status::ITEM_NOT_AVAILABLE;
}

std::string PlayerNameWithGuild(const GameState& gameState, const Player& player) {
    // A guild id that the game state does not know is treated like no guild, and the plain name is
    // shown.
    const Guild* const guild = player.GuildId() ? gameState.Guilds().Find(*player.GuildId()) : nullptr;
    if (!guild) return ToText(player.PlayerName());
    return FormatText("({0}) {1}", guild->GuildShortName(), player.PlayerName());
}

// ---- strength ----

std::int32_t GetPlayerBaseLevel(const Config&, const Player& player) {
    const Structure* const townHall = player.GetFirstStructureWithRootId(Strings::STRUCTURE_TOWN_HALL_ROOT_ID);
    // A player without a town hall counts as level 1, not 0.
    return townHall ? townHall->Level() : 1;
}

// Built, promoted and healed armies are left out; their units do not count before they are
// collected.
std::int32_t CalculatePlayerPower(const GameState& gameState, const Config& config, const Player& player) {
    std::int32_t power = PowerOf(player.Structures()) + PowerOf(player.Skills()) + PowerOf(player.ArmyUnitSkills());
    // These armies are kept in the game state, not in the player.
    for (const OutArmy* army : ArmyOps::GetPlayerArmiesOut(gameState, player.Id()))
        power += ArmyOps::TotalArmyPower(*army);
    power += PowerOf(player.GetBaseArmy());

    // Only the share of the hospital is rounded, and downwards: a power of 7 at a multiplier of
    // 0.5 gives 3.5 and adds 3.
    const float hospitalized = static_cast<float>(PowerOf(player.GetHospitalizedArmy()));
    return power + ToInt32(std::floor(config.Consts.HospitalArmyPowerMultiplier * hospitalized));
}

std::int32_t TotalProducedUnits(const Player& player) {
    std::int32_t count = 0;
    for (const PlayerArmy& army : player.Armies())
        if (army.Type() == PlayerArmyType::Built || army.Type() == PlayerArmyType::Promoted)
            count += ArmyExt::CountUnits(army.Units());
    return count;
}

Status TestSetDefenceHero(const GameState& gameState, const Player& player, std::string_view defenceHero) {
    const PlayerArmy* const baseArmy = player.GetBaseArmy();
    // The hero must be in the base army at this moment. One that is out with another army can't be
    // chosen.
    if (!baseArmy || !ArmyExt::HasHero(baseArmy->Heroes(), defenceHero)) return Status::HEROES_NOT_AVAILABLE;

    const Map* const map = gameState.Map();
    // Without a map, or with no POI at the stored position, nothing can tell whether the base is
    // in combat, so the answer is INVALID_POI.
    const POI* const base = map ? map->TryGetPOI(player.BaseHexPos()) : nullptr;
    if (!base) return Status::INVALID_POI;
    return base->CombatId() ? Status::CANT_CHANGE_DEFENCE_HERO : Status::OK;
}

bool AreFriendlyPlayers(const Player& player1, const Player& player2) {
    // The guild of the first player is tested for presence because two empty optionals are equal.
    // Without that, all players without a guild would be friends.
    return player1.Id() == player2.Id() || (player1.GuildId() && player1.GuildId() == player2.GuildId());
}
bool AreFriendlyPlayers(const GameState& gameState, std::int64_t player1, std::int64_t player2) {
    return AreFriendlyPlayers(gameState.Players().At(player1), gameState.Players().At(player2));
}

// ---- limits ----

std::optional<Guid> GetStructureForCapability(const Config& config, const Player& player, CapabilityEffect effect) {
    // A capability may name no structure at all. That case skips the search and ends as none, like
    // a structure the player has not built.
    const std::string& rootId = config.GetCapability(effect)->StructureBaseID;
    const Structure* const structure = rootId.empty() ? nullptr : player.GetFirstStructureWithRootId(rootId);
    return structure ? std::optional(structure->Id()) : std::nullopt;
}

std::int32_t MaxUnits(const Config& config, const Player& player) {
    return Limit(config, player, CapabilityEffect::MaxUnits);
}
std::int32_t MaxArmySize(const Config& config, const Player& player) {
    return Limit(config, player, CapabilityEffect::MaxArmySize);
}
std::int32_t MaxArmiesOut(const Config& config, const Player& player) {
    return Limit(config, player, CapabilityEffect::MaxArmiesOut);
}

}  // namespace Korrin::Engine::Core::PlayerOps
