#include "Engine/Transport/contracts/IdentityRecords.h"

#include "Base/Crypto.h"
#include "Base/Errors.h"
#include "Base/Text.h"
#include "Base/records/Codec.h"

namespace Korrin::Login {

std::string IdentityStorage::Serialize() const { return ToBase64(Records::ToBytes(*this)); }

IdentityStorage IdentityStorage::Deserialize(std::string_view raw) {
    if (Trim(raw).empty()) return {};
    const auto bytes = FromBase64(raw);
    if (!bytes) throw FormatError("The stored identities are not in Base64");
    return Records::FromBytes<IdentityStorage>(*bytes);
}

}  // namespace Korrin::Login
