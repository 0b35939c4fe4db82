// The identities of the player as the client keeps them between runs.
#pragma once
#include "Engine/Transport/contracts/Contract.h"

namespace Korrin::Protobuf {

// A map travels as a list of its entries. Where a key comes twice, the last entry counts.
template <class V>
struct Entry {
    Records::Text key{};
    std::optional<V> value{};
    Records::Extra extra{};
};

}  // namespace Korrin::Protobuf

namespace Korrin::Login {
using Records::Extra;
using Records::Text;

struct StoredIdentity {
    Text AuthId{};
    Text AuthToken{};
    Extra extra{};
};
KORRIN_RECORD(StoredIdentity);
KORRIN_RECORD(Protobuf::Entry<StoredIdentity>);

struct StoredIdentities {
    std::vector<Protobuf::Entry<StoredIdentity>> Identities{};  // by the name of their ProviderType
    Extra extra{};
};
KORRIN_RECORD(StoredIdentities);
KORRIN_RECORD(Protobuf::Entry<StoredIdentities>);

struct IdentityStorage {
    std::vector<Protobuf::Entry<StoredIdentities>> Environments{};  // by the name of their ServerEnvironment
    Extra extra{};
};
KORRIN_RECORD(IdentityStorage);

}  // namespace Korrin::Login
