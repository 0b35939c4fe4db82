#include "CloudSdk/services/Eraser.h"

#include "CloudSdk/native/Properties.h"
#include "CloudSdk/native/Receive.h"
#include "CloudSdk/session/IdentitySessionBase.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

std::shared_ptr<Eraser> Eraser::New(const IdentitySessionBase& session) {
    return std::make_shared<Eraser>(new_Eraser(session.SharedPtr()));
}
Eraser::Eraser(Created created) : Service("Eraser", created, delete_Eraser) {
    Eraser_director_connect(*this, Receive<SuccessCallback>, Receive<ErrorCallback>, Receive<CancelSuccessCallback>);
}

void Eraser::RequestErasure(SuccessCallback onSuccess, ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    Eraser_RequestErasure(*this, call, call);
}
void Eraser::GetErasureState(SuccessCallback onSuccess, ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    Eraser_GetErasureState(*this, call, call);
}
void Eraser::CancelErasure(CancelSuccessCallback onSuccess, ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    Eraser_CancelErasure(*this, call, call);
}

// ---- the record ----

Eraser::Erasure::Erasure(Nimbo::Created created) : Proxy("Erasure", created, delete_Eraser_Erasure) {}
Eraser::Erasure::Erasure(Abi::Object view) : Proxy("Erasure", view) {}
Eraser::Erasure::Erasure() : Erasure(new_Eraser_Erasure_0()) {}
Eraser::Erasure::Erasure(ErasureState state, std::int64_t created, std::int64_t lastModified,
                         std::int64_t scheduledErasure)
    : Erasure(new_Eraser_Erasure_1(state, created, lastModified, scheduledErasure)) {}
Eraser::Erasure::Erasure(const Erasure& other) : Erasure(new_Eraser_Erasure_2(other)) {}

NIMBO_NUMBER_PROPERTY(Eraser::Erasure, Eraser_Erasure, State, Eraser::Erasure::ErasureState)
NIMBO_NUMBER_PROPERTY(Eraser::Erasure, Eraser_Erasure, Created, std::int64_t)
NIMBO_NUMBER_PROPERTY(Eraser::Erasure, Eraser_Erasure, LastModified, std::int64_t)
NIMBO_NUMBER_PROPERTY(Eraser::Erasure, Eraser_Erasure, ScheduledErasure, std::int64_t)

}  // namespace Nimbo
