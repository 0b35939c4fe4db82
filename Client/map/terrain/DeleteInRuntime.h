// Marks what only the land's authors need to see: it is not there in the game.
#pragma once
#include "Client/core/Names.h"
#include "Platform/scene/Object.h"

namespace Korrin::Client {

class DeleteInRuntime : public Component {
public:
    void OnStart() override { Owner().Destroy(); }
};

}  // namespace Korrin::Client
