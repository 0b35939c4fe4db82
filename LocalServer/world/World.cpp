#include "LocalServer/world/World.h"

#include <algorithm>
#include <array>
#include <numeric>

#include "Base/GroupDigits.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatOps.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/ConfigMapParts.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/values/TimeExt.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/GuildAllocator.h"
#include "Engine/Core/world/GuildOps.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::LocalServer {

using namespace Engine::Core;
using POIType = POI::POIType;

namespace {

// A clock that is set far ahead doesn't hold up its update for long.
constexpr std::uint64_t MostSecondsPerUpdate = 24 * 3600;
constexpr std::int32_t ScoutReportsPerPlayer = 20;

std::shared_ptr<GameState> NewState(const Config& config, TimePoint now, const Draw& draw) {
    const auto map = std::make_shared<Map>(1, TimeExt::ToUnixDateTime(now));
    MapOps::Initialize(*map, config, config.Consts.DefaultMap, now, draw);
    return std::make_shared<GameState>(map);
}

}  // namespace

World::World(Core::Config config, const Clock& clock, std::uint32_t seed)
    : m_config(std::move(config)),
      m_clock(clock),
      m_random(seed),
      m_now(TimeExt::ToUnixTimePoint(clock.Now())),
      m_state(NewState(m_config, m_now, Drawing())) {
    for (int i = 0; i < 2; ++i) AddGuild();
    TakeChanges();
}
World::~World() = default;

Core::Map& World::Map() { return *m_state->Map(); }

// ---- chance ----

std::int32_t World::Draw(std::int32_t end) {
    return end > 0 ? static_cast<std::int32_t>(m_random() % static_cast<std::uint32_t>(end)) : 0;
}

// ---- who lives here ----

Guild& World::AddGuild() {
    // The rules have names for so many guilds. Further ones take them again, with a number.
    std::array<std::int64_t, 16> ids{};
    const std::int64_t id = State().Guilds().Count() + 1;
    std::iota(ids.begin(), ids.end(), id);
    GuildColorSelector unused;
    const auto place = static_cast<std::size_t>(id - 1) % ids.size();
    const auto preset = GuildOps::CreateGuilds(unused, ids)[place];
    return State().Guilds().Add(
        id, std::make_shared<Guild>(id, Guild::Values{.GuildName = preset->GuildName(),
                                                      .NameDiscriminant = static_cast<std::int32_t>((id - 1) / 16),
                                                      .GuildShortName = preset->GuildShortName(),
                                                      .GuildType = preset->GuildType(),
                                                      .Color = m_colors.Next(),
                                                      .MaxMembers = preset->MaxMembers()}));
}

Player& World::AddPlayer(const std::string& name) {
    const Guild* const guild = GuildAllocator::FindLeastFull(State());
    return AddPlayer(name, guild ? *guild : AddGuild());
}

Player& World::AddPlayer(const std::string& name, const Guild& guild) {
    const std::int64_t id = ++m_lastPlayerId;
    const auto player =
        PlayerOps::CreatePlayer(m_config, Map(), id, guild.Id(),
                                FreeName(name, static_cast<std::uint32_t>(id - 1000), id), NowSeconds(), Drawing());
    // The first harvest waits.
    for (Structure& structure : player->Structures())
        if (StructureOps::IsProducer(structure)) structure.SetProduced(400);
    return State().Players().Add(id, player);
}

Player* World::FindPlayer(std::int64_t id) { return State().Players().Find(id); }

bool World::IsFree(const PlayerName& name, std::int64_t forPlayer) {
    for (const auto [id, player] : State().Players())
        if (id != forPlayer && ToText(player.PlayerName()) == ToText(name)) return false;
    return true;
}

PlayerName World::FreeName(std::string name, std::uint32_t number, std::int64_t forPlayer) {
    PlayerName free{.Name = std::move(name), .Discriminant = number};
    while (!IsFree(free, forPlayer)) ++*free.Discriminant;
    return free;
}

