// A session of the stand-in. There is one account: every session belongs to its player once it is attached.
#pragma once
#include <atomic>
#include <memory>

#include "Platform/cloud/Library.h"
#include "Platform/cloud/Records.h"

namespace Nimbo::Abi {

// The player of a session, or a copy of it.
struct Player {
    Answer<Int> failed = Nobody;
    NetworkProviderDict networks;
    PlayerData data;
};

struct Session : std::enable_shared_from_this<Session> {
    ULong id = 0;
    IdentitySessionParameters parameters;
    VariantDict profile;
    Player player;
    Answer<Object> playersFound = nullptr;

    // Another thread may dispose of the session, or attach it anew, while this one gives the answers.
    std::atomic<Question<NewText>> askLoginData = nullptr;
    std::atomic<Answer<Int>> failed = nullptr;
    std::atomic<CallId> loginDataRequest = 0;  // how the program knows what Attach() was given
    std::atomic<CallId> attachFailure = 0;
    std::atomic<bool> attached = false;

    // Asks the program for the data of its login, and fails without.
    void RefreshLogin();
};
using SharedSession = std::shared_ptr<Session>;  // what a service is made with

// The application is back: every attached session refreshes its login.
void RefreshLogins();

}  // namespace Nimbo::Abi
