// The time of the cloud, which no device's clock can change.
#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "CloudSdk/native/Service.h"

namespace Nimbo {

class IdentitySessionBase;

class NetworkTime : public Service {
public:
    using SyncSuccessCallback = Callback<"NetworkTime.SyncSuccessCallback", void(std::uint64_t time)>;
    using SyncErrorCallback =
        Callback<"NetworkTime.SyncErrorCallback", void(std::int32_t errorCode, const std::string& message)>;

    static std::shared_ptr<NetworkTime> New(const IdentitySessionBase& identity);
    explicit NetworkTime(Created created);

    void Sync(SyncSuccessCallback onSuccess, SyncErrorCallback onFailure);
    std::uint64_t GetTime() const;
    bool IsSync() const;
};

}  // namespace Nimbo
