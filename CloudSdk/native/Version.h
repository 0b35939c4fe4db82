// A version of the cloud library, as its own record.
#pragma once
#include <cstdint>

#include "CloudSdk/native/Proxy.h"

namespace Nimbo {

class Version : public Proxy {
public:
    Version();
    explicit Version(Abi::Object view);

    std::int32_t Major() const;
    void SetMajor(std::int32_t value);
    std::int32_t Minor() const;
    void SetMinor(std::int32_t value);
    std::int32_t Revision() const;
    void SetRevision(std::int32_t value);
    std::int32_t Hotfix() const;
    void SetHotfix(std::int32_t value);
    OptionalText String() const;
    void SetString(const OptionalText& value);
};

}  // namespace Nimbo
