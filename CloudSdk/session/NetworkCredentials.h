// What proves to a network who the player is. Don't log it. The builders beside this file make it for each network.
#pragma once
#include "CloudSdk/native/Proxy.h"
#include "CloudSdk/session/NetworkProvider.h"

namespace Nimbo {

class NetworkCredentials : public Proxy {
public:
    NetworkCredentials(NetworkProvider provider, const OptionalText& credentials);
    explicit NetworkCredentials(const NetworkCredentials& other);
    explicit NetworkCredentials(Created created);
    explicit NetworkCredentials(Abi::Object view);
    NetworkCredentials(NetworkCredentials&&) noexcept = default;
    NetworkCredentials& operator=(NetworkCredentials&&) noexcept = default;

    NetworkProvider GetNetworkProvider() const;
    OptionalText GetNetworkName() const;
    OptionalText GetCredentials() const;
};

}  // namespace Nimbo
