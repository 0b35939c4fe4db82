#include "Engine/Core/economy/StructureOps.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

#include "Base/Numbers.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/BoostOps.h"
#include "Engine/Core/economy/CapabilityOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core::StructureOps {
namespace {

constexpr std::int64_t Minute = 60, Hour = 3600;
constexpr std::int64_t MostSecondsCredited = 365 * 24 * Hour;

bool Produces(const Structure& structure, std::string_view resource) {
    return structure.Config()->ProducedType == resource && structure.Level() >= 1;
}

struct Production {
    std::int64_t units = 0;
    std::int64_t seconds = 0;  // that they took
};
// So many units as take whole seconds: then no second is paid twice, and none is lost, however often somebody asks. At
// odd speeds these are many. There a minute is paid as it is, and what the last unit took is rounded up.
Production MadeIn(std::int64_t seconds, std::int64_t speed) {
    const std::int64_t step = speed / std::gcd(speed, Hour);
    const std::int64_t exact = speed * seconds / Hour / step * step;
    const Production made{exact, exact * Hour / speed};
    const std::int64_t rest = seconds - made.seconds;
    if (rest < Minute) return made;
    const std::int64_t more = speed * rest / Hour;
    return {made.units + more, made.seconds + (more * Hour + speed - 1) / speed};
}

// A capability that is limited to what the structure produces.
std::int32_t ProductCapability(const Config& config, const Player& player, const Structure& structure,
                               CapabilityEffect effect, std::optional<std::int32_t> atLevel,
                               std::optional<std::int64_t> time = {}) {
    return CapabilityOps::GetCapabilityIntValue(config, player, effect,
                                                {.Detail = structure.Config()->ProducedType,
                                                 .Structure = structure.Id(),
                                                 .StructureLevel = atLevel,
                                                 .Time = time});
}

}  // namespace

// ---- production ----

bool IsProducer(const Structure& structure, std::string_view rssType) {
    return std::ranges::any_of(Strings::ITEM_ALL_RESOURCES, [&](std::string_view each) {
        return (rssType.empty() || rssType == each) && Produces(structure, each);
    });
}

namespace {

struct Stock {
    std::int32_t produced;
    std::int64_t collectedAt;
};
Stock StockAt(const Config& config, const Player& player, const Structure& structure, std::int64_t now) {
    const std::int64_t speed = ProductionSpeed(config, player, structure);
    const std::int64_t limit = GetProductionLimit(config, player, structure);
    if (speed <= 0 || limit == 0) return {structure.Produced(), now};
    // A clock that was put back takes nothing away, and gives nothing when it goes on.
    const std::int64_t seconds = std::clamp<std::int64_t>(now - structure.CollectedAt(), 0, MostSecondsCredited);
    const Production made = structure.IsUpgradeInProgress() ? Production{} : MadeIn(seconds, speed);
    return {ClampToInt32(std::min(limit, made.units + structure.Produced())), structure.CollectedAt() + made.seconds};
}

}  // namespace

void UpdateStructureProduction(const Config& config, const Player& player, Structure& structure, std::int64_t now) {
    const Stock stock = StockAt(config, player, structure, now);
    structure.SetCollectedAt(stock.collectedAt);
    structure.SetProduced(stock.produced);
}

std::int32_t ProductionAt(const Config& config, const Player& player, std::string_view rssType, std::int64_t now) {
    std::int64_t total = 0;
    for (const Structure& structure : player.Structures())
        if (IsProducer(structure, rssType)) total += StockAt(config, player, structure, now).produced;
    return ClampToInt32(total);
}

void UpdateProduction(const Config& config, Player& player, std::string_view rssType, std::int64_t now) {
    for (Structure& structure : player.Structures())
        if (IsProducer(structure, rssType)) UpdateStructureProduction(config, player, structure, now);
}

ItemCollection GetTotalProduction(const Player& player) {
    ItemCollection total;
    for (const Structure& structure : player.Structures())
        if (IsProducer(structure)) total.Add(structure.Config()->ProducedType, structure.Produced());
    return total;
}

ItemCollection CollectTotalProduction(Player& player, std::string_view rssType) {
    ItemCollection total;
    for (Structure& structure : player.Structures()) {
        if (structure.Produced() <= 0 || !IsProducer(structure, rssType)) continue;
        total.Add(structure.Config()->ProducedType, structure.Produced());
        structure.SetProduced(0);
    }
    return total;
}

std::int64_t ProductionAtLimitTime(const Config& config, const Player& player, const Structure& structure,
                                   std::int64_t now) {
    constexpr auto speedEffect = CapabilityEffect::ProductionSpeed;
    const std::int64_t limit = GetProductionLimit(config, player, structure);
    const std::vector<std::int64_t> boostEnds =
        BoostOps::RunningExpiries(config, player, speedEffect, structure.Config()->ProducedType, now);

    std::int64_t produced = structure.Produced();
    std::int64_t time = structure.CollectedAt();
    for (auto end = boostEnds.begin(); produced < limit; ++end) {
        const std::int64_t speed = ProductCapability(config, player, structure, speedEffect, {}, now);
        const std::int64_t rest = speed == 0 ? 1 : std::max<std::int64_t>(1, (limit - produced) * Hour / speed);
        if (end == boostEnds.end() || *end >= now + rest) return time + rest;
        time += *end - now;
        produced += (*end - now) * speed / Hour;
        now = *end;
    }
    return time;
}