void World::Rename(Player& player, PlayerName name) {
    if (!name.Discriminant)
        name = FreeName(std::move(name.Name), player.PlayerName().Discriminant.value_or(0), player.Id());
    player.SetPlayerName(std::move(name));
    player.SetHasSetName(true);
    m_renamed.insert(player.Id());
}

void World::JoinBaseArmy(Player& player, const UnitList& units, const HeroList& heroes) {
    PlayerArmy& home = *player.GetBaseArmy();
    ArmyExt::AddUnits(home.Units(), units);
    ArmyExt::AddHeroes(home.Heroes(), heroes);
    const POI* const base = Map().TryGetPOI(player.BaseHexPos());
    if (!base || !base->CombatId()) return;
    if (Combat* const combat = Map().ActiveCombats().Find(*base->CombatId()))
        CombatOps::AddUnitsToCombat(*combat, NowSeconds(), home.Id(), units);
}

PlayerArmy& World::Hospital(Player& player) {
    PlayerArmy* const hospital = player.GetHospitalizedArmy();
    return hospital ? *hospital : player.Armies().Add(PlayerArmy::NewHospitalized(player.Id()));
}

// ---- what goes on ----

void World::Update() {
    const TimePoint target = std::min(TimeExt::ToUnixTimePoint(m_clock.Now()), m_now + Duration(MostSecondsPerUpdate));
    while (m_now < target) {
        m_now = m_now + Duration(1);
        for (const auto& work : m_work) work();
    }
}

// ---- what players want to know ----

Changes World::TakeChanges() {
    Changes changes = m_log.Take(*m_state);
    changes.Names = std::exchange(m_renamed, {});
    return changes;
}

void World::Tell(const Player& player, const std::string& key, const std::string& figure, bool isPast) {
    if (const std::string* const text = m_config.GetLanguage(player.Language()).Find(key))
        m_notifications.push_back({player.Id(), FormatText(*text, figure), isPast});
}

void World::Notify(const Player& player, PlayerSetting about, std::string_view name) {
    if (!PlayerSettingsExt::PNEnabled(player, about)) return;
    const std::string* const text = m_config.GetLanguage(player.Language()).Find(name);
    Tell(player, "push." + ToLower(ToText(about)), text ? *text : std::string(name), false);
}
void World::Notify(const Player& player, const std::string& key, std::int32_t amount) {
    Tell(player, key + (amount == 0 ? ".none" : amount == 1 ? ".one" : ""), GroupDigits(amount), true);
}
void World::Notify(const Player& player, const std::string& key, const ItemCollection& items) {
    const ConfigTexts& texts = m_config.GetLanguage(player.Language());
    const auto textOf = [&](std::string_view item, std::int32_t amount) {
        const std::string* const text = texts.Find(FormatText("push.amount.{0}", item));
        return FormatText(text ? *text : "{0}", GroupDigits(amount));
    };
    std::vector<std::string> parts;
    for (const auto& [item, amount] : items) parts.push_back(textOf(item, amount));
    if (parts.size() > 2) parts = {textOf("any", items.SumOfAllItems())};  // it is one line
    Tell(player, parts.empty() ? key + ".none" : key, Join(parts, ", "), true);
}

void World::Say(const Player& player, std::string text) { m_lines.push_back({player.Id(), std::move(text)}); }

void World::AddScoutReport(Player& player, ScoutReport report) {
    auto& known = player.ScoutReportInfos();
    known.Insert(0, ScoutReportExt::GetInfo(report));
    for (; known.Count() > ScoutReportsPerPlayer; known.RemoveAt(known.Count() - 1))
        m_scoutReports.erase(known[known.Count() - 1].Id);
    const Guid id = report.Id;
    m_scoutReports.emplace(id, std::move(report));
}
const ScoutReport* World::FindScoutReport(const Guid& id) const {
    const auto found = m_scoutReports.find(id);
    return found == m_scoutReports.end() ? nullptr : &found->second;
}

}  // namespace Korrin::LocalServer
