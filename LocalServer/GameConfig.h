// The configuration of the game that the local server plays: the built-in one, with all that its players ask for.
#pragma once
#include <string>

#include "Engine/Core/config/Config.h"

namespace Korrin::LocalServer {

// `texts` is the folder of the English texts, see GameTexts.h.
Engine::Core::Config GameConfig(const std::string& texts = "Assets/Texts");

}  // namespace Korrin::LocalServer
