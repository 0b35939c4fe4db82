// The configuration of the game that the local server plays: the built-in one, with all that its players ask for.
#pragma once
#include <string>

#include "Engine/Core/config/Config.h"

namespace Korrin::LocalServer {

// The texts of the screens stand in a file, as one JSON object from keys to English texts. Without the file, players
// read the keys. Names of things that it lacks are made from their ids.
Engine::Core::Config GameConfig(const std::string& texts = "Assets/texts.json");

}  // namespace Korrin::LocalServer
