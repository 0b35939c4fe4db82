#include "LocalServer/game/Sessions.h"

#include <utility>

#include "Base/records/Codec.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/values/KernelError.h"
#include "Engine/Core/values/Status.h"
#include "Engine/Core/values/TimeExt.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Transport/ArmyExt.h"
#include "Engine/Transport/CombatExt.h"
#include "Engine/Transport/GuildExt.h"
#include "Engine/Transport/HexPosExt.h"
#include "Engine/Transport/ItemCollectionExt.h"
#include "Engine/Transport/MapExt.h"
#include "Engine/Transport/PlayerExt.h"
#include "Engine/Transport/contracts/GameMessages.h"
#include "LocalServer/game/Views.h"

namespace Korrin::LocalServer {

using namespace Transport;

namespace {

// An army that is no more.
Objects::Army Gone(const Guid& id, std::int64_t playerId) {
    return {.army_id = ToText(id), .player_id = playerId, .army_type = Core::ArmyExt::DestroyedArmyType};
}

Objects::Poi PointAt(const Core::Map& map, Core::HexPos position) {
    const Core::POI* const poi = map.TryGetPOI(position);
    return poi ? Views::Of(*poi) : Views::Of(Core::POI({.Type = Core::POI::POIType::Empty, .HexPos = position}));
}

// ---- chat ----

bool IsGuilds(const TilloChannel& channel) {
    return channel.type == TilloChannelType::Guild || channel.type == TilloChannelType::GuildBoard;
}
bool CanRead(const Core::Player& player, const TilloChannel& channel) {
    const std::string_view id = channel.id ? std::string_view(*channel.id) : "";
    if (IsGuilds(channel)) return id == NumberToText(*player.GuildId());
    if (channel.type == TilloChannelType::Private || channel.type == TilloChannelType::PlayerInbox)
        return id == NumberToText(player.Id());
    return channel.type == TilloChannelType::Map;
}

}  // namespace

std::shared_ptr<Session> Sessions::Open(PeerConnection& connection, std::int64_t playerId) {
    auto session = std::make_shared<Session>(Session{connection, playerId, AddTransportProtocol(connection)});
    m_sessions[connection.SessionID()] = session;
    return session;
}
void Sessions::Close(const PeerConnection& connection) {
    const auto closed = m_sessions.extract(connection.SessionID());
    if (!closed || connection.IsConfirmed()) return;
    auto& waiting = m_notifications[closed.mapped()->PlayerId];
    waiting.insert(waiting.begin(), closed.mapped()->OnTheWay.begin(), closed.mapped()->OnTheWay.end());
}

void Sessions::Kick(std::int64_t playerId, Protobuf::Shared::SessionStatus reason) {
    for (const auto& [id, session] : m_sessions) {
        if (session->PlayerId != playerId || !session->Connection.IsOpen()) continue;
        session->Pushes->Send(MsgReload{.reason = reason});
        session->Connection.EndSession();
    }
}

void Sessions::Send(std::int64_t playerId, std::uint16_t opcode, const ServerFramework::AnyMessage& message,
                    PeerConnection::QueryId queryId) {
    for (const auto& [id, session] : m_sessions)
        if (session->PlayerId == playerId) session->Connection.Send(message, opcode, queryId);
}

// ---- news ----

void Sessions::DoneBy(std::int64_t playerId, Told told) {
    Changes changes = m_world.TakeChanges();
    if (const auto found = changes.Owners.find(playerId); found != changes.Owners.end()) {
        Changes::Private& own = found->second;
        own.Player &= !told.Player;
        own.Inventory &= !told.Inventory;
        own.Structures &= !told.Structures;
        own.Skills &= !told.Skills;
        if (told.Armies) own.Armies.clear();
    }
    m_news.Add(std::move(changes));
}

void Sessions::TellNews() {
    Collect();
    std::erase_if(m_news.Players, [this](std::int64_t id) { return !HasNewFace(id); });
    if (!m_news.IsEmpty()) TellChanges();
    m_news = {};

    TellCombats();
    TellNotifications();
    for (const World::PlayersText& line : m_world.TakeLines()) Say(line.PlayerId, TilloChannel(), line.Text);
}

void Sessions::TellNotifications() {
    for (World::PlayersText& text : m_world.TakeNotifications())
        m_notifications[text.PlayerId].push_back(std::move(text));
    for (const auto& [id, session] : m_sessions)
        if (session->IsLoaded && session->Connection.IsOpen()) TellNotifications(*session);

    // The others are away. A warning would come too late for them, and a long list be read by nobody.
    constexpr std::size_t mostKept = 3;
    for (auto& [playerId, texts] : m_notifications) {
        std::erase_if(texts, [](const World::PlayersText& text) { return !text.IsPast; });
        if (texts.size() > mostKept) texts.erase(texts.begin(), texts.end() - mostKept);
    }
}

void Sessions::TellNotifications(Session& session) {
    if (!session.OnTheWay.empty() && session.Connection.IsConfirmed()) session.OnTheWay.clear();
    for (World::PlayersText& text : std::exchange(m_notifications[session.PlayerId], {})) {
        session.Pushes->Send(MsgPushMessage{.message = text.Text});
        session.OnTheWay.push_back(std::move(text));
    }
}

void Sessions::TellCombats() {
    Core::CombatUpdate update{.Timestamp = m_world.NowSeconds()};
    for (const auto [id, combat] : m_world.Map().ActiveCombats()) {
        update.CombatStats[id] = {.CombatId = id,
                                  .DefenderRemaining = static_cast<std::uint32_t>(combat.DefendersCount()),
                                  .AttackerRemaining = static_cast<std::uint32_t>(combat.AttackersCount()),
                                  .DefenderTotal = combat.Data().TotalDefenderUnits,
                                  .AttackerTotal = combat.Data().TotalAttackerUnits};
    }
    const MsgCombatUpdate message{.combat_update = CombatExt::ToTransport(update)};
    for (const auto& [id, session] : m_sessions) {
        if (!session->IsLoaded || session->Combats == update.CombatStats) continue;
        session->Combats = update.CombatStats;
        session->Pushes->Send(message);
    }
}

void Sessions::TellChanges() {
    MsgUpdateGuilds guilds;
    for (const std::int64_t id : m_news.Guilds)
        guilds.guilds.push_back(GuildExt::ToTransport(m_world.State().Guilds().At(id)));
    MsgUpdatePOIs points;
    for (const Core::HexPos position : m_news.Points) points.pois.push_back(PointAt(m_world.Map(), position));
    for (const auto& [id, session] : m_sessions)
        if (session->IsLoaded) Tell(*session, guilds, points);
}

bool Sessions::HasNewFace(std::int64_t playerId) {
    std::string face = Records::ToBytes(PlayerExt::ToTransportPartial(*m_world.FindPlayer(playerId)));
    return std::exchange(m_faces[playerId], face) != face;
}

void Sessions::Tell(const Session& session, const MsgUpdateGuilds& guilds, const MsgUpdatePOIs& points) {
    const Core::Player& player = *m_world.FindPlayer(session.PlayerId);
    if (!guilds.guilds.empty()) session.Pushes->Send(guilds);
    for (const std::int64_t id : m_news.Players)
        if (id != player.Id())
            session.Pushes->Send(MsgUpdatePlayer{.player = PlayerExt::ToTransportPartial(*m_world.FindPlayer(id))});
    for (const std::int64_t id : m_news.Names)
        session.Pushes->Send(MsgUpdatePlayerName{
            .player_id = id, .player_name = PlayerExt::ToTransport(m_world.FindPlayer(id)->PlayerName())});
    if (m_news.Territories) session.Pushes->Send(MsgUpdateMap{.map = MapExt::ToTransport(m_world.Map())});
    if (!points.pois.empty()) session.Pushes->Send(points);
    if (const MsgUpdateArmies armies = ArmiesFor(player); !armies.armies.empty()) session.Pushes->Send(armies);
    TellOwn(session, player);
}

void Sessions::TellOwn(const Session& session, const Core::Player& player) {
    const auto found = m_news.Owners.find(player.Id());
    if (found == m_news.Owners.end()) return;
    if (found->second.Player) session.Pushes->Send(MsgUpdatePlayer{.player = PlayerExt::ToTransportFull(player)});
    if (found->second.Inventory)
        session.Pushes->Send(MsgUpdateInventory{.inventory = InventoryExt::ToTransport(player.Inventory())});
    // No push has these. The reply that does is heard unasked, too.
    if (found->second.Structures || found->second.Skills)
        session.Connection.Send(Views::Own<ReplyCollectUpgrade>(player));
}

MsgUpdateArmies Sessions::ArmiesFor(const Core::Player& viewer) const {
    MsgUpdateArmies message;
    for (const auto& [id, owner] : m_news.Armies) {
        const Core::OutArmy* const army = m_world.State().Armies().Find(id);
        message.armies.push_back(army ? Views::Of(m_world, *army, viewer) : Gone(id, owner));
    }
    if (const auto own = m_news.Owners.find(viewer.Id()); own != m_news.Owners.end())
        for (const Guid& id : own->second.Armies) {
            const Core::PlayerArmy* const army = viewer.GetArmyWithId(id);
            message.armies.push_back(army ? Transport::ArmyExt::ArmyToTransportFull(*army) : Gone(id, viewer.Id()));
        }
    return message;
}

// ---- chat ----

void Sessions::Say(std::int64_t playerId, const TilloChannel& channel, const Records::Text& text) {
    const Core::Player& author = *m_world.FindPlayer(playerId);
    if (IsGuilds(channel) && !CanRead(author, channel)) throw Core::KernelError(Core::Status::OPERATION_NOT_PERMITTED);
    MsgChatMessage message{.author = TilloUser::Of(TilloUserType::Player, playerId),
                           .channel = channel,
                           .text = text,
                           .timestamp = Protobuf::Timestamp::Of(Core::TimeExt::ToUnixDateTime(m_world.Now()))};
    message.author->display_name = ToText(author.PlayerName());
    for (const auto& [id, session] : m_sessions)
        if (session->IsLoaded &&
            (session->PlayerId == playerId || CanRead(*m_world.FindPlayer(session->PlayerId), channel)))
            session->Pushes->Send(message);
}

}  // namespace Korrin::LocalServer
