// The terms of service: whether the player has accepted them, and the library's own dialog that asks.
//
//     const auto dialog = TosDialog::New(*session);
//     dialog->Initialize([=](TosDialog::TosState state) { if (state != ...) dialog->Show(...); }, ...);
#pragma once
#include <memory>
#include <string>

#include "Base/Enum.h"
#include "CloudSdk/native/Service.h"
#include "CloudSdk/services/Consents.h"

namespace Nimbo {

class TosDialog : public Service {
public:
    KORRIN_MEMBER_ENUM(TosState, TosStateUnknown, TosStateNotAccepted, TosStateAccepted)
    KORRIN_MEMBER_ENUM(ErrorCode, NetworkError, OtherError)

    using InitSuccessCallback = Callback<"TosDialog.InitSuccessCallback", void(TosState tosState)>;
    using DialogDismissedCallback = Callback<"TosDialog.DialogDismissedCallback", void(TosState tosState)>;
    using ErrorCallback = Callback<"TosDialog.ErrorCallback", void(ErrorCode errorCode, const std::string& message)>;

    static std::shared_ptr<TosDialog> New(const IdentitySessionBase& session);
    static std::shared_ptr<TosDialog> New(const IdentitySessionBase& session, const OptionalText& locale);
    static std::shared_ptr<TosDialog> New(const IdentitySessionBase& session, const Consents::Consent& tosConsent);
    explicit TosDialog(Created created);

    void Initialize(InitSuccessCallback onSuccess, ErrorCallback onError);
    void Show(DialogDismissedCallback callback);  // also from within the answer to Initialize()
    TosState GetTosState() const;

    // Under which consent the answer is kept.
    static OptionalText TosConsentIdentifier();
    static bool IsSupported();
};

}  // namespace Nimbo
