// The library's own dialog that offers to erase the account's data: Initialize(), then Show().
#pragma once
#include <memory>
#include <string>

#include "Base/Enum.h"
#include "CloudSdk/native/Service.h"

namespace Nimbo {

class IdentitySessionBase;

class ErasureDialog : public Service {
public:
    KORRIN_MEMBER_ENUM(ErrorCode, NetworkError, NotScheduledError, AlreadyErasedError, OtherError)

    using InitSuccessCallback = Callback<"ErasureDialog.InitSuccessCallback", void()>;
    using DialogDismissedCallback = Callback<"ErasureDialog.DialogDismissedCallback", void()>;
    using ErrorCallback =
        Callback<"ErasureDialog.ErrorCallback", void(ErrorCode errorCode, const std::string& message)>;

    static std::shared_ptr<ErasureDialog> New(const IdentitySessionBase& session, const OptionalText& locale);
    static std::shared_ptr<ErasureDialog> New(const IdentitySessionBase& session);
    explicit ErasureDialog(Created created);

    void Initialize(InitSuccessCallback onSuccess, ErrorCallback onError);
    void Show(DialogDismissedCallback callback);
    bool GetErasureCompleted() const;
    static bool IsSupported();
};

}  // namespace Nimbo
