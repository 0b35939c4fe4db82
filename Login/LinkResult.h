// How linking an identity to the player's account ended.
//
//     if (const auto* conflict = result.As<LinkResult::Conflict>()) Show(conflict->Accounts);
#pragma once
#include <variant>
#include <vector>

#include "Engine/Transport/contracts/LoginMessages.h"

namespace Korrin::Login {

struct LinkResult {
    struct Linked {
        bool IsReloginRequired;  // the account may have changed: log in again
    };
    struct Conflict {  // the identity belongs to other accounts
        std::vector<Protobuf::Login::AccountSummary> Accounts;
    };
    struct BadIdentifier {};  // the login service does not accept it
    struct NotAvailable {};   // there is no such provider here
    struct UnknownError {};   // the player did not sign in, or the service gave an answer of its own

    std::variant<UnknownError, Linked, Conflict, BadIdentifier, NotAvailable> Case;

    // The case, or null when it is another one.
    template <class T>
    const T* As() const {
        return std::get_if<T>(&Case);
    }
};

}  // namespace Korrin::Login
