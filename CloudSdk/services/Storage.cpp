#include "CloudSdk/services/Storage.h"

#include "CloudSdk/native/Receive.h"
#include "CloudSdk/native/StringDict.h"
#include "CloudSdk/native/StringList.h"
#include "CloudSdk/session/IdentitySessionBase.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

std::shared_ptr<Storage> Storage::New(const IdentitySessionBase& identity, Scope scope) {
    return std::make_shared<Storage>(new_Storage_0(identity.SharedPtr(), scope));
}
std::shared_ptr<Storage> Storage::New(const IdentitySessionBase& identity) {
    return std::make_shared<Storage>(new_Storage_1(identity.SharedPtr()));
}
Storage::Storage(Created created) : Service("Storage", created, delete_Storage) {
    Storage_director_connect(*this, Receive<DataGetErrorCallback>, Receive<DataByAccountIdGetCallback>,
                             Receive<DataSetConflictCallback>, Receive<DataGetCallback>, Receive<DataSetCallback>,
                             Receive<DataSetFailedCallback>);
}

void Storage::Set(const OptionalText& key, const OptionalText& value, DataSetCallback onSuccess,
                  DataSetFailedCallback onFailure, DataSetConflictCallback onConflict, UploadMode mode) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onFailure), std::move(onConflict));
    Storage_Set_0(*this, key, value, call, call, call, mode);
}
void Storage::Set(const OptionalText& key, const OptionalText& value, DataSetCallback onSuccess,
                  DataSetFailedCallback onFailure, DataSetConflictCallback onConflict) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onFailure), std::move(onConflict));
    Storage_Set_1(*this, key, value, call, call, call);
}
void Storage::Get(const OptionalText& key, DataGetCallback onSuccess, DataGetErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    Storage_Get_0(*this, key, call, call);
}
void Storage::Get(const std::vector<std::string>& accountIds, const OptionalText& key,
                  DataByAccountIdGetCallback onSuccess, DataGetErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    Storage_Get_1(*this, ToSwigList(accountIds), key, call, call);
}

}  // namespace Nimbo
