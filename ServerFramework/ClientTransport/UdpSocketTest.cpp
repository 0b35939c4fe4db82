#include "ServerFramework/ClientTransport/UdpSocket.h"

#include <string>

namespace Marlis::ClientTransport {

// The receiver gets no turn for a moment. What the system gives a socket of itself has room for 90 of these.
TEST(UdpSocket, KeepsABurst) {
    UdpSocket sender, receiver;
    sender.Open(AF_INET);
    receiver.Open(AF_INET);
    receiver.Bind(IPEndPoint::Loopback(0));
    for (int i = 0; i < 150; ++i) {
        sender.Send(std::string(1400, 'x'), receiver.LocalEndPoint());
        sender.Flush();
    }
    int received = 0;
    while (receiver.Receive()) ++received;
    EXPECT_EQ(received, 150);
}

}  // namespace Marlis::ClientTransport
