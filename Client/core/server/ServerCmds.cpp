#include "Client/core/server/ServerCmds.h"

#include <algorithm>
#include <map>

#include "Client/core/server/NetworkManager.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/economy/TimeSkip.h"
#include "Engine/Core/player/PlayerName.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Transport/ArmyUnitsExt.h"
#include "Engine/Transport/HexPosExt.h"
#include "Engine/Transport/ItemCollectionExt.h"
#include "Engine/Transport/contracts/ChatMessages.h"
#include "Engine/Transport/contracts/GameMessages.h"
#include "Engine/Transport/contracts/HackMessages.h"

namespace Korrin::Client::ServerCmds {

using namespace Transport;
using HexPosExt::ToTransport;

namespace {

// By the number under which each was sent. The numbers go on rising over reloads.
std::map<std::uint32_t, const ServerFramework::MessageType*> s_pending;
std::uint32_t s_next = 0;

template <ServerFramework::Message Command>
void Send(const Command& command) {
    ServerCmds::Send(ServerFramework::AnyMessage::Borrowed(command));
}

template <ServerFramework::Message Command>
bool IsPending() {
    return std::ranges::any_of(
        s_pending, [](const auto& command) { return command.second == ServerFramework::TypeOf<Command>(); });
}

// ---- game types as messages have them ----

std::vector<Objects::ArmyUnits> ToTransport(const Rules::UnitList& units) {
    std::vector<Objects::ArmyUnits> stacks;
    ArmyUnitsExt::FillFrom(stacks, units);
    return stacks;
}
std::vector<Objects::ArmyUnits> ToTransport(const Rules::ArmyUnits& units) {
    return {ArmyUnitsExt::ToTransport(units)};
}

std::string IdOf(const Rules::IUpgradable& upgradable) {
    const auto* const structure = dynamic_cast<const Rules::Structure*>(&upgradable);
    return structure ? ToText(structure->Id()) : upgradable.ConfigId();
}
UpgradableType TypeOf(const Rules::IUpgradable& upgradable) { return static_cast<UpgradableType>(upgradable.Kind()); }

template <class Command>
Command With(const Rules::TimeSkip& skip, Command command) {
    command.time_skip_type = static_cast<std::uint32_t>(skip.Type);
    command.time_skip_item = skip.TimeSkipItem;
    command.amount = skip.Amount;
    command.complete = skip.Complete;
    command.purchase = skip.Purchase;
    return command;
}

}  // namespace

void Send(const ServerFramework::AnyMessage& command) {
    const std::uint32_t key = s_next++;
    if (!s_pending.try_emplace(key, command.type).second) Log(LogLevel::Error, "Duplicate seq: {seq}", key);
    NetworkManager::Current().SendMessage(command, key);
}
void ReceiveMessage(std::optional<std::uint32_t> queryId) {
    if (queryId) s_pending.erase(*queryId);
}
void ForgetPending() { s_pending.clear(); }

// ---- armies ----

void SendArmy(Rules::HexPos target, const Rules::UnitList& units, const std::vector<std::string>& heroes) {
    Send(CmdSendArmy{.target_hex_pos = ToTransport(target), .army_units = ToTransport(units), .heroes = heroes});
}
void SendScout(Rules::HexPos target) { Send(CmdSendScout{.target_hex_pos = ToTransport(target)}); }
void RecallArmy(const Guid& armyId, const std::string& item, bool purchase) {
    Send(CmdRecallArmy{.army_id = ToText(armyId), .item = item, .purchase = purchase});
}
void WithdrawArmy(Rules::HexPos position, const std::string& item, bool purchase) {
    Send(CmdWithdrawArmy{.hex_pos = ToTransport(position), .item = item, .purchase = purchase});
}
void SpeedupArmy(const Rules::OutArmy& army, const std::string& item, bool purchase) {
    Send(CmdSpeedupArmy{.army_id = ToText(army.Id()),
                        .item = item,
                        .purchase = purchase,
                        .direction = army.IsReturning() ? Direction::In : Direction::Out});
}
void GetReinforcements(Rules::HexPos position) { Send(CmdGetReinforcements{.hex_pos = ToTransport(position)}); }
void GetScoutReport(const Guid& id) { Send(CmdGetScoutReport{.id = ToText(id)}); }
void GetCombatReport(const Guid& id) { Send(CmdGetCombatReport{.id = ToText(id)}); }

// ---- the player ----

void Teleport(Rules::HexPos target, const std::string& item, bool purchase) {
    Send(CmdTeleport{.hex_pos = ToTransport(target), .item = item, .purchase = purchase});
}
void SetName(const Rules::PlayerName& name, bool purchase) {
    Send(CmdSetName{.name = name.Name, .purchase = purchase, .name_discriminant = name.Discriminant});
}
void SetSetting(Rules::PlayerSetting setting, int value) {
    Send(CmdSetSetting{.setting = static_cast<std::int32_t>(setting), .value = value});
}
void SetDefenceHero(const std::string& hero) { Send(CmdSetDefenceHero{.defence_hero = hero}); }
void CollectProduction(const std::string& resource) { Send(CmdCollectProduction{.resource_type = resource}); }
void UseItem(const std::string& item, int amount, bool purchase) {
    Send(CmdUseItem{.item = item, .amount = amount, .purchase = purchase});
}
void BuyItem(const std::string& item, int amount, Rules::ConfigShopType shopType) {
    Send(CmdBuyItem{.item = item, .amount = amount, .shop_type = static_cast<std::int32_t>(shopType)});
}
void SendChatMessage(const TilloChannel& channel, const std::string& message) {
    Send(CmdSendChat{.channel = channel, .text = message});
}

// ---- structures and skills ----

void Upgrade(const Rules::IUpgradable& upgradable) {
    Send(CmdUpgrade{.upgrade_id = IdOf(upgradable), .type = TypeOf(upgradable)});
}
void CollectUpgrade(const Rules::IUpgradable& upgradable) {
    Send(CmdCollectUpgrade{.upgrade_id = IdOf(upgradable), .type = TypeOf(upgradable)});
}
void GetNow(const Rules::IUpgradable& upgradable, int maxHC) {
    Send(CmdGetNow{.upgrade_id = IdOf(upgradable), .type = TypeOf(upgradable), .max_hc = maxHC});
}
void SkipTime(const Rules::IUpgradable& upgradable, const Rules::TimeSkip& skip) {
    Send(With(skip, CmdSkipTime{.upgrade_id = IdOf(upgradable), .type = TypeOf(upgradable)}));
}

// ---- units ----

void BuildUnits(const Rules::ArmyUnits& units, const Guid& structureId) {
    Send(CmdBuildUnits{.army_units = ToTransport(units), .structure_id = ToText(structureId)});
}
void BuildUnits(const Rules::UnitList& units, const Guid& structureId) {
    Send(CmdBuildUnits{.army_units = ToTransport(units), .structure_id = ToText(structureId)});
}
void HealUnits(const Rules::UnitList& units) { Send(CmdHealUnits{.army_units = ToTransport(units)}); }
void PromoteUnits(const Rules::UnitList& units, const Guid& structureId) {
    Send(CmdPromoteUnits{.army_units = ToTransport(units), .structure_id = ToText(structureId)});
}
void CollectUnits(const Guid& armyId) { Send(CmdCollectUnits{.army_id = ToText(armyId)}); }
void DismissUnits(const Rules::UnitList& units, bool fromHospital) {
    Send(CmdDismissUnits{.army_units = ToTransport(units), .from_hospital = fromHospital});
}
void GetNowBuildUnits(const Rules::ArmyUnits& units, int maxHC, const Guid& structureId) {
    Send(CmdGetNowBuildUnits{.army_units = ToTransport(units), .max_hc = maxHC, .structure_id = ToText(structureId)});
}
void GetNowBuildUnits(const Rules::UnitList& units, int maxHC, const Guid& structureId) {
    Send(CmdGetNowBuildUnits{.army_units = ToTransport(units), .max_hc = maxHC, .structure_id = ToText(structureId)});
}
void GetNowHealUnits(const Rules::UnitList& units, int maxHC) {
    Send(CmdGetNowHealUnits{.army_units = ToTransport(units), .max_hc = maxHC});
}
void GetNowPromoteUnits(const Rules::UnitList& units, int maxHC, const Guid& structureId) {
    Send(CmdGetNowPromoteUnits{.army_units = ToTransport(units), .max_hc = maxHC, .structure_id = ToText(structureId)});
}
void SkipTimeUnits(const Guid& armyId, const Rules::TimeSkip& skip) {
    Send(With(skip, CmdSkipTimeUnits{.army_id = ToText(armyId)}));
}

// ---- debug commands ----

void HackAdvanceTime(int) {}
void HackKickMe() {
    Send(CmdHackKickMe{});
    BLWScreenManager::HideAllScreens();
}
void HackInventory(bool clearHC, bool clearRSS, bool clearAll, const Rules::ItemCollection& items) {
    Send(CmdHackInventory{.clear_hc = clearHC,
                          .clear_rss = clearRSS,
                          .clear_all = clearAll,
                          .items = ItemCollectionExt::ToTransport(items)});
}
void HackGetSkill(const std::string& skill) { Send(CmdHackGetSkill{.skill = skill}); }
void HackClear(const std::string& what) { Send(CmdHackClear{.what = what}); }
void HackArmies() { Send(CmdHackArmies{.warp_to_target = true}); }
void HackGetAllSkills(const std::string& what) { Send(CmdHackGetAllSkills{.what = what}); }
void HackSkipTimers() { Send(CmdHackSkipTimers{}); }
void HackHospitalizeBaseArmy() { Send(CmdHackHospitalizeBaseArmy{}); }
void HackGetUnits(const Rules::UnitList& units) { Send(CmdHackGetUnits{.army_units = ToTransport(units)}); }
void HackGetAllStructures() { Send(CmdHackGetAllStructures{}); }
void HackMe(const std::string& what) { Send(CmdHackMe{.what = what}); }
void HackProduction(const std::string& what) { Send(CmdHackProduction{.what = what}); }
void HackOutposts(OutpostAction action, OutpostOccupier occupier) {
    Send(CmdHackOutposts{.action = action, .occupier = occupier});
}
void HackKillServer() { Send(CmdHackKillServer{}); }

// ---- whether one of a kind still waits for its answer ----

bool IsAnyCommandPending() { return !s_pending.empty(); }
bool IsSendArmyPending() { return IsPending<CmdSendArmy>(); }
bool IsSendScoutPending() { return IsPending<CmdSendScout>(); }
bool IsRecallArmyPending() { return IsPending<CmdRecallArmy>(); }
bool IsWithdrawArmyPending() { return IsPending<CmdWithdrawArmy>(); }
bool IsSpeedupArmyPending() { return IsPending<CmdSpeedupArmy>(); }
bool IsGetReinforcementsPending() { return IsPending<CmdGetReinforcements>(); }
bool IsGetScoutReportPending() { return IsPending<CmdGetScoutReport>(); }
bool IsGetCombatReportPending() { return IsPending<CmdGetCombatReport>(); }
bool IsTeleportPending() { return IsPending<CmdTeleport>(); }
bool IsSetDefenceHeroPending() { return IsPending<CmdSetDefenceHero>(); }
bool IsCollectProductionPending() { return IsPending<CmdCollectProduction>(); }
bool IsUseItemPending() { return IsPending<CmdUseItem>(); }
bool IsBuyItemPending() { return IsPending<CmdBuyItem>(); }
bool IsUpgradePending() { return IsPending<CmdUpgrade>(); }
bool IsCollectUpgradePending() { return IsPending<CmdCollectUpgrade>(); }
bool IsGetNowPending() { return IsPending<CmdGetNow>(); }
bool IsSkipTimePending() { return IsPending<CmdSkipTime>(); }
bool IsBuildUnitsPending() { return IsPending<CmdBuildUnits>(); }
bool IsHealUnitsPending() { return IsPending<CmdHealUnits>(); }
bool IsPromoteUnitsPending() { return IsPending<CmdPromoteUnits>(); }
bool IsCollectUnitsPending() { return IsPending<CmdCollectUnits>(); }
bool IsDismissUnitsPending() { return IsPending<CmdDismissUnits>(); }
bool IsGetNowBuildUnitsPending() { return IsPending<CmdGetNowBuildUnits>(); }
bool IsGetNowHealUnitsPending() { return IsPending<CmdGetNowHealUnits>(); }
bool IsGetNowPromoteUnitsPending() { return IsPending<CmdGetNowPromoteUnits>(); }
bool IsSkipTimeUnitsPending() { return IsPending<CmdSkipTimeUnits>(); }

}  // namespace Korrin::Client::ServerCmds
