#include "CloudSdk/services/NetworkTime.h"

#include "CloudSdk/native/Receive.h"
#include "CloudSdk/session/IdentitySessionBase.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

std::shared_ptr<NetworkTime> NetworkTime::New(const IdentitySessionBase& identity) {
    return std::make_shared<NetworkTime>(new_NetworkTime(identity.SharedPtr()));
}
NetworkTime::NetworkTime(Created created) : Service("NetworkTime", created, delete_NetworkTime) {
    NetworkTime_director_connect(*this, Receive<SyncSuccessCallback>, Receive<SyncErrorCallback>);
}

void NetworkTime::Sync(SyncSuccessCallback onSuccess, SyncErrorCallback onFailure) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onFailure));
    NetworkTime_Sync(*this, call, call);
}
std::uint64_t NetworkTime::GetTime() const { return NetworkTime_GetTime(*this); }
bool NetworkTime::IsSync() const { return NetworkTime_IsSync(*this); }

}  // namespace Nimbo
