/*
 * Plays a fixed evening as a new player: logs in, connects, then trains, builds, mines, conquers,
 * scouts, fights and heals. The steps are coroutines that run one after the other and are driven
 * by Update(), which polls the link and the conditions given to Until(). Replies reach m_world
 * through listeners before the caller of a command resumes, so a step can read the new state right
 * after its co_await. Later steps build on what earlier ones left in m_link, m_world and m_enemy.
 */
#include "LocalServer/player/ScriptedPlayer.h"

#include <array>

#include "Base/Crypto.h"
#include "Base/Errors.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/CombatResult.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/economy/TimeSkip.h"
#include "Engine/Core/values/HexPos.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Transport/ConfigTransport.h"
#include "Engine/Transport/contracts/HackMessages.h"
#include "Login/IdentityManager.h"
#include "Login/LoginExt.h"
#include "Platform/device/HttpClient.h"

namespace Korrin::LocalServer {

using namespace Transport;
using namespace std::chrono_literals;
using Core::PlayerArmyType;
using Core::POI;
using Protobuf::Shared::SessionStatus;

namespace {

constexpr std::string_view Hero = "u_rambo.1";
constexpr std::string_view Fighters = "u_test.1", Trucks = "u_truck.1";

// A new device each time.
class NewInstallation final : public Login::IIdentityProvider {
public:
    // The provider is asked for its type here and in GetIdentifier(), so both agree.
    Login::ProviderType Type() const override { return Login::ProviderType::InstallationId; }
    Login::Identifier GetIdentifier() const override {
        return {.provider_type = Type(), .auth_id = "", .verification = m_id};
    }
    Records::Text PublicUserName() const override { return {}; }
    // There is nothing to sign in to: these three end at once.
    Task<> Startup(Login::FakePauseDelegate, std::stop_token) override { co_return; }
    Task<> Signin(Login::FakePauseDelegate, std::stop_token) override { co_return; }
    Task<> Signout(std::stop_token) override { co_return; }

private:
    // Drawn once per object: the identifier stays the same for the whole login, and another object
    // gets another one.
    const std::string m_id = ToBase64(ToText(Guid::Random()));
};

// Load() returns an empty storage whatever was saved, so no identity of an earlier run is found.
class NothingStored final : public Login::IIdentityPersistence {
public:
    void Save(const Login::IdentityStorage&) override {}
    Login::IdentityStorage Load() override { return {}; }
};

bool HasType(const Objects::Poi& poi, POI::POIType type) { return poi.poi_type == static_cast<std::int32_t>(type); }
// An army that m_world doesn't have, a null pointer here, counts as not arrived.
bool HasArrived(const Objects::Army* army) { return army && army->has_arrived_at_poi.value_or(false); }
// Adds up the units, not the stacks: stacks of 20 and 10 count as 30.
std::int32_t CountOf(const std::vector<Objects::ArmyUnits>& units) {
    std::int32_t count = 0;
    for (const Objects::ArmyUnits& stack : units) count += stack.amount;
    return count;
}

// A missing collection counts as 0, so a cargo that was never filled in needs no check by the
// caller.
std::int32_t CountOf(const std::optional<Objects::ItemCollection>& items) {
    std::int32_t count = 0;
    if (items)
        for (const Objects::Item& item : items->items) count += item.amount;
    return count;
}

// Pays with hard currency for all of the remaining time, so no item is named. BuildHospital()
// shows the other way, with an item.
CmdSkipTimeUnits FinishNow(const Objects::Army& army) {
    return {.army_id = army.army_id,
            .time_skip_type = static_cast<std::uint32_t>(Core::TimeSkipType::HardCurrency),
            .time_skip_item = "",
            .complete = true};
}

}  // namespace

// ---- waiting ----

void ScriptedPlayer::Update() {
    // There is no link until LogIn() has its reply, but the waiting tasks and the main loop have
    // to run before that too.
    if (m_link) m_link->Update();
    // What goes on may wait anew.
    auto waiting = std::exchange(m_waiting, {});
    // Works on the list taken out above, since Until() appends to m_waiting and would otherwise
    // disturb the loop. A condition added during this pass is first tested in the next Update(),
    // and those not yet met go back into the list.
    for (auto& [condition, source] : waiting) {
        if (condition())
            source.Set();
        else
            m_waiting.emplace_back(std::move(condition), std::move(source));
    }
    MainLoop::Current()->Pump();
}

// The condition isn't tested here: even one that already holds is met only in the next Update().
// It may be tested many times, so it should only look at things, and what it captures by reference
// must outlive the wait. The steps capture their own locals, which live on while the coroutine is
// suspended.
Task<> ScriptedPlayer::Until(std::function<bool()> condition) {
    TaskSource<> source;
    // Taken before the source moves into the list.
    Task<> task = source.Get();
    m_waiting.emplace_back(std::move(condition), std::move(source));
    return task;
}

// KnownWorld erases an army when the server reports it as destroyed, so being home shows as being
// absent. An id that m_world never had therefore counts as home too: call this only after the army
// has been learned. The id is copied into the condition, which may outlive the caller's string.
Task<> ScriptedPlayer::UntilHome(const std::string& armyId) {
    return Until([this, armyId] { return !m_world.FindArmy(armyId); });
}

// Measured on the game clock, not the wall clock: where that runs ten times as fast, 60 seconds
// are over after about 6 real ones.
Task<> ScriptedPlayer::Pass(std::chrono::seconds gameTime) {
    const DateTime end = m_settings.GameClock.Now() + gameTime;
    return Until([this, end] { return m_settings.GameClock.Now() >= end; });
}

// ---- the evening ----

Task<> ScriptedPlayer::PlayEvening() {
    // The order matters. LogIn() creates the link, Load() brings the points and structures that
    // the rest looks up, TrainUnits() provides fighters, Scout() chooses the base that Attack()
    // goes for, and Heal() needs the wounded of that attack.
    static constexpr std::array steps{
        &ScriptedPlayer::LogIn,      &ScriptedPlayer::Load,          &ScriptedPlayer::Move, &ScriptedPlayer::Chat,
        &ScriptedPlayer::TrainUnits, &ScriptedPlayer::BuildHospital, &ScriptedPlayer::Mine, &ScriptedPlayer::Conquer,
        &ScriptedPlayer::Scout,      &ScriptedPlayer::Attack,        &ScriptedPlayer::Heal};
    for (const auto step : steps) {
        // Each step is awaited to its end before the next begins. An exception in one is not
        // caught here, so it ends the evening.
        const Task<> running = (this->*step)();
        co_await running;
    }
    Tell("Good night.");
}

// Adds one listener for each message type named. Learn() picks out the fields that the type has,
// so a new message needs only its name in the list; without it, m_world would miss what it tells.
template <class... Messages>
void ScriptedPlayer::LearnFrom() {
    (m_link->Connection().AddListener(Bind<&KnownWorld::Learn<Messages>>(&m_world)), ...);
}

Task<> ScriptedPlayer::LogIn() {
    const auto manager = std::make_shared<Login::IdentityManager>(
        Login::IdentityManagerSettings{.loginBaseUri = Login::Client::LoginExt::GetLoginBase(m_settings.LoginAddress),
                                       .environment = "local",
                                       .providers = {std::make_shared<NewInstallation>()},
                                       .persistence = std::make_shared<NothingStored>(),
                                       .version = "0.1.0",
                                       .httpClient = std::make_shared<Platform::HttpClient>()});
    const auto loggingIn = manager->Login("Ann");
    const auto reply = co_await loggingIn;
    // A reply without a status is refused as well, and reported as UnknownError.
    if (reply.status != SessionStatus::Success)
        throw Failure(FormatText("The login was refused: {0}", reply.status.value_or(SessionStatus::UnknownError)));
    m_playerId = reply.user_id.value();
    Tell("Logged in as player {0}.", m_playerId);

    auto server = Login::Client::LoginExt::GetConnectParams(reply);
    // A configured port overrides the address in the reply with this machine's own; the other
    // parameters of the session stay as the login gave them.
    if (m_settings.GamePort) server.IPEndPoint = Marlis::ClientTransport::IPEndPoint::Loopback(*m_settings.GamePort);
    m_link = std::make_unique<GameLink>(server);
    GameLink::BLPConnection& connection = m_link->Connection();
    // The link has begun to connect, but it is first updated after this coroutine suspends below,
    // so the listeners are in place before any message is handed out.
    LearnFrom<ReplyLoad, ReplyTeleport, ReplySendArmy, ReplySendScout, ReplyWithdrawArmy, ReplyUpgrade, ReplySkipTime,
              ReplyCollectUpgrade, ReplyBuildUnits, ReplyHealUnits, ReplySkipTimeUnits, ReplyCollectUnits,
              MsgUpdatePlayer, MsgUpdateInventory, MsgUpdatePOIs, MsgUpdateArmies>();
    connection.AddListener(Bind<&KnownWorld::OnNotification>(&m_world));
    connection.AddListener(Bind<&ScriptedPlayer::OnChat>(this));
    const auto connecting =
        Until([&] { return connection.State() == GameLink::BLPConnection::ConnState::Established; });
    co_await connecting;
    // Sent on the connection itself rather than with Call(), as no answer is awaited.
    connection.Send(CmdHackConfigureTimeouts());
    Tell("Connected to the game server.");
}

Task<> ScriptedPlayer::Load() {
    const CmdLoad command{.player_id = m_playerId, .config_hash = "", .language = "en"};
    const auto loading = m_link->Call(command);
    const ReplyLoad reply = co_await loading;
    Platform::HttpClient http;
    // The reply only says where the configuration is; it is fetched over HTTP, apart from the game
    // link.
    const auto downloading = ConfigTransport::ConfigFromURL(http, reply.config_url.value());
    const Core::Config config = co_await downloading;
    Tell("Loaded the world: {0} guilds, {1} players and {2} points. The game knows {3} kinds of units.",
         reply.guilds.size(), reply.players.size() + 1, reply.pois.size(), config.ArmyUnits.Size());
}

Task<> ScriptedPlayer::Move() {
    // Points has no empty places, so a position that it lacks is free as far as the player knows.
    // If x = 0 and x = 2 are taken in the row, the base goes to x = 4.
    Objects::HexPos to;
    while (m_world.Points.contains(KnownWorld::PositionOf(to))) to.x += 2;  // the next hex of the row
    const CmdTeleport command{.hex_pos = to, .item = "t_teleport_universal"};
    const auto moving = m_link->Call(command);
    co_await moving;
    Tell("Moved the base to the middle of the map, at {0}, {1}.", to.x, to.y);
}

void ScriptedPlayer::OnChat(const MsgChatMessage& message) {
    // Chat() waits for this to change.
    m_lastLine = message.text.value_or("");
    Tell("{0} says: {1}", message.author.value().display_name.value_or("Somebody"), m_lastLine);
}

Task<> ScriptedPlayer::Chat() {
    const std::string line = "Good evening!";
    m_link->Connection().Send(CmdSendChat{.text = line});
    // The command has no reply of its own. That the server sends the line back, through OnChat(),
    // shows that it has arrived.
    const auto reading = Until([&] { return m_lastLine == line; });
    co_await reading;
}

Task<> ScriptedPlayer::TrainUnits() {
    // Refers into m_world.Structures, which a later message may replace as a whole. It is used
    // only for the order, before the first co_await.
    const Objects::Structure& barracks = *m_world.FindStructure("b_barracks_unit2.1");
    const CmdBuildUnits order{.army_units = {{.config_id = std::string(Fighters), .amount = 20}},
                              .structure_id = barracks.id};
    const auto ordering = m_link->Call(order);
    const ReplyBuildUnits ordered = co_await ordering;
    Tell("Ordered 20 fighters: {0} seconds of work.", ordered.army->effort_time);

    // Training takes three commands: the order creates an army with work left, the skip ends the
    // work, and collecting brings the units into the base. The later two name the army by the id
    // from the first reply.
    const CmdSkipTimeUnits skip = FinishNow(*ordered.army);
    const auto skipping = m_link->Call(skip);
    co_await skipping;
    const CmdCollectUnits collect{.army_id = ordered.army->army_id};
    const auto collecting = m_link->Call(collect);
    co_await collecting;
    // The reply to the collecting has been learned by now, so the base army already includes the
    // new units.
    Tell("Had them finished at once. The base has {0} units now.",
         CountOf(m_world.FindOwnArmy(static_cast<std::int32_t>(PlayerArmyType::Base))->army_units));
}

Task<> ScriptedPlayer::BuildHospital() {
    // Copied, because the replies below may replace the structures, and the search by
    // "b_hospital.0" fails once the building has its next level.
    const Records::Text id = m_world.FindStructure("b_hospital.0")->id;
    const CmdUpgrade upgrade{.upgrade_id = id};
    const auto upgrading = m_link->Call(upgrade);
    co_await upgrading;
    // Looked up anew: the time is in the structure as the reply to the upgrade tells it.
    Tell("Building a hospital: {0} seconds.", m_world.FindStructure("b_hospital.0")->upgrade_time);

    const CmdSkipTime skip{.upgrade_id = id, .time_skip_item = "t_time_skip", .amount = 1};
    const auto skipping = m_link->Call(skip);
    co_await skipping;
    const CmdCollectUpgrade collect{.upgrade_id = id};
    const auto collecting = m_link->Call(collect);
    co_await collecting;
    // The name changes from b_hospital.0 to b_hospital.1 only when the upgrade has been collected,
    // so finding the new one proves that all three commands took effect.
    if (!m_world.FindStructure("b_hospital.1")) throw Failure("There is no hospital");
    Tell("Used an item that skips time: it stands.");
}

Task<std::string> ScriptedPlayer::Send(Objects::HexPos target, std::vector<Objects::ArmyUnits> units) {
    // Holds the army back while there is a combat at the player's own base. The position is read
    // anew at each test, and at() throws if the base is not among the known points.
    const auto waitingForPeace =
        Until([this] { return !m_world.Points.at(KnownWorld::PositionOf(*m_world.Self.base_hex_pos)).combat_id; });
    co_await waitingForPeace;
    // The same hero goes with every army, and the steps that call this wait for one army to be
    // home before they send another.
    const CmdSendArmy command{.target_hex_pos = target, .army_units = std::move(units), .heroes = {std::string(Hero)}};
    const auto sending = m_link->Call(command);
    const ReplySendArmy sent = co_await sending;
    // Returns the id rather than a pointer, since the entry in m_world changes on the way and is
    // erased in the end.
    co_return sent.armies.front().army_id.value();
}

Task<> ScriptedPlayer::Mine() {
    // The nearest mining spot to the base that no player holds. The position is copied because the
    // point itself is replaced with later messages; the map must have such a spot, as the result
    // isn't checked.
    const Objects::HexPos mine = *m_world
                                      .FindPoint([](const Objects::Poi& poi) {
                                          return HasType(poi, POI::POIType::MiningSpot) && poi.player_id == 0;
                                      })
                                      ->hex_pos;
    const auto sending = Send(mine, {{.config_id = std::string(Trucks), .amount = 10}});
    const std::string army = co_await sending;
    Tell("Sent trucks to the mine at {0}, {1}: {2} seconds to go.", mine.x, mine.y,
         m_world.FindArmy(army)->travel_time);

    // The server reports the arrival by sending the army again with its flag set.
    const auto arriving = Until([&] { return HasArrived(m_world.FindArmy(army)); });
    co_await arriving;
    Tell("They have arrived and begin to dig.");
    const auto digging = Pass(60s);
    co_await digging;
    // Noted before the army is called back, so that its load can't be part of it.
    const std::int32_t before = m_world.Resources();
    const CmdWithdrawArmy back{.hex_pos = mine, .item = "", .purchase = false};
    const auto calling = m_link->Call(back);
    co_await calling;
    const auto returning = UntilHome(army);
    co_await returning;
    // The army may vanish from m_world before the new inventory comes, so the step also waits for
    // the resources to grow. With 500 before and 560 after, 60 were brought.
    const auto unloading = Until([&] { return m_world.Resources() > before; });
    co_await unloading;
    Tell("They are back home with {0} resources.", m_world.Resources() - before);
}

Task<> ScriptedPlayer::Conquer() {
    const Objects::HexPos outpost =
        *m_world.FindPoint([](const Objects::Poi& poi) { return HasType(poi, POI::POIType::Outpost); })->hex_pos;
    const auto sending = Send(outpost, {{.config_id = std::string(Fighters), .amount = 5}});
    const std::string army = co_await sending;
    Tell("Sent 5 fighters to the outpost at {0}, {1}.", outpost.x, outpost.y);

    // Arriving is not enough: the step goes on only when the outpost carries the player's own
    // guild.
    const auto holding =
        Until([&] { return m_world.Points.at(KnownWorld::PositionOf(outpost)).guild_id == m_world.Self.guild_id; });
    co_await holding;
    const CmdGetReinforcements ask{.hex_pos = outpost};
    const auto asking = m_link->Call(ask);
    // This reply isn't among the messages that m_world learns from, so the armies are read from it
    // directly.
    const ReplyGetReinforcements holders = co_await asking;
    Tell("They have held it long enough: it belongs to the guild, and {0} army defends it.", holders.armies.size());
    const CmdWithdrawArmy back{.hex_pos = outpost, .item = "", .purchase = false};
    const auto calling = m_link->Call(back);
    co_await calling;
    const auto returning = UntilHome(army);
    co_await returning;
}

Task<> ScriptedPlayer::Scout() {
    // A copy, not a pointer: Attack() compares its prev_combat_id with the newer state of the same
    // base to notice a combat that has come and gone since.
    m_enemy = *m_world.FindPoint([this](const Objects::Poi& poi) {
        return HasType(poi, POI::POIType::PlayerBase) && poi.guild_id != m_world.Self.guild_id;
    });
    const CmdSendScout command{.target_hex_pos = m_enemy.hex_pos};
    const auto sending = m_link->Call(command);
    const ReplySendScout sent = co_await sending;
    Tell("Sent a scout to the base at {0}, {1}.", m_enemy.hex_pos->x, m_enemy.hex_pos->y);

    // The reply only confirms the departure. The report is announced later, in the player's own
    // data, and since the player is new, the first one listed is this scout's.
    const auto scouting = Until([this] { return !m_world.Self.scout_report_infos.empty(); });
    co_await scouting;
    const CmdGetScoutReport ask{.id = m_world.Self.scout_report_infos.front().id};
    const auto asking = m_link->Call(ask);
    const ReplyGetScoutReport answer = co_await asking;
    Tell("The scout saw {0} units there.", CountOf(answer.scout_report.value().armies.at(0).army_units));
    const auto returning = UntilHome(sent.armies.front().army_id.value());
    co_await returning;
}

Task<> ScriptedPlayer::Attack() {
    // Neighbours may have raided the base: whoever is left goes.
    std::vector<Objects::ArmyUnits> units =
        m_world.FindOwnArmy(static_cast<std::int32_t>(PlayerArmyType::Base))->army_units;
    // Trucks stay at home.
    std::erase_if(units, [](const Objects::ArmyUnits& stack) { return stack.config_id == Trucks; });
    // Counted before the units are moved into Send(), which leaves nothing here to count.
    const std::int32_t count = CountOf(units);
    const auto sending = Send(*m_enemy.hex_pos, std::move(units));
    const std::string army = co_await sending;
    Tell("Sent {0} units to attack it.", count);
    const KnownWorld::Position place = KnownWorld::PositionOf(*m_enemy.hex_pos);
    // A combat can start and end between two updates, and then combat_id is never seen set. In
    // that case prev_combat_id differs from the one noted by Scout(): with none noted, combat 7
    // shows up either as combat_id 7 or as prev_combat_id 7.
    const auto beginning = Until([&] {
        return m_world.Points.at(place).combat_id || m_world.Points.at(place).prev_combat_id != m_enemy.prev_combat_id;
    });
    co_await beginning;
    const Objects::Poi& base = m_world.Points.at(place);
    // Takes the running combat if there is one, else the one just finished. The id is kept in the
    // command, as the point changes when the combat ends.
    const CmdGetCombatReport ask{.id = base.combat_id ? base.combat_id : base.prev_combat_id};
    const auto asking = m_link->Call(ask);
    const ReplyGetCombatReport early = co_await asking;
    Tell("The combat has begun. {0}", early.report ? "It was short." : "There is no report yet.");

    // At its end the combat's id moves to prev_combat_id. If it was over before, this holds at the
    // next update.
    const auto fighting = Until([&] { return m_world.Points.at(place).prev_combat_id == ask.id; });
    co_await fighting;
    // The same command is asked again, under a new query number, because the first answer may have
    // had no report.
    const auto askingAgain = m_link->Call(ask);
    const ReplyGetCombatReport answer = co_await askingAgain;
    const Objects::CombatReport& report = answer.report.value();
    // Taken as the player's own army: the first of the attackers. at() throws if there is none.
    const Objects::CombatResultingArmy& own = report.result->resulting_attackers.at(0);
    const bool isWon =
        report.result->status == static_cast<std::int32_t>(Core::CombatResult::CombatStatus::AttackersWon);
    Tell("{0} after {1} rounds: {2} units lost, {3} in hospital, {4} resources taken.", isWon ? "Won" : "Beaten",
         report.result->round_times.size(), own.units_lost, own.units_hospitalized, CountOf(own.cargo));
    const auto returning = UntilHome(army);
    co_await returning;
    Tell("The army is back home.");
}

Task<> ScriptedPlayer::Heal() {
    const Objects::Army* const hospital = m_world.FindOwnArmy(static_cast<std::int32_t>(PlayerArmyType::Hospitalized));
    if (!hospital || hospital->army_units.empty()) throw Failure("Nobody is in hospital");
    // Copies the units before the first co_await, since the hospital's entry in m_world may change
    // or vanish as they are healed. The count at the end relies on this copy.
    const CmdHealUnits heal{.army_units = hospital->army_units};
    const auto healing = m_link->Call(heal);
    const ReplyHealUnits healed = co_await healing;
    // From here on it goes as in TrainUnits(): finish the work of the army in the reply, then
    // collect it.
    const CmdSkipTimeUnits skip = FinishNow(*healed.army);
    const auto skipping = m_link->Call(skip);
    co_await skipping;
    const CmdCollectUnits collect{.army_id = healed.army->army_id};
    const auto collecting = m_link->Call(collect);
    co_await collecting;
    Tell("Healed {0} wounded.", CountOf(heal.army_units));
}

}  // namespace Korrin::LocalServer
