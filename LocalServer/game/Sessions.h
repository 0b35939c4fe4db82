// The players who are connected, and what each of them is told without having asked.
#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "Engine/Core/combat/CombatUpdate.h"
#include "Engine/Transport/contracts/TransportProtocol.h"
#include "LocalServer/peer/PeerConnection.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer {

struct Session {
    PeerConnection& Connection;
    const std::int64_t PlayerId;
    const std::shared_ptr<Transport::ITransportProtocolSend> Pushes;
    bool IsLoaded = false;  // changes mean nothing to a client that doesn't know the world yet
    OrderedMap<Guid, Core::CombatUpdateStats> Combats{};  // as the client was last told
    std::vector<World::PlayersText> OnTheWay{};           // what it was told last, and may never hear

    // In the chat.
    std::int64_t LastLineAt = 0;
    int LinesInThatSecond = 0;
};

class Sessions {
public:
    explicit Sessions(World& world) : m_world(world) {}

    // With the client's first packet.
    std::shared_ptr<Session> Open(PeerConnection& connection, std::int64_t playerId);
    void Close(const PeerConnection& connection);
    bool IsEmpty() const { return m_sessions.empty(); }
    // Says why, and ends the session.
    void Kick(std::int64_t playerId, Protobuf::Shared::SessionStatus reason);

    // Whatever the caller likes, for tests.
    void Send(std::int64_t playerId, std::uint16_t opcode, const ServerFramework::AnyMessage& message,
              PeerConnection::QueryId queryId);

    // Changes and notifications that are new in the world. First come guilds, then players, points and armies: a client
    // that hears of an unknown one begins anew. Who was away hears the last of what has happened meanwhile.
    void TellNews();
    // What the player has just done is told by the reply. The others hear of it with the next news, and so does the
    // player of what the reply leaves out.
    struct Told {
        bool Player, Inventory, Structures, Skills, Armies;
    };
    void DoneBy(std::int64_t playerId, Told told);
    // Notes what has changed so far.
    void Collect() { m_news.Add(m_world.TakeChanges()); }

    // A line in the chat, for everybody who can read that channel. Raises a KernelError for a stranger in a guild's.
    void Say(std::int64_t playerId, const Transport::TilloChannel& channel, const Records::Text& text);

private:
    // Whether others have to be told: most of a player is seen by nobody else.
    bool HasNewFace(std::int64_t playerId);
    void TellNotifications();
    void TellNotifications(Session& session);
    void TellCombats();
    void TellChanges();
    void Tell(const Session& session, const Transport::MsgUpdateGuilds& guilds, const Transport::MsgUpdatePOIs& points);
    void TellOwn(const Session& session, const Core::Player& player);
    Transport::MsgUpdateArmies ArmiesFor(const Core::Player& viewer) const;

    World& m_world;
    Changes m_news;
    std::map<std::int64_t, std::string> m_faces;  // what others were last told of each player, as bytes
    std::map<std::int64_t, std::vector<World::PlayersText>> m_notifications;  // not yet told, by player
    std::map<std::uint32_t, std::shared_ptr<Session>> m_sessions;             // by the connection's
};

}  // namespace Korrin::LocalServer
