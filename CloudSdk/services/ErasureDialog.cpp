#include "CloudSdk/services/ErasureDialog.h"

#include "CloudSdk/native/Receive.h"
#include "CloudSdk/session/IdentitySessionBase.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

std::shared_ptr<ErasureDialog> ErasureDialog::New(const IdentitySessionBase& session, const OptionalText& locale) {
    return std::make_shared<ErasureDialog>(new_ErasureDialog_0(session.SharedPtr(), locale));
}
std::shared_ptr<ErasureDialog> ErasureDialog::New(const IdentitySessionBase& session) {
    return std::make_shared<ErasureDialog>(new_ErasureDialog_1(session.SharedPtr()));
}
ErasureDialog::ErasureDialog(Created created) : Service("ErasureDialog", created, delete_ErasureDialog) {
    ErasureDialog_director_connect(*this, Receive<InitSuccessCallback>, Receive<DialogDismissedCallback>,
                                   Receive<ErrorCallback>);
}

void ErasureDialog::Initialize(InitSuccessCallback onSuccess, ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    ErasureDialog_Initialize(*this, call, call);
}
void ErasureDialog::Show(DialogDismissedCallback callback) {
    ErasureDialog_Show(*this, AddPendingCallback(std::move(callback)));
}
bool ErasureDialog::GetErasureCompleted() const { return ErasureDialog_GetErasureCompleted(*this); }
bool ErasureDialog::IsSupported() { return ErasureDialog_IsSupported(); }

}  // namespace Nimbo
