// The identities of the player as the client keeps them between runs.
#pragma once
#include "Engine/Transport/contracts/Contract.h"

namespace Korrin::Login {
using Records::Entry;
using Records::Extra;
using Records::Text;

struct StoredIdentity {
    Text AuthId{};
    Text AuthToken{};
    Extra extra{};
};
KORRIN_RECORD(StoredIdentity);

struct StoredIdentities {
    std::vector<Entry<StoredIdentity>> Identities{};  // by the name of their ProviderType
    Extra extra{};
};
KORRIN_RECORD(StoredIdentities);

struct IdentityStorage {
    std::vector<Entry<StoredIdentities>> Environments{};  // by the name of their ServerEnvironment
    Extra extra{};

    // As a text in Base64. A blank one is an empty storage; what can't be read raises FormatError.
    std::string Serialize() const;
    static IdentityStorage Deserialize(std::string_view raw);
};
KORRIN_RECORD(IdentityStorage);

}  // namespace Korrin::Login
