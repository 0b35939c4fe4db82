// The application's configuration in the cloud: one JSON text, signed. The game's own comes from its server.
#pragma once
#include <memory>
#include <string>

#include "Base/Enum.h"
#include "CloudSdk/native/Service.h"

namespace Nimbo {

class IdentitySessionBase;

class AppConfiguration : public Service {
public:
    KORRIN_MEMBER_ENUM(ErrorCode, ErrorSignatureMismatch, ErrorOther)

    using SuccessCallback = Callback<"AppConfiguration.SuccessCallback", void(const std::string& json)>;
    using ErrorCallback =
        Callback<"AppConfiguration.ErrorCallback", void(ErrorCode status, const std::string& message)>;

    static std::shared_ptr<AppConfiguration> New(const IdentitySessionBase& identity);
    explicit AppConfiguration(Created created);

    void Fetch(SuccessCallback onSuccess, ErrorCallback onError);
    OptionalText GetSignature() const;
};

}  // namespace Nimbo
