// The client's end of one session with a game server: an encrypted connection over one UDP socket.
//
//     BLPConnection connection(protocol, true, 30, 15, LogLevel::Information);
//     connection.StateChanged.Add(Bind<&Game::OnStateChanged>(this));
//     connection.AddListener(Bind<&Game::OnReplyLoad>(this));
//     connection.BeginConnect(connectParams);
//     ...
//     connection.Update();                            // each frame: listeners are called here
//     connection.Send(CmdLoad{.player_id = 7}, 12);   // once it is established
//
// It never connects again by itself. Established means that commands can flow; TimedOut, that the application has to
// log in again and make a new connection with new keys.
//
// Threads: with `multiThreaded` a thread of the connection's own receives, acknowledges and resends. Whatever thread
// first calls Update or Send is the application's: both, and all that concerns listeners, belong to it. The rest may be
// called on any thread. No call waits for the network, and a listener may send.
#pragma once
#include <atomic>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <thread>

#include "Base/Enum.h"
#include "Base/Event.h"
#include "Base/Log.h"
#include "ServerFramework/Base/MessageType.h"
#include "ServerFramework/Base/OpcodeTable.h"
#include "ServerFramework/Base/SharedEvent.h"
#include "ServerFramework/ClientTransport/ConnectParams.h"
#include "ServerFramework/ClientTransport/ControlMessages.h"
#include "ServerFramework/ClientTransport/Frame.h"
#include "ServerFramework/ClientTransport/Listeners.h"
#include "ServerFramework/ClientTransport/RTT.h"
#include "ServerFramework/ClientTransport/Sequence.h"

namespace Marlis::ClientTransport {

class BLPConnection {
public:
    KORRIN_MEMBER_ENUM(ConnState, None = 0, Created = 1, Connecting = 2, Established = 3, TimedOut = 4,
                       SessionEnded = 5)
    KORRIN_MEMBER_ENUM(ConnEvent, Connect = 0, Timeout = 1, ReceiveFirst = 2, SessionEnded = 3)

    // `protocol` has every message that will be sent or received. Raises ArgumentError when it uses an opcode from
    // 0xFF00 on or has a type twice. The connection times out when nothing new arrives for `timeoutSeconds`. The
    // log level holds for the transport in the whole process; none silences it.
    BLPConnection(const ServerFramework::OpcodeTable& protocol, bool multiThreaded, int tickRate, int timeoutSeconds,
                  std::optional<Korrin::LogLevel> logLevel);
    ~BLPConnection();  // Dispose()
    BLPConnection(const BLPConnection&) = delete;
    BLPConnection& operator=(const BLPConnection&) = delete;

    // Raises ArgumentError when keys, protocol version or handshake message can't be used. A message given here goes
    // before that of the parameters. What is sent before the state is Connecting is dropped.
    void BeginConnect(ConnectParams connectParams, ServerFramework::AnyMessage handshakeMessage = {});
    // Ends the network thread, if there is one: nothing is received or repeated any more. What has come already can
    // still be dispatched. A listener may call this, but not destroy the connection.
    void Dispose();

    // Calls the listeners for what has arrived. What a listener throws leaves this call; the messages behind it wait
    // for the next one.
    void Update();
    // For a listener: the messages behind its own wait for the next Update().
    void StopUpdate() { m_isStopped = true; }

    // Drops the message unless the state is Connecting or Established, and with an error in the log when its type is no
    // part of the protocol or it does not fit into a packet.
    void Send(const ServerFramework::AnyMessage& message, QueryId queryId = {},
              Semantic channel = Semantic::FirstReliable);
    template <ServerFramework::Message M>
    void Send(const M& message, QueryId queryId = {}, Semantic channel = Semantic::FirstReliable) {
        Send(ServerFramework::AnyMessage::Borrowed(message), queryId, channel);
    }
    template <ServerFramework::Message M>
    void Send(const M& message, Semantic channel) {
        Send(message, {}, channel);
    }

