// What proves one identity of the player to the login service.
//
// Main thread only. A provider outlives the tasks that it has begun; IdentityManager sees to that.
#pragma once
#include <functional>
#include <stop_token>

#include "Base/Enum.h"
#include "Base/Task.h"
#include "Engine/Transport/contracts/LoginMessages.h"

namespace Korrin::Login {

using Protobuf::Login::Identifier;
using Protobuf::Login::ProviderType;
using Records::Text;

KORRIN_ENUM(ProviderState,
            NotAvailable = 0,  // the start-up failed, and there will be no other
            Pending = 1,       // not started, or the start-up was cancelled
            Loading = 2,
            Loaded = 3)  // started; there may still be no identity

// Called when a provider covers the game with a dialog of its own, so that the game can behave as if paused. May be
// empty.
using FakePauseDelegate = std::function<void()>;

class IIdentityProvider {
public:
    virtual ~IIdentityProvider() = default;

    virtual ProviderType Type() const = 0;
    // With the provider's own proof, but without the login service's token.
    virtual Identifier GetIdentifier() const = 0;
    // The player's name there, which a new account may take.
    virtual Text PublicUserName() const = 0;

    // Takes over a sign-in that is there already, if possible without asking the player.
    virtual Task<> Startup(FakePauseDelegate fakingPause, std::stop_token cancel) = 0;
    // Asks the player where that is needed.
    virtual Task<> Signin(FakePauseDelegate fakingPause, std::stop_token cancel) = 0;
    // Forgets the identity, too.
    virtual Task<> Signout(std::stop_token cancel) = 0;
};

}  // namespace Korrin::Login
