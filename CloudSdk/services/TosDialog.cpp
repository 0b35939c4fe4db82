#include "CloudSdk/services/TosDialog.h"

#include "CloudSdk/native/Receive.h"
#include "CloudSdk/session/IdentitySessionBase.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

std::shared_ptr<TosDialog> TosDialog::New(const IdentitySessionBase& session) {
    return std::make_shared<TosDialog>(new_TosDialog_1(session.SharedPtr()));
}
std::shared_ptr<TosDialog> TosDialog::New(const IdentitySessionBase& session, const OptionalText& locale) {
    return std::make_shared<TosDialog>(new_TosDialog_0(session.SharedPtr(), locale));
}
std::shared_ptr<TosDialog> TosDialog::New(const IdentitySessionBase& session, const Consents::Consent& tosConsent) {
    return std::make_shared<TosDialog>(new_TosDialog_2(session.SharedPtr(), tosConsent));
}
TosDialog::TosDialog(Created created) : Service("TosDialog", created, delete_TosDialog) {
    TosDialog_director_connect(*this, Receive<InitSuccessCallback>, Receive<DialogDismissedCallback>,
                               Receive<ErrorCallback>);
}

void TosDialog::Initialize(InitSuccessCallback onSuccess, ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    TosDialog_Initialize(*this, call, call);
}
void TosDialog::Show(DialogDismissedCallback callback) {
    TosDialog_Show(*this, AddPendingCallback(std::move(callback)));
}
TosDialog::TosState TosDialog::GetTosState() const { return static_cast<TosState>(TosDialog_GetTosState(*this)); }

OptionalText TosDialog::TosConsentIdentifier() { return TosDialog_TosConsentIdentifier(); }
bool TosDialog::IsSupported() { return TosDialog_IsSupported(); }

}  // namespace Nimbo
