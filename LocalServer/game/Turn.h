// A player's turn: what a command may touch, and what many of them do. Whatever a command says, it is this player who
// acts.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "Engine/Core/army/UnitList.h"
#include "Engine/Core/economy/TimeSkip.h"
#include "Engine/Core/values/ItemCollection.h"
#include "Engine/Core/values/KernelError.h"
#include "Engine/Core/values/Status.h"
#include "Engine/Transport/contracts/Contract.h"
#include "Engine/Transport/contracts/objects/Armies.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer {

class ConfigShelf;

// Ends the command with the rules' refusal.
inline void Require(Core::Status status) {
    if (status != Core::Status::OK) throw Core::KernelError(status);
}
template <class T>
T& Require(T* found, Core::Status otherwise) {
    if (!found) throw Core::KernelError(otherwise);
    return *found;
}

inline std::string_view TextOf(const Records::Text& text) { return text ? std::string_view(*text) : ""; }

struct Turn {
    LocalServer::World& World;
    Core::Player& Player;
    const ConfigShelf& Configs;
    const bool IsTest = false;  // the server was started for testers

    const Core::Config& Config() const { return World.Config(); }
    Core::GameState& State() const { return World.State(); }
    Core::TimePoint Now() const { return World.Now(); }

    // The player has the item, or its price.
    void Use(std::string_view item, bool purchase) const;
    void Pay(const Core::ItemCollectionBase& price, bool purchase = false) const;
    // As the rules want them: resolved, and without stacks of nothing.
    Core::UnitList UnitsOf(const std::vector<Objects::ArmyUnits>& stacks) const;

    template <class Command>
    Core::TimeSkip SkipFrom(const Command& command) const {
        return {.Type = static_cast<Core::TimeSkipType>(command.time_skip_type),
                .TimeSkipItem = std::string(TextOf(command.time_skip_item)),
                .Amount = command.amount,
                .Complete = command.complete,
                .Purchase = command.purchase};
    }

    // ---- for replies ----
    Objects::Inventory Inventory() const;
    Objects::Army BaseArmy() const;
};

}  // namespace Korrin::LocalServer
