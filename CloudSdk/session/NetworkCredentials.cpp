#include "CloudSdk/session/NetworkCredentials.h"

#include "CloudSdk/native/NIMBOSDKPINVOKE.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

NetworkCredentials::NetworkCredentials(Created created)
    : Proxy("NetworkCredentials", created, delete_NetworkCredentials) {}
NetworkCredentials::NetworkCredentials(Abi::Object view) : Proxy("NetworkCredentials", view) {}
NetworkCredentials::NetworkCredentials(NetworkProvider provider, const OptionalText& credentials)
    : NetworkCredentials(new_NetworkCredentials_0(provider, credentials)) {}
NetworkCredentials::NetworkCredentials(const NetworkCredentials& other)
    : NetworkCredentials(new_NetworkCredentials_1(other)) {}

NetworkProvider NetworkCredentials::GetNetworkProvider() const {
    return static_cast<NetworkProvider>(NetworkCredentials_GetNetworkProvider(*this));
}
OptionalText NetworkCredentials::GetNetworkName() const { return NetworkCredentials_GetNetworkName(*this); }
OptionalText NetworkCredentials::GetCredentials() const { return NetworkCredentials_GetCredentials(*this); }

}  // namespace Nimbo
