/*
 * Keeps the table by which an answer from the library finds its call, and the list of objects to
 * be let go of later. Pin enters a call under a new number, Find looks it up, TryEnd claims its
 * last answer, and Free removes it. One lock guards both the table and the list.
 */
#include "CloudSdk/native/AsyncCallInfo.h"

#include <mutex>
#include <unordered_map>

namespace Nimbo {

namespace {

// Never destroyed: the library may answer until the process ends.
struct PinnedCalls {
    std::mutex lock;
    Abi::CallId last = 0;
    struct PinnedCall {
        std::shared_ptr<const AsyncCallInfo> info;
        // Once set it stays set: Find no longer gives the call out, though the entry owns it until
        // Free.
        bool isEnding = false;
    };
    std::unordered_map<Abi::CallId, PinnedCall> calls;
    std::vector<std::shared_ptr<const void>> spent;
};
PinnedCalls& Pinned() {
    static PinnedCalls& pinned = *new PinnedCalls;
    return pinned;
}

}  // namespace

Abi::CallId AsyncCallInfo::Pin(std::shared_ptr<const AsyncCallInfo> call) {
    PinnedCalls& pinned = Pinned();
    std::scoped_lock hold(pinned.lock);
    // Counted up before use, so the first call gets 1 and 0 remains free for none.
    pinned.calls[++pinned.last].info = std::move(call);
    return pinned.last;
}

std::shared_ptr<const AsyncCallInfo> AsyncCallInfo::Find(Abi::CallId id) {
    PinnedCalls& pinned = Pinned();
    std::scoped_lock hold(pinned.lock);
    const auto found = pinned.calls.find(id);
    return found == pinned.calls.end() || found->second.isEnding ? nullptr : found->second.info;
}

bool AsyncCallInfo::TryEnd(Abi::CallId id) {
    PinnedCalls& pinned = Pinned();
    std::scoped_lock hold(pinned.lock);
    const auto found = pinned.calls.find(id);
    // The exchange returns the old value: the first answer finds false and may end the call, a
    // second finds true and is turned away.
    return found != pinned.calls.end() && !std::exchange(found->second.isEnding, true);
}

void AsyncCallInfo::Free(Abi::CallId id) {
    PinnedCalls& pinned = Pinned();
    std::unique_lock hold(pinned.lock);
    // Destructors of what the call held may come back to this table, and would wait forever if
    // this thread still had the lock. An unknown number gives an empty node.
    const auto freed = pinned.calls.extract(id);
    hold.unlock();  // what the call held goes without the lock
}

void AsyncCallInfo::RaiseNotFound(std::string_view handler) {
    throw Error(ErrorKind::InvalidOperation,
                "AsyncCallInfo - handler for type 'Nimbo." + std::string(handler) + "' not found.");
}

void ReleaseLater(std::shared_ptr<const void> spent) {
    PinnedCalls& pinned = Pinned();
    std::scoped_lock hold(pinned.lock);
    pinned.spent.push_back(std::move(spent));
}

void ReleaseSpent() {
    PinnedCalls& pinned = Pinned();
    std::unique_lock hold(pinned.lock);
    // Emptied before anything is destroyed, so a destructor that calls ReleaseLater adds to the
    // next round.
    const auto spent = std::exchange(pinned.spent, {});
    hold.unlock();
}

}  // namespace Nimbo
