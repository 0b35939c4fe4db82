// For what is known to be missing: a warning that can be found by its event.
#pragma once
#include <string_view>

#include "Base/Log.h"

namespace Korrin::Engine::Core {

inline constexpr int TodoEvent = 4000;

template <class... Args>
void LogTodo(std::string_view pattern, const Args&... args) noexcept {
    Log(LogLevel::Warning, TodoEvent, pattern, args...);
}

}  // namespace Korrin::Engine::Core
