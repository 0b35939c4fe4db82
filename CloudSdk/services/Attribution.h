// How the player came to install the application.
#pragma once
#include <memory>
#include <string>

#include "CloudSdk/native/Service.h"

namespace Nimbo {

class IdentitySessionBase;

class Attribution : public Service {
public:
    using DeferredDeepLinkHandler = Callback<"Attribution.DeferredDeepLinkHandler", void(const std::string& deeplink)>;

    static std::shared_ptr<Attribution> New(const IdentitySessionBase& identity);
    explicit Attribution(Created created);

    // A handler hears of one link: the one through which the application was installed.
    void SetDeferredDeepLinkHandler(DeferredDeepLinkHandler handler);
    static void SendPostInstallEvent(const OptionalText& event);
};

}  // namespace Nimbo
