/*
 * Asks the native library for application files and receives its answers through callbacks. A
 * request with callbacks first stores them as one group under a call number, then hands the
 * library that number once for each callback. The receivers connected in the constructor take the
 * answers. Get and GetChecksum need none of this and return their text directly. Info wraps one
 * native record, which is either its own or a view of one held elsewhere.
 */
#include "CloudSdk/services/Assets.h"

#include "CloudSdk/native/Properties.h"
#include "CloudSdk/native/Receive.h"
#include "CloudSdk/native/StringDict.h"
#include "CloudSdk/native/StringList.h"
#include "CloudSdk/services/AssetsInfoDict.h"
#include "CloudSdk/session/IdentitySessionBase.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

// Says nothing about resuming, so the library's own default holds; the overload below states it.
std::shared_ptr<Assets> Assets::New(const IdentitySessionBase& identity) {
    return std::make_shared<Assets>(new_Assets_0(identity.SharedPtr()));
}
std::shared_ptr<Assets> Assets::New(const IdentitySessionBase& identity, bool enableResume) {
    return std::make_shared<Assets>(new_Assets_1(identity.SharedPtr(), enableResume));
}
// The receivers go by position, in the same order as the callback types are declared in the
// header. All are connected before the first request can be made.
Assets::Assets(Created created) : Service("Assets", created, delete_Assets) {
    Assets_director_connect(*this, Receive<RemoveObsoleteAssetsFailedCallback>, Receive<ProgressCallback>,
                            Receive<LoadMetadataSuccessCallback>, Receive<SuccessCallback>, Receive<ErrorCallback>,
                            Receive<RemoveObsoleteAssetsCompleteCallback>);
}

OptionalText Assets::Get(const OptionalText& assetName) const { return Assets_Get(*this, assetName); }
OptionalText Assets::GetChecksum(const OptionalText& assetName) const { return Assets_GetChecksum(*this, assetName); }

// The number is passed three times, for success, error and progress, because all three callbacks
// were stored by the same AddPendingCallback.
void Assets::Load(const std::vector<std::string>& assetList, SuccessCallback onSuccess, ErrorCallback onError,
                  ProgressCallback onProgress) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError), std::move(onProgress));
    Assets_Load_0(*this, ToSwigList(assetList), call, call, call);
}
// No progress callback is stored, so the number goes out twice and a native function without
// progress is used.
void Assets::Load(const std::vector<std::string>& assetList, SuccessCallback onSuccess, ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    Assets_Load_1(*this, ToSwigList(assetList), call, call);
}
// timeoutMs goes to the library as given: what zero or a negative value means is decided there.
void Assets::Load(const std::vector<std::string>& assetList, std::int32_t timeoutMs, SuccessCallback onSuccess,
                  ErrorCallback onError, ProgressCallback onProgress) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError), std::move(onProgress));
    Assets_Load_2(*this, ToSwigList(assetList), timeoutMs, call, call, call);
}
void Assets::Load(const std::vector<std::string>& assetList, std::int32_t timeoutMs, SuccessCallback onSuccess,
                  ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    Assets_Load_3(*this, ToSwigList(assetList), timeoutMs, call, call);
}

void Assets::LoadMetadata(const std::vector<std::string>& assetList, LoadMetadataSuccessCallback onSuccess,
                          ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    Assets_LoadMetadata_0(*this, ToSwigList(assetList), call, call);
}
// Not the same as passing an empty list to the overload above: this calls a native function that
// takes no list at all.
void Assets::LoadMetadata(LoadMetadataSuccessCallback onSuccess, ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    Assets_LoadMetadata_1(*this, call, call);
}

void Assets::RemoveObsoleteAssets(RemoveObsoleteAssetsCompleteCallback onComplete,
                                  RemoveObsoleteAssetsFailedCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onComplete), std::move(onError));
    Assets_RemoveObsoleteAssets_0(*this, call, call);
}
// Only completion has a callback here. A caller that must know of a failure needs the overload
// above.
void Assets::RemoveObsoleteAssets(RemoveObsoleteAssetsCompleteCallback onComplete) {
    Assets_RemoveObsoleteAssets_1(*this, AddPendingCallback(std::move(onComplete)));
}
// Stores no callback and so has no call number to pass.
void Assets::RemoveObsoleteAssets() { Assets_RemoveObsoleteAssets_2(*this); }

// ---- the record ----

Assets::Info::Info() : Proxy("Info", new_Assets_Info(), delete_Assets_Info) {}
// Passes no delete function, unlike the constructor above: the record belongs to someone else.
Assets::Info::Info(Abi::Object view) : Proxy("Info", view) {}
// Makes a fresh record and copies the fields one by one, so a copy of a view has a record of its
// own. A field added to Info must be added here too. As Info() has finished by then, the
// destructor still runs if a setter throws.
Assets::Info::Info(const Info& info) : Info() {
    SetName(info.Name());
    SetHash(info.Hash());
    SetCdnUrl(info.CdnUrl());
    SetSize(info.Size());
}

// Each macro line defines the getter and setter that the header declares, such as Name and
// SetName.
NIMBO_TEXT_PROPERTY(Assets::Info, Assets_Info, Name)
NIMBO_TEXT_PROPERTY(Assets::Info, Assets_Info, Hash)
NIMBO_TEXT_PROPERTY(Assets::Info, Assets_Info, CdnUrl)
NIMBO_NUMBER_PROPERTY(Assets::Info, Assets_Info, Size, std::int64_t)
OptionalText Assets::Info::ToString() const { return Assets_Info_ToString(*this); }

}  // namespace Nimbo