    // With an opcode and a codec of the caller's choice.
    void Send(std::uint16_t opcode, QueryId queryId, const ServerFramework::AnyMessage& message,
              const ServerFramework::IMessageCodec& coder, Semantic channel);
    void RawSend(std::uint16_t opcode, Korrin::ByteView bytes, Semantic channel);

    // ---- listeners: see Listeners.h for the forms ----
    template <class T, class... More>
    void AddListener(Korrin::Delegate<void(const T&, More...)> listener) {
        m_listeners.Add(listener);
    }
    void AddListener(OnTypelessMessageDelegate listener, const ServerFramework::MessageType* type) {
        m_listeners.Add(listener, type);
    }
    template <class T, class... More>
    void RemoveListener(Korrin::Delegate<void(const T&, More...)> listener) {
        m_listeners.Remove(listener.Key(), ServerFramework::TypeOf<T>());
    }
    void RemoveListener(OnTypelessMessageDelegate listener, const ServerFramework::MessageType* type) {
        m_listeners.Remove(listener.Key(), type);
    }
    int RemoveListenersForTarget(const void* target) { return m_listeners.RemoveForTarget(target); }

    // Every message, ahead of its listeners: OnQuery has those with a query id, OnMessage the others.
    Korrin::Event<const ServerFramework::AnyMessage&, std::optional<ClientTransport::Frame>> OnMessage;
    Korrin::Event<const ServerFramework::AnyMessage&, std::optional<ClientTransport::Frame>, QueryId> OnQuery;

    // ---- state ----
    ConnState State() const;
    bool AreChannelsOpen() const;  // Connecting or Established
    // Raised on the thread that made the change: mostly the network thread. So listeners may get the first message
    // before this tells that the connection is established. A handler may call the connection, but not Dispose it.
    ServerFramework::SharedEvent<BLPConnection&, ConnState /*from*/, ConnState /*to*/, ConnEvent /*cause*/>
        StateChanged;
    // Raised by Update() after a time-out. Tells whether the server had ever been heard.
    Korrin::Event<bool /*hasReceivedUdpPackets*/> ConnectionTimeout;

    // The server has been silent for too long, whatever became of that.
    bool ConnectionHasTimedOut() const;
    // A silent server no longer times the connection out.
    bool NoTimeout() const;
    void SetNoTimeout(bool value);

    // For the time in which the application is in the background. Both may be called twice.
    void PauseNetworkThread();
    void ResumeNetworkThread();

    // ---- the server; nothing and nowhere before the connection begins ----
    std::uint32_t SessionID() const;
    IPEndPoint EndPoint() const;
    std::uint32_t InstanceCounter() const;  // how often the server has moved the session

    // ---- time ----
    const ConnectionClock& Clock() const;
    ClientTransport::Frame Frame() const { return m_currentUpdateFrame; }  // that of the latest Update()

    // ---- measurements ----
    ClientTransport::RTT RTT() const;
    std::size_t Unconfirmed() const;        // messages that the server has not acknowledged yet
    std::int64_t LastReceived() const;      // the server's newest packet, on Clock().Now()
    float TimeSinceLastPacket() const;      // in seconds
    std::int64_t GetReceivedBytes() const;  // with the headers of UDP and IP
    std::int64_t GetReceivedPayloadBytes() const;
    void ResetReceivedBytes();
    int Socket() const;  // to wait for its datagrams where Update() does the work; -1 before the connection begins

    const bool IsMultiThreaded;

private:
    class Network;

    void RequireClientThread();
    void UpdateTime();
    void Dispatch(const DispatchJob& job);
    template <class Work>
    void SendWith(Work work);
    class Gathering;

    std::atomic<std::thread::id> m_clientThread;
    std::int64_t m_frameFixedNow = 0;  // the connection clock at the latest Update()
    ClientTransport::Frame m_currentUpdateFrame{};
    bool m_isGathering = false;
    bool m_hasGathered = false;
    bool m_isStopped = false;
    Listeners m_listeners;
    std::unique_ptr<Network> m_network;
};

}  // namespace Marlis::ClientTransport