std::int64_t ProductionAtLimitTime(const Config& config, const Player& player, std::int64_t now) {
    std::int64_t last = 0;
    for (const Structure& structure : player.Structures())
        if (IsProducer(structure)) last = std::max(last, ProductionAtLimitTime(config, player, structure, now));
    return last;
}

// The order of the structures decides which ones give the odd units, and single precision how many: both are part of
// the rule.
void TakeLootFromProduction(Player& player, std::string_view rss, std::int32_t need) {
    std::int64_t waiting = 0;  // summed up over all passes
    while (need >= 1) {
        for (const Structure& structure : player.Structures())
            if (Produces(structure, rss)) waiting += std::max(0, structure.Produced());
        if (waiting < need) throw CoreError("Needed loot not available.");

        const float ratio = static_cast<float>(need) / static_cast<float>(waiting);
        for (Structure& structure : player.Structures()) {
            if (need <= 0) break;
            const std::int32_t held = structure.Produced();
            if (!Produces(structure, rss) || held < 1) continue;
            const std::int32_t part = ToInt32(std::floor(ratio * static_cast<float>(held)));
            const std::int32_t take = std::clamp(part, 1, held);
            structure.SetProduced(held - take);
            need -= take;
        }
    }
}

// ---- capabilities of one structure ----

std::int32_t ProductionSpeed(const Config& config, const Player& player, const Structure& structure,
                             std::optional<std::int32_t> atLevel) {
    return ProductCapability(config, player, structure, CapabilityEffect::ProductionSpeed, atLevel);
}
std::int64_t GetProductionLimit(const Config& config, const Player& player, const Structure& structure,
                                std::optional<std::int32_t> atLevel) {
    return ProductCapability(config, player, structure, CapabilityEffect::ProductionLimit, atLevel);
}
std::int64_t GetUnitBuildLimit(const Config& config, const Player& player, const Structure& structure,
                               std::optional<std::int32_t> atLevel) {
    return ProductCapability(config, player, structure, CapabilityEffect::UnitBuildLimit, atLevel);
}
std::int32_t GetUnitBuildSpeed(const Config& config, const Player& player, const Structure& structure,
                               std::optional<std::int32_t> atLevel) {
    return ProductCapability(config, player, structure, CapabilityEffect::UnitBuildSpeed, atLevel);
}
std::int32_t GetHospitalLimit(const Config& config, const Player& player, const Structure& structure,
                              std::optional<std::int32_t> atLevel) {
    return CapabilityOps::GetCapabilityIntValue(config, player, CapabilityEffect::HospitalLimit,
                                                {.Structure = structure.Id(), .StructureLevel = atLevel});
}
std::int32_t GetVaultLimit(const Config& config, const Player& player, CapabilityEffect effect,
                           std::optional<std::int32_t> atLevel) {
    return CapabilityOps::GetCapabilityIntValue(
        config, player, effect,
        {.Structure = PlayerOps::GetStructureForCapability(config, player, effect), .StructureLevel = atLevel});
}
ImmutableItemCollection StructureBuildCost(const Structure& structure) {
    return ItemCollection(structure.DefaultUpgradeCost());
}

// ---- families ----

std::vector<CapabilityEffect> GetEffectsAffectedByStructure(const Config& config, std::string_view structureBaseId) {
    std::vector<CapabilityEffect> effects;
    for (const auto& [id, capability] : config.Capabilities)
        if (structureBaseId.starts_with(capability->StructureBaseID)) effects.push_back(capability->Effect);
    return effects;
}

std::string_view GetRootId(std::string_view id) {
    for (const std::string_view rootId :
         {Strings::STRUCTURE_RSSA_ROOT_ID, Strings::STRUCTURE_RSSB_ROOT_ID, Strings::STRUCTURE_RSSC_ROOT_ID,
          Strings::STRUCTURE_RSSD_ROOT_ID, Strings::STRUCTURE_HOSPITAL_ROOT_ID})
        if (id.starts_with(rootId)) return rootId;
    return id;
}

bool DoesStructureProvideWork(std::string_view configId) {
    return std::ranges::any_of(
        std::array{Strings::STRUCTURE_HOSPITAL_ROOT_ID, Strings::STRUCTURE_BARRACKS_ANTI_ARMOR_ROOT_ID,
                   Strings::STRUCTURE_BARRACKS_ASSAULT_ROOT_ID, Strings::STRUCTURE_BARRACKS_MECHANIZED_ROOT_ID,
                   Strings::STRUCTURE_BARRACKS_CARGO_ROOT_ID},
        [configId](std::string_view rootId) { return configId.starts_with(rootId); });
}

}  // namespace Korrin::Engine::Core::StructureOps
