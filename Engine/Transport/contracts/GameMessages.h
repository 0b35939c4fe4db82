// The game service: the commands of the client, each with the reply that answers it. A command that fails is answered
// by the transport's QueryAbortedMessage instead.
//
// What several commands have in common:
// - `purchase` buys the items that the command spends, in place of taking them from the inventory.
// - `max_hc` is the most hard currency that the player accepts to pay.
#pragma once
#include "Base/Enum.h"
#include "Engine/Transport/contracts/objects/Armies.h"
#include "Engine/Transport/contracts/objects/Combats.h"
#include "Engine/Transport/contracts/objects/Items.h"
#include "Engine/Transport/contracts/objects/Players.h"
#include "Engine/Transport/contracts/objects/Scouting.h"
#include "Engine/Transport/contracts/objects/World.h"

namespace Korrin::Transport {
using Records::Extra;
using Records::Text;

struct CmdLoad {
    static constexpr std::uint16_t Opcode = 0;
    std::int64_t player_id{};
    Text config_hash{};  // of the cached configuration; empty = none is cached
    Text language{};     // two letters, such as "en"
    Extra extra{};
};
KORRIN_RECORD(CmdLoad);

// Structures, skills, unit skills and inventory are the player's own; the rest is the map's.
struct ReplyLoad {
    static constexpr std::uint16_t Opcode = 1;
    std::optional<Objects::Player> player{};
    std::optional<Objects::Inventory> inventory{};
    std::vector<Objects::Structure> structures{};
    std::optional<Objects::Map> map{};
    std::vector<Objects::Guild> guilds{};
    std::vector<Objects::Player> players{};
    std::vector<Objects::Poi> pois{};
    std::vector<Objects::Army> armies{};  // the player's at the base, and all on the map
    std::vector<Objects::Skill> skills{};
    std::vector<Objects::ArmyUnitSkill> army_unit_skills{};
    std::int64_t server_timestamp{};  // the game clock starts from it
    Text config_url{};                // absent or empty = the cached configuration is current
    Extra extra{};
};
KORRIN_RECORD(ReplyLoad);

// ---- armies and the map ----

struct CmdSendArmy {
    static constexpr std::uint16_t Opcode = 2;
    std::optional<Objects::HexPos> target_hex_pos{};
    std::vector<Objects::ArmyUnits> army_units{};
    std::vector<std::string> heroes{};  // configuration ids
    Extra extra{};
};
KORRIN_RECORD(CmdSendArmy);

struct ReplySendArmy {
    static constexpr std::uint16_t Opcode = 3;
    std::vector<Objects::Army> armies{};  // the new one, and the one it left
    Extra extra{};
};
KORRIN_RECORD(ReplySendArmy);

struct CmdRecallArmy {
    static constexpr std::uint16_t Opcode = 4;
    Text army_id{};
    Text item{};
    bool purchase{};
    Extra extra{};
};
KORRIN_RECORD(CmdRecallArmy);

struct ReplyRecallArmy {
    static constexpr std::uint16_t Opcode = 5;
    std::optional<Objects::Army> army{};
    std::optional<Objects::Inventory> inventory{};
    Extra extra{};
};
KORRIN_RECORD(ReplyRecallArmy);

// Calls the player's army back from a point of interest. Without an item: an empty text and false.
struct CmdWithdrawArmy {
    static constexpr std::uint16_t Opcode = 8;
    std::optional<Objects::HexPos> hex_pos{};
    Text item{};
    std::optional<bool> purchase{};
    Extra extra{};
};
KORRIN_RECORD(CmdWithdrawArmy);

struct ReplyWithdrawArmy {
    static constexpr std::uint16_t Opcode = 9;
    std::optional<Objects::Army> army{};
    std::optional<Objects::Inventory> inventory{};
    Extra extra{};
};
KORRIN_RECORD(ReplyWithdrawArmy);

// Out to its target, or in to the base.
KORRIN_ENUM(Direction, Out = 0, In = 1)

struct CmdSpeedupArmy {
    static constexpr std::uint16_t Opcode = 62;
    Text army_id{};
    Text item{};
    bool purchase{};
    Direction direction{};
    Extra extra{};
};
KORRIN_RECORD(CmdSpeedupArmy);

struct ReplySpeedupArmy {
    static constexpr std::uint16_t Opcode = 63;
    std::int32_t error{};  // 0 = done; else the other members mean nothing
    std::optional<Objects::Army> army{};
    std::optional<Objects::Inventory> inventory{};
    Extra extra{};
};
KORRIN_RECORD(ReplySpeedupArmy);

struct CmdTeleport {
    static constexpr std::uint16_t Opcode = 6;
    std::optional<Objects::HexPos> hex_pos{};
    Text item{};
    bool purchase{};
    Extra extra{};
};
KORRIN_RECORD(CmdTeleport);

struct ReplyTeleport {
    static constexpr std::uint16_t Opcode = 7;
    std::optional<Objects::Player> player{};
    std::vector<Objects::Poi> pois{};  // those that changed
    std::optional<Objects::Inventory> inventory{};
    Extra extra{};
};
KORRIN_RECORD(ReplyTeleport);

// Asks for the armies that are stationed at a point of interest.
struct CmdGetReinforcements {
    static constexpr std::uint16_t Opcode = 30;
    std::optional<Objects::HexPos> hex_pos{};
    Extra extra{};
};
KORRIN_RECORD(CmdGetReinforcements);

struct ReplyGetReinforcements {
    static constexpr std::uint16_t Opcode = 31;
    std::optional<Objects::HexPos> hex_pos{};
    std::vector<Objects::Army> armies{};
    Extra extra{};
};
KORRIN_RECORD(ReplyGetReinforcements);

struct CmdSendScout {
    static constexpr std::uint16_t Opcode = 24;
    std::optional<Objects::HexPos> target_hex_pos{};
    Extra extra{};
};
KORRIN_RECORD(CmdSendScout);

struct ReplySendScout {
    static constexpr std::uint16_t Opcode = 25;
    std::vector<Objects::Army> armies{};
    Extra extra{};
};
KORRIN_RECORD(ReplySendScout);

struct CmdGetScoutReport {
    static constexpr std::uint16_t Opcode = 26;
    Text id{};
    Extra extra{};
};
KORRIN_RECORD(CmdGetScoutReport);

struct ReplyGetScoutReport {
    static constexpr std::uint16_t Opcode = 27;
    Text id{};
    std::optional<Objects::ScoutReport> scout_report{};
    Extra extra{};
};
KORRIN_RECORD(ReplyGetScoutReport);

struct CmdQueryCombat {
    static constexpr std::uint16_t Opcode = 34;
    Text combat_id{};
    Extra extra{};
};
KORRIN_RECORD(CmdQueryCombat);

struct ReplyQueryCombat {
    static constexpr std::uint16_t Opcode = 35;
    std::optional<Objects::CombatReport> report{};
    Extra extra{};
};
KORRIN_RECORD(ReplyQueryCombat);

struct CmdGetCombatReport {
    static constexpr std::uint16_t Opcode = 36;
    Text id{};
    Extra extra{};
};
KORRIN_RECORD(CmdGetCombatReport);

struct ReplyGetCombatReport {
    static constexpr std::uint16_t Opcode = 37;
    Text id{};
    std::optional<Objects::CombatReport> report{};  // absent = the server has none
    Extra extra{};
};
KORRIN_RECORD(ReplyGetCombatReport);

// ---- upgrades and production ----

KORRIN_ENUM(UpgradableType, Structure = 0, Skill = 1, ArmyUnitSkill = 2)

// `upgrade_id` is a structure's id or a skill's configuration id, here and in the three commands below.
struct CmdUpgrade {
    static constexpr std::uint16_t Opcode = 10;
    Text upgrade_id{};
    UpgradableType type{};
    Extra extra{};
};
KORRIN_RECORD(CmdUpgrade);

struct ReplyUpgrade {
    static constexpr std::uint16_t Opcode = 11;
    std::optional<Objects::Player> player{};
    std::optional<Objects::Inventory> inventory{};
    std::vector<Objects::Structure> structures{};
    std::vector<Objects::Skill> skills{};
    std::vector<Objects::ArmyUnitSkill> army_unit_skills{};
    Extra extra{};
};
KORRIN_RECORD(ReplyUpgrade);

// Takes a finished upgrade into use.
struct CmdCollectUpgrade {
    static constexpr std::uint16_t Opcode = 12;
    Text upgrade_id{};
    UpgradableType type{};
    Extra extra{};
};
KORRIN_RECORD(CmdCollectUpgrade);

struct ReplyCollectUpgrade {
    static constexpr std::uint16_t Opcode = 13;
    std::optional<Objects::Player> player{};
    std::vector<Objects::Structure> structures{};
    std::vector<Objects::Skill> skills{};
    std::vector<Objects::ArmyUnitSkill> army_unit_skills{};
    Extra extra{};
};
KORRIN_RECORD(ReplyCollectUpgrade);

// Finishes an upgrade at once, for hard currency.
struct CmdGetNow {
    static constexpr std::uint16_t Opcode = 14;
    Text upgrade_id{};
    UpgradableType type{};
    std::int32_t max_hc{};
    Extra extra{};
};
KORRIN_RECORD(CmdGetNow);

struct ReplyGetNow {
    static constexpr std::uint16_t Opcode = 15;
    std::optional<Objects::Player> player{};
    std::optional<Objects::Inventory> inventory{};
    std::vector<Objects::Structure> structures{};
    std::vector<Objects::Skill> skills{};
    std::vector<Objects::ArmyUnitSkill> army_unit_skills{};
    Extra extra{};
};
KORRIN_RECORD(ReplyGetNow);

// Shortens a running upgrade.
struct CmdSkipTime {
    static constexpr std::uint16_t Opcode = 16;
    Text upgrade_id{};
    UpgradableType type{};
    std::uint32_t time_skip_type{};  // a TimeSkipType
    Text time_skip_item{};           // empty when hard currency pays
    std::uint64_t amount{};          // of items; of seconds when hard currency pays
    bool complete{};                 // skips all that is left, whatever `amount` says
    bool purchase{};
    Extra extra{};
};
KORRIN_RECORD(CmdSkipTime);

struct ReplySkipTime {
    static constexpr std::uint16_t Opcode = 17;
    std::optional<Objects::Player> player{};
    std::optional<Objects::Inventory> inventory{};
    std::vector<Objects::Structure> structures{};
    std::vector<Objects::Skill> skills{};
    std::vector<Objects::ArmyUnitSkill> army_unit_skills{};
    Extra extra{};
};
KORRIN_RECORD(ReplySkipTime);

struct CmdCollectProduction {
    static constexpr std::uint16_t Opcode = 32;
    Text resource_type{};  // item id
    Extra extra{};
};
KORRIN_RECORD(CmdCollectProduction);

struct ReplyCollectProduction {
    static constexpr std::uint16_t Opcode = 33;
    std::optional<Objects::Inventory> inventory{};
    std::vector<Objects::Structure> structures{};
    std::optional<Objects::ItemCollection> collected{};
    Extra extra{};
};
KORRIN_RECORD(ReplyCollectProduction);

// ---- units ----

struct CmdBuildUnits {
    static constexpr std::uint16_t Opcode = 38;
    std::vector<Objects::ArmyUnits> army_units{};
    Text structure_id{};
    Extra extra{};
};
KORRIN_RECORD(CmdBuildUnits);

struct ReplyBuildUnits {
    static constexpr std::uint16_t Opcode = 39;
    std::optional<Objects::Inventory> inventory{};
    std::optional<Objects::Army> army{};  // the units in training
    Extra extra{};
};
KORRIN_RECORD(ReplyBuildUnits);

struct CmdHealUnits {
    static constexpr std::uint16_t Opcode = 42;
    std::vector<Objects::ArmyUnits> army_units{};
    Extra extra{};
};
KORRIN_RECORD(CmdHealUnits);

struct ReplyHealUnits {
    static constexpr std::uint16_t Opcode = 43;
    std::optional<Objects::Inventory> inventory{};
    std::optional<Objects::Army> army{};
    Extra extra{};
};
KORRIN_RECORD(ReplyHealUnits);

struct CmdPromoteUnits {
    static constexpr std::uint16_t Opcode = 46;
    std::vector<Objects::ArmyUnits> army_units{};
    Text structure_id{};
    Extra extra{};
};
KORRIN_RECORD(CmdPromoteUnits);

struct ReplyPromoteUnits {
    static constexpr std::uint16_t Opcode = 47;
    std::optional<Objects::Inventory> inventory{};
    std::vector<Objects::Army> armies{};
    Extra extra{};
};
KORRIN_RECORD(ReplyPromoteUnits);

// The "GetNow" commands do the same at once, for hard currency.
struct CmdGetNowBuildUnits {
    static constexpr std::uint16_t Opcode = 40;
    std::vector<Objects::ArmyUnits> army_units{};
    std::int32_t max_hc{};
    Text structure_id{};
    Extra extra{};
};
KORRIN_RECORD(CmdGetNowBuildUnits);

struct ReplyGetNowBuildUnits {
    static constexpr std::uint16_t Opcode = 41;
    std::optional<Objects::Inventory> inventory{};
    std::optional<Objects::Army> army{};
    Extra extra{};
};
KORRIN_RECORD(ReplyGetNowBuildUnits);

struct CmdGetNowHealUnits {
    static constexpr std::uint16_t Opcode = 44;
    std::vector<Objects::ArmyUnits> army_units{};
    std::int32_t max_hc{};
    Extra extra{};
};
KORRIN_RECORD(CmdGetNowHealUnits);

struct ReplyGetNowHealUnits {
    static constexpr std::uint16_t Opcode = 45;
    std::optional<Objects::Inventory> inventory{};
    std::vector<Objects::Army> armies{};
    Extra extra{};
};
KORRIN_RECORD(ReplyGetNowHealUnits);

struct CmdGetNowPromoteUnits {
    static constexpr std::uint16_t Opcode = 48;
    std::vector<Objects::ArmyUnits> army_units{};
    std::int32_t max_hc{};
    Text structure_id{};
    Extra extra{};
};
KORRIN_RECORD(CmdGetNowPromoteUnits);

struct ReplyGetNowPromoteUnits {
    static constexpr std::uint16_t Opcode = 49;
    std::optional<Objects::Inventory> inventory{};
    std::optional<Objects::Army> army{};
    Extra extra{};
};
KORRIN_RECORD(ReplyGetNowPromoteUnits);

// Shortens the work on an army at the base.
struct CmdSkipTimeUnits {
    static constexpr std::uint16_t Opcode = 52;
    Text army_id{};
    std::uint32_t time_skip_type{};  // these five as in CmdSkipTime
    Text time_skip_item{};
    std::uint64_t amount{};
    bool complete{};
    bool purchase{};
    Extra extra{};
};
KORRIN_RECORD(CmdSkipTimeUnits);

struct ReplySkipTimeUnits {
    static constexpr std::uint16_t Opcode = 53;
    std::optional<Objects::Inventory> inventory{};
    std::vector<Objects::Army> armies{};
    Extra extra{};
};
KORRIN_RECORD(ReplySkipTimeUnits);

// Takes over the finished units of an army at the base.
struct CmdCollectUnits {
    static constexpr std::uint16_t Opcode = 54;
    Text army_id{};
    Extra extra{};
};
KORRIN_RECORD(CmdCollectUnits);

struct ReplyCollectUnits {
    static constexpr std::uint16_t Opcode = 55;
    std::vector<Objects::Army> armies{};
    Extra extra{};
};
KORRIN_RECORD(ReplyCollectUnits);

struct CmdDismissUnits {
    static constexpr std::uint16_t Opcode = 50;
    std::vector<Objects::ArmyUnits> army_units{};
    bool from_hospital{};  // false: from the base army and the hospital together
    Extra extra{};
};
KORRIN_RECORD(CmdDismissUnits);

struct ReplyDismissUnits {
    static constexpr std::uint16_t Opcode = 51;
    std::optional<Objects::Inventory> inventory{};
    std::optional<Objects::Army> hospitalized_army{};
    std::optional<Objects::Army> base_army{};
    Extra extra{};
};
KORRIN_RECORD(ReplyDismissUnits);

// ---- items and the player ----

struct CmdUseItem {
    static constexpr std::uint16_t Opcode = 20;
    Text item{};
    std::int32_t amount{};
    bool purchase{};
    Extra extra{};
};
KORRIN_RECORD(CmdUseItem);

struct ReplyUseItem {
    static constexpr std::uint16_t Opcode = 21;
    std::optional<Objects::Inventory> inventory{};
    std::optional<Objects::Player> player{};
    Extra extra{};
};
KORRIN_RECORD(ReplyUseItem);

struct CmdBuyItem {
    static constexpr std::uint16_t Opcode = 56;
    Text item{};
    std::int32_t amount{};
    std::int32_t shop_type{};  // a ConfigShopType
    Extra extra{};
};
KORRIN_RECORD(CmdBuyItem);

struct ReplyBuyItem {
    static constexpr std::uint16_t Opcode = 57;
    std::optional<Objects::Inventory> inventory{};
    Extra extra{};
};
KORRIN_RECORD(ReplyBuyItem);

struct CmdClaimReward {
    static constexpr std::uint16_t Opcode = 60;
    Text reward_id{};  // from a reward notification
    Extra extra{};
};
KORRIN_RECORD(CmdClaimReward);

struct ReplyClaimReward {
    static constexpr std::uint16_t Opcode = 61;
    std::optional<Objects::Inventory> inventory{};
    std::optional<Objects::ItemCollection> claimed{};  // what the reward gave
    Extra extra{};
};
KORRIN_RECORD(ReplyClaimReward);

struct CmdSetName {
    static constexpr std::uint16_t Opcode = 22;
    Text name{};
    bool purchase{};
    std::optional<std::uint32_t> name_discriminant{};  // when the chosen name has one
    Extra extra{};
};
KORRIN_RECORD(CmdSetName);

struct ReplySetName {
    static constexpr std::uint16_t Opcode = 23;
    std::optional<Objects::Inventory> inventory{};
    std::optional<Objects::Player> player{};
    Extra extra{};
};
KORRIN_RECORD(ReplySetName);

struct CmdSetSetting {
    static constexpr std::uint16_t Opcode = 28;
    std::int32_t setting{};  // a PlayerSetting of the rules
    std::int32_t value{};
    Extra extra{};
};
KORRIN_RECORD(CmdSetSetting);

struct ReplySetSetting {
    static constexpr std::uint16_t Opcode = 29;
    std::optional<Objects::Player> player{};
    Extra extra{};
};
KORRIN_RECORD(ReplySetSetting);

struct CmdSetDefenceHero {
    static constexpr std::uint16_t Opcode = 58;
    Text defence_hero{};
    Extra extra{};
};
KORRIN_RECORD(CmdSetDefenceHero);

struct ReplySetDefenceHero {
    static constexpr std::uint16_t Opcode = 59;
    std::optional<Objects::Player> player{};
    Extra extra{};
};
KORRIN_RECORD(ReplySetDefenceHero);

struct CmdUpdateCustomPlayerData {
    static constexpr std::uint16_t Opcode = 18;
    Text data{};
    Extra extra{};
};
KORRIN_RECORD(CmdUpdateCustomPlayerData);

struct ReplyUpdateCustomPlayerData {
    static constexpr std::uint16_t Opcode = 19;
    Extra extra{};
};
KORRIN_RECORD(ReplyUpdateCustomPlayerData);

}  // namespace Korrin::Transport
