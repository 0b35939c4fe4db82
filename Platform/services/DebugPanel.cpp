#include "Platform/services/DebugPanel.h"

#include <algorithm>

#include "Base/Errors.h"

namespace Korrin::Platform {

bool DebugPanel::Press(std::string_view category, std::string_view name) {
    const auto found = std::ranges::find_if(
        entries, [&](const DebugEntry& entry) { return entry.category == category && entry.name == name; });
    if (found == entries.end()) return false;
    if (found->hides) Hide();
    const auto action = found->action;  // it may change the table
    Guarded("Debug panel", action);
    return true;
}

}  // namespace Korrin::Platform
