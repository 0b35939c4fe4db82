#include "Engine/Core/config/Config.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/economy/TimeSkip.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "LocalServer/game/Commands.h"
#include "LocalServer/game/Turn.h"
#include "LocalServer/game/Views.h"
#include "LocalServer/world/Speeds.h"

namespace Korrin::LocalServer::Commands {

using namespace Engine::Core;
using namespace Transport;

namespace {

IUpgradable& Find(const Turn& turn, UpgradableType type, const Records::Text& id) {
    IUpgradable* found = nullptr;
    if (type == UpgradableType::Structure) found = turn.Player.GetStructureWithGuid(IdFrom(id));
    if (type == UpgradableType::Skill) found = turn.Player.GetSkillWithConfigId(TextOf(id));
    if (type == UpgradableType::ArmyUnitSkill) found = turn.Player.GetArmyUnitSkillWithConfigId(TextOf(id));
    return Require(found, Status::UPGRADABLE_NOT_FOUND);
}

// ---- a new level ----

// A new level may change any speed. What is only built with it begins to produce when it is finished.
template <class Raise>
void RaiseLevel(const Turn& turn, IUpgradable& upgradable, Raise raise) {
    const std::int64_t now = turn.World.NowSeconds();
    const std::int64_t finished = upgradable.IsUpgradeInProgress() ? upgradable.UpgradeFinishedAt() : now;
    Speeds::Change(turn.World, turn.Player, [&] {
        auto* const newStructure = upgradable.Level() == 0 ? dynamic_cast<Structure*>(&upgradable) : nullptr;
        if (newStructure) newStructure->SetCollectedAt(std::min(finished, now));
        raise();
        UnitOps::UnlockUnits(turn.Config(), turn.Player);
    });
}

}  // namespace

ReplyUpgrade Run(const Turn& turn, const CmdUpgrade& command) {
    IUpgradable& upgradable = Find(turn, command.type, command.upgrade_id);
    // The rules would let it begin anew, and be paid for again.
    if (upgradable.IsUpgradeInProgress()) throw KernelError(Status::STRUCTURE_IS_BEING_UPGRADED);
    Require(UpgradeOps::TestUpgrade(upgradable, turn.Config(), turn.Player));
    // A producer stands still from now on.
    StructureOps::UpdateProduction(turn.Config(), turn.Player, "", turn.World.NowSeconds());
    turn.Pay(UpgradeOps::UpgradeCost(upgradable));
    UpgradeOps::Upgrade(upgradable, turn.Config(), turn.Player, turn.World.NowSeconds());
    return Views::Own<ReplyUpgrade>(turn.Player);
}

ReplyCollectUpgrade Run(const Turn& turn, const CmdCollectUpgrade& command) {
    IUpgradable& upgradable = Find(turn, command.type, command.upgrade_id);
    Require(UpgradeOps::TestCollectUpgrade(upgradable, turn.World.NowSeconds()));
    RaiseLevel(turn, upgradable, [&] { UpgradeOps::CollectUpgrade(upgradable, turn.Config()); });
    return Views::Own<ReplyCollectUpgrade>(turn.Player);
}

ReplyGetNow Run(const Turn& turn, const CmdGetNow& command) {
    IUpgradable& upgradable = Find(turn, command.type, command.upgrade_id);
    const std::int64_t now = turn.World.NowSeconds();
    const Status status = UpgradeOps::TestGetNow(upgradable, turn.Config(), turn.Player, now, command.max_hc);
    // Who tests may also end what has begun: its price has been tested by then.
    if (status != Status::UPGRADE_NOT_FINISHED || !turn.IsTest) Require(status);
    turn.Pay(UpgradeOps::GetNowCost(upgradable, turn.Config(), turn.Player, now));
    RaiseLevel(turn, upgradable, [&] { UpgradeOps::GetNow(upgradable, turn.Config()); });
    return Views::Own<ReplyGetNow>(turn.Player);
}

ReplySkipTime Run(const Turn& turn, const CmdSkipTime& command) {
    IUpgradable& upgradable = Find(turn, command.type, command.upgrade_id);
    const TimeSkip skip = turn.SkipFrom(command);
    const std::int64_t now = turn.World.NowSeconds();
    Require(UpgradeOps::TestSkipTime(upgradable, turn.Config(), turn.Player, skip, now));
    // The last seconds are free, but they are skipped all the same.
    const auto left = static_cast<std::uint64_t>(UpgradeOps::UpgradeTimeLeft(upgradable, now));
    const std::uint64_t skipped =
        skip.Complete ? left
                      : std::min(left, UpgradeOps::SkipTimeAmount(upgradable, turn.Config(), turn.Player, skip, now));
    turn.Pay(UpgradeOps::SkipTimeCost(upgradable, turn.Config(), turn.Player, skip, now), skip.Purchase);
    UpgradeOps::UpdateUpgradeTime(upgradable, turn.Config(), turn.Player, static_cast<std::int64_t>(skipped), now);
    return Views::Own<ReplySkipTime>(turn.Player);
}

ReplyCollectProduction Run(const Turn& turn, const CmdCollectProduction& command) {
    Player& player = turn.Player;
    const std::string_view resource = TextOf(command.resource_type);
    StructureOps::UpdateProduction(turn.Config(), player, resource, turn.World.NowSeconds());
    const ItemCollection collected = StructureOps::CollectTotalProduction(player, resource);
    player.Inventory().Add(collected);

    auto reply = Views::Own<ReplyCollectProduction>(player);
    reply.collected = ItemCollectionExt::ToTransport(collected);
    return reply;
}

ReplySetDefenceHero Run(const Turn& turn, const CmdSetDefenceHero& command) {
    Require(PlayerOps::TestSetDefenceHero(turn.State(), turn.Player, TextOf(command.defence_hero)));
    turn.Player.SetDefenceHero(std::string(TextOf(command.defence_hero)));
    return Views::Own<ReplySetDefenceHero>(turn.Player);
}

}  // namespace Korrin::LocalServer::Commands
