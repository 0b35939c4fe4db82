// The identities in the device's preferences.
#pragma once
#include "Login/IIdentityPersistence.h"

namespace Korrin::Login {

class PrefsIdentityPersistence : public IIdentityPersistence {
public:
    void Save(const IdentityStorage& identityStorage) override;
    IdentityStorage Load() override;

    // Forgets all identities, readable or not, and logs which they were.
    static void ClearPrefIdentities();
    // A line for each identity. The tokens stay out of it.
    static void LogIdentities(const IdentityStorage& storage);
    static void LogIdentities();  // those that are stored
};

}  // namespace Korrin::Login
