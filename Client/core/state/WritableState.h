// The game's state for those who change it: what the server tells is taken over here, and nowhere else. Everybody else
// reads it through Core.h.
#pragma once
#include "Client/core/Core.h"

namespace Korrin::Client::Core::Writable {

Rules::GameState& GameState();
Rules::Map& Map();
Rules::Player& Player();

}  // namespace Korrin::Client::Core::Writable
