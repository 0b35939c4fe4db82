// Where the identities stay between runs.
#pragma once
#include "Engine/Transport/contracts/IdentityRecords.h"

namespace Korrin::Login {

class IIdentityPersistence {
public:
    virtual ~IIdentityPersistence() = default;

    virtual void Save(const IdentityStorage& identityStorage) = 0;  // in place of all that was stored
    // An empty storage when nothing is stored, a FormatError when it can't be read.
    virtual IdentityStorage Load() = 0;
};

}  // namespace Korrin::Login
