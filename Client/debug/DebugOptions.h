// What developers can do in the running game: the entries of the debug panel.
#pragma once
#include "Platform/services/DebugPanel.h"

namespace Korrin::Client::DebugOptions {

// Replaces what the panel had.
void Fill(Platform::DebugPanel& panel);

}  // namespace Korrin::Client::DebugOptions
