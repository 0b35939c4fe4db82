// For tests: the two ends of a session without sockets, joined by a TestNetwork or by hand.
#pragma once
#include <algorithm>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "Base/TestClock.h"
#include "ServerFramework/ClientTransport/Session.h"
#include "ServerFramework/ClientTransport/TestNetwork.h"

namespace Marlis::ClientTransport {

// Both ends know the same session: 0x11223344, with the keys 00..1f and 20..3f.
class TestEnd : public ISessionOwner {
public:
    explicit TestEnd(ProtocolMode mode, const Korrin::Clock& clock)
        : TestEnd(mode, clock, {0x11223344, Key(0x00), Key(0x20)}) {}
    TestEnd(ProtocolMode mode, const Korrin::Clock& clock, const Session::Secrets& secrets)
        : clock(30, clock), session(mode, secrets, this->clock, *this) {}

    static std::string Key(char first) {
        std::string key(32, '\0');
        std::generate(key.begin(), key.end(), [&] { return first++; });
        return key;
    }

    // False when the packet is refused.
    bool Receive(std::span<std::uint8_t> packet) {
        const auto genuine = session.Open(packet);
        if (genuine) session.Receive(*genuine);
        return genuine.has_value();
    }
    bool Receive(std::string packet) {
        return Receive(std::span(reinterpret_cast<std::uint8_t*>(packet.data()), packet.size()));
    }
    bool Send(std::uint16_t opcode, QueryId queryId, Korrin::ByteView payload,
              Semantic channel = Semantic::FirstReliable) {
        return session.Send(opcode, queryId, payload, channel);
    }

    struct Message {
        std::uint16_t opcode;
        QueryId queryId;
        std::string payload;
        bool operator==(const Message&) const = default;
    };

    ConnectionClock clock;
    bool accepts = true;
    std::vector<Message> received;
    std::vector<std::string> sent;  // packets, unless a network takes them
    std::function<void(Korrin::ByteView packet)> network;
    Session session;

private:
    void Transmit(Korrin::ByteView packet) override {
        if (network)
            network(packet);
        else
            sent.emplace_back(packet.Text());
    }
    void Received(const ReceivedMessage& message) override {
        received.push_back({message.Opcode, message.QueryId, std::string(message.Payload.Text())});
    }
    bool AcceptsMessages() const override { return accepts; }
};

}  // namespace Marlis::ClientTransport
