// The tour, over a network that loses datagrams, doubles them and lets some be overtaken. The player hardly notices.
#include "Client/play/Tour.h"

#include "Client/play/Journey.h"
#include "LocalServer/LossyRelay.h"

namespace Korrin::Client {
namespace {

class Tour : public Journey {
protected:
    Tour() : Journey({}) {
        server->SendClientsTo(relay.Port());
        between = [this] { relay.Pass(); };
    }

    LocalServer::LossyRelay relay{server->GamePort()};
};

TEST_F(Tour, GoesOverABadNetwork) {
    GiveTour(*this);
    EXPECT_GT(relay.lost, 0);
    EXPECT_GT(relay.doubled, 0);
    EXPECT_GT(relay.late, 0);
}

}  // namespace
}  // namespace Korrin::Client
