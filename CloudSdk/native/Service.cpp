/*
 * Keeps the ids of a service's open calls and lasting handlers, and frees them singly or all
 * together at disposal. Whoever takes an id off the list under the lock frees it, so two threads
 * never free the same one.
 */
#include "CloudSdk/native/Service.h"

namespace Nimbo {

void Service::Dispose() noexcept {
    Proxy::Dispose();
    std::unique_lock hold(m_lock);
    const std::vector<Abi::CallId> open = std::exchange(m_pendingCallbacks, {});
    hold.unlock();
    for (const Abi::CallId id : open) AsyncCallInfo::Free(id);  // the last one may hold the last owner of this object
}

void Service::RemovePendingCallback(Abi::CallId id) {
    std::unique_lock hold(m_lock);
    const bool wasPending = std::erase(m_pendingCallbacks, id) > 0;
    hold.unlock();
    if (wasPending) AsyncCallInfo::Free(id);
}

Abi::CallId Service::Pin(std::shared_ptr<const AsyncCallInfo> call) {
    const Abi::CallId id = AsyncCallInfo::Pin(std::move(call));
    std::scoped_lock hold(m_lock);
    m_pendingCallbacks.push_back(id);
    return id;
}

}  // namespace Nimbo
