// The general failure of the rules: an unknown id, a malformed formula, a missing record.
#pragma once
#include <string>

#include "Base/Errors.h"

namespace Korrin::Engine::Core {

struct CoreError : Failure {
    CoreError() : Failure("Core failure!") {}
    explicit CoreError(const std::string& message) : Failure("Core failure: " + message) {}
};

}  // namespace Korrin::Engine::Core
