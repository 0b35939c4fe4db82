// What a session is opened with. The client's secret is among it: don't log it.
#pragma once
#include "CloudSdk/native/Proxy.h"

namespace Nimbo {

class IdentitySessionParameters : public Proxy {
public:
    IdentitySessionParameters();
    explicit IdentitySessionParameters(const IdentitySessionParameters& other);
    explicit IdentitySessionParameters(Abi::Object view);
    IdentitySessionParameters(IdentitySessionParameters&&) noexcept = default;

    OptionalText ServerUrl() const;
    void SetServerUrl(const OptionalText& value);
    OptionalText ClientId() const;
    void SetClientId(const OptionalText& value);
    OptionalText ClientVersion() const;
    void SetClientVersion(const OptionalText& value);
    OptionalText ClientSecret() const;
    void SetClientSecret(const OptionalText& value);
    OptionalText Locale() const;
    void SetLocale(const OptionalText& value);
    OptionalText DistributionChannel() const;  // the store, such as "GooglePlay"
    void SetDistributionChannel(const OptionalText& value);
    OptionalText Definition() const;
    void SetDefinition(const OptionalText& value);
    OptionalText BuildId() const;
    void SetBuildId(const OptionalText& value);
};

}  // namespace Nimbo
