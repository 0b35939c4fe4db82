// The one family of failures. `what()` is exactly the text it was made with: it may reach a player, a peer or a test.
//
// No exception leaves a thread function, a callback from a C library or a callback of the scene: Guarded() stands at
// each of those borders and logs what would escape.
#pragma once
#include <concepts>
#include <exception>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

namespace Korrin {

struct Failure : std::runtime_error {
    using runtime_error::runtime_error;
};

// A caller broke the promise of a function. `parameter` names the argument at fault and is no part of the text.
struct ArgumentError : Failure {
    explicit ArgumentError(const std::string& message, std::string parameterName = {})
        : Failure(message), parameter(std::move(parameterName)) {}
    std::string parameter;
};
struct OutOfRange : ArgumentError {
    using ArgumentError::ArgumentError;
};
struct KeyNotFound : Failure {
    using Failure::Failure;
};
// The object's state does not allow the call.
struct InvalidOperation : Failure {
    using Failure::Failure;
};
struct ObjectDisposed : InvalidOperation {
    using InvalidOperation::InvalidOperation;
};
struct NotSupported : Failure {
    using Failure::Failure;
};
// Text or bytes that are not what they should be.
struct FormatError : Failure {
    using Failure::Failure;
};
// A file, a socket or another service of the machine failed.
struct IoError : Failure {
    using Failure::Failure;
};
struct Cancelled : Failure {
    Cancelled() : Failure("cancelled") {}
    using Failure::Failure;
};

// The text of any exception, also of one that is not ours.
std::string DescribeError(const std::exception_ptr& error);
// Logs an escaped exception as an error. `where` says whose callback it was.
void LogEscaped(std::string_view where, const std::exception_ptr& error) noexcept;

// Calls `work`; what it throws is logged and goes no further. Answers whether it ended without an exception.
template <class Work>
bool Guarded(std::string_view where, Work&& work) noexcept {
    try {
        std::invoke(std::forward<Work>(work));
        return true;
    } catch (...) {
        LogEscaped(where, std::current_exception());
        return false;
    }
}
// For a name that takes work to put together: it is asked for when something has failed.
template <std::invocable Where, class Work>
bool Guarded(Where where, Work&& work) noexcept {
    try {
        std::invoke(std::forward<Work>(work));
        return true;
    } catch (...) {
        LogEscaped(where(), std::current_exception());
        return false;
    }
}

}  // namespace Korrin
