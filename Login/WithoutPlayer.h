// What a provider's service does without asking the player takes moments, or its answer never comes: then the attempt
// fails, and the game goes on without it. A dialog may take its time, and is awaited as it is.
#pragma once
#include <stop_token>
#include <utility>

#include "Base/Errors.h"
#include "Base/Patience.h"
#include "Base/Task.h"

namespace Korrin::Login {

template <class T>
Task<T> WithoutPlayer(Task<T> attempt, std::stop_token cancel) {
    const Patience patience(cancel, std::chrono::seconds(10));
    const auto answered = UntilStopped(std::move(attempt), patience.Token());
    try {
        co_return co_await answered;
    } catch (const Cancelled&) {
        ThrowIfStopped(cancel);
        throw Failure("The service doesn't answer");
    }
}

}  // namespace Korrin::Login
