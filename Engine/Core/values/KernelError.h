// What a server's command handler raises and a client receives: its status tells the player why a command was refused.
#pragma once
#include <optional>
#include <string>

#include "Base/Errors.h"
#include "Engine/Core/values/Status.h"

namespace Korrin::Engine::Core {

struct KernelError : Failure {
    std::optional<Core::Status> Status;

    KernelError() : Failure("Kernel failure!") {}
    explicit KernelError(const std::string& message) : Failure("Kernel failure: " + message) {}
    explicit KernelError(Core::Status status) : Failure("Kernel failure: " + ToText(status)), Status(status) {}
    KernelError(const std::string& message, Core::Status status)
        : Failure("Kernel failure: " + ToText(status) + " (" + message + ")"), Status(status) {}
};

}  // namespace Korrin::Engine::Core
