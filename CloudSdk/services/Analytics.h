// Sends events to the cloud. Nothing comes back.
#pragma once
#include <string>

#include "Base/OrderedMap.h"
#include "CloudSdk/session/IdentitySessionBase.h"

namespace Nimbo {

class Analytics : public Proxy {
public:
    explicit Analytics(const IdentitySessionBase& identity);

    void Log(const OptionalText& name, const Korrin::OrderedMap<std::string, std::string>& parameters);
    void Log(const OptionalText& name);
};

}  // namespace Nimbo
