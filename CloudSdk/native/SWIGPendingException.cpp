/*
 * Holds one error for each thread, and a count over all threads that spares Pending() the look at
 * its own slot while the count is 0. Raise() empties the slot before it throws, so an error
 * surfaces once.
 */
#include "CloudSdk/native/SWIGPendingException.h"

#include <atomic>

namespace Nimbo::SWIGPendingException {

namespace {
thread_local std::shared_ptr<const Error> t_pendingException;
std::atomic<int> s_numExceptionsPending = 0;  // of all threads: nearly always 0, and then nobody looks further
}  // namespace

void Set(std::shared_ptr<const Error> error) {
    t_pendingException = std::move(error);
    ++s_numExceptionsPending;
}

bool Pending() { return s_numExceptionsPending > 0 && t_pendingException; }

std::shared_ptr<const Error> Retrieve() {
    if (!Pending()) return nullptr;
    --s_numExceptionsPending;
    return std::exchange(t_pendingException, nullptr);
}

void Raise() {
    if (const auto error = Retrieve()) throw Error(*error);
}

}  // namespace Nimbo::SWIGPendingException
