// What a server's command handler raises and a client receives: its status tells the player why a command was refused.
#pragma once
#include <optional>
#include <string>

#include "Base/Bytes.h"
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
    ~KernelError() override;
};

// The fields of its own that the error adds to those of every exception on the wire, in MiniBuf's form: the status as
// field 1, when there is one.
namespace KernelErrorCodec {

void Write(std::string& out, const KernelError& error);
// Skips the fields that it does not know. False when the status is cut off.
bool ReadAppend(ByteView fields, KernelError& error);

}  // namespace KernelErrorCodec

}  // namespace Korrin::Engine::Core
