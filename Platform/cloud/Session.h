// A session of the stand-in. There is one account: every session belongs to its player once it is attached.
#pragma once
#include <memory>

#include "Platform/cloud/Library.h"
#include "Platform/cloud/Records.h"

namespace Nimbo::Abi {

// The player of a session, or a copy of it.
struct Player {
    Answer<Int> failed = nullptr;
    Answer<> succeeded = nullptr;
    NetworkProviderDict networks;
    PlayerData data;
};

struct Session : std::enable_shared_from_this<Session> {
    Answer<Int> failed = nullptr;
    Answer<Object> playersFound = nullptr;
    Answer<> opened = nullptr;
    Answer<Object> tokenUpdated = nullptr;
    Question<NewText> askLoginData = nullptr;

    ULong id = 0;
    IdentitySessionParameters parameters;
    VariantDict profile;
    Player player;
    CallId loginDataRequest = 0;  // how the program knows what Attach() was given
    CallId attachFailure = 0;
    bool attached = false;

    // Asks the program for the data of its login, and fails without.
    void RefreshLogin();
};
using SharedSession = std::shared_ptr<Session>;  // what a service is made with

// The application is back: every attached session refreshes its login.
void RefreshLogins();

}  // namespace Nimbo::Abi
