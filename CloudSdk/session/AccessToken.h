// A session's access token, and until when it holds. Don't log it.
#pragma once
#include <cstdint>

#include "CloudSdk/native/Proxy.h"

namespace Nimbo {

class AccessToken : public Proxy {
public:
    AccessToken(const OptionalText& accessToken, std::int64_t expiresAtMSecs);
    explicit AccessToken(const AccessToken& other);
    explicit AccessToken(Created created);
    explicit AccessToken(Abi::Object view);
    AccessToken(AccessToken&&) noexcept = default;
    AccessToken& operator=(AccessToken&&) noexcept = default;

    OptionalText GetToken() const;
    bool IsExpired() const;
    std::int64_t ExpiresInMillis() const;
};

}  // namespace Nimbo
