// Texts kept in the cloud under a key, for one account.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "Base/Enum.h"
#include "Base/OrderedMap.h"
#include "CloudSdk/native/Service.h"

namespace Nimbo {

class IdentitySessionBase;

class Storage : public Service {
public:
    KORRIN_MEMBER_ENUM(Scope, ScopeRawKeys, ScopeClientWide)
    KORRIN_MEMBER_ENUM(UploadMode, ModeRaw = 1, ModeCompressed = 2)
    KORRIN_MEMBER_ENUM(ErrorCode, ErrorMalformedRequest, ErrorNoSuchKey, ErrorConflict, ErrorServiceNotAvailable,
                       ErrorNetworkFailure, ErrorUndecodableCompressedData)

    using DataGetErrorCallback =
        Callback<"Storage.DataGetErrorCallback", void(const std::string& key, ErrorCode errorCode)>;
    using DataByAccountIdGetCallback =
        Callback<"Storage.DataByAccountIdGetCallback",
                 void(const std::string& key, Korrin::OrderedMap<std::string, std::string> accountToValueMap)>;
    // The cloud holds another value than the one to be written: answers which text to keep. With none, or when the
    // handler fails, the write is given up and the cloud keeps what it has.
    using DataSetConflictCallback =
        Callback<"Storage.DataSetConflictCallback",
                 OptionalText(const std::string& key, const std::string& localValue, const std::string& remoteValue),
                 Answers::Many>;
    using DataGetCallback = Callback<"Storage.DataGetCallback", void(const std::string& key, const std::string& value)>;
    using DataSetCallback = Callback<"Storage.DataSetCallback", void(const std::string& key)>;
    using DataSetFailedCallback =
        Callback<"Storage.DataSetFailedCallback", void(const std::string& key, ErrorCode errorCode)>;

    static std::shared_ptr<Storage> New(const IdentitySessionBase& identity, Scope scope);
    static std::shared_ptr<Storage> New(const IdentitySessionBase& identity);
    explicit Storage(Created created);

    void Set(const OptionalText& key, const OptionalText& value, DataSetCallback onSuccess,
             DataSetFailedCallback onFailure, DataSetConflictCallback onConflict, UploadMode mode);
    void Set(const OptionalText& key, const OptionalText& value, DataSetCallback onSuccess,
             DataSetFailedCallback onFailure, DataSetConflictCallback onConflict);
    void Get(const OptionalText& key, DataGetCallback onSuccess, DataGetErrorCallback onError);
    void Get(const std::vector<std::string>& accountIds, const OptionalText& key, DataByAccountIdGetCallback onSuccess,
             DataGetErrorCallback onError);
};

}  // namespace Nimbo
