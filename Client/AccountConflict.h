// The player's identities belong to two accounts: which one is to stay?
#pragma once
#include <vector>

#include "Client/core/Names.h"
#include "Engine/Transport/contracts/LoginMessages.h"

namespace Korrin::Client {

class AccountConflict : public BLWScreen {
public:
    static void Describe(Description<AccountConflict>& is) { is.Inherits<BLWScreen>(); }

    void Init(const std::vector<Protobuf::Login::AccountSummary>& accounts);
};

}  // namespace Korrin::Client
