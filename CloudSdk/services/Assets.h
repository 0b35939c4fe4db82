// Files of the application that the cloud delivers, by name.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Base/Enum.h"
#include "Base/OrderedMap.h"
#include "CloudSdk/native/Service.h"

namespace Nimbo {

class IdentitySessionBase;

// Made through New and held by shared_ptr. The lookups return their text to the caller, while
// loading, metadata and removal answer through callbacks or, in one overload, not at all.
class Assets : public Service {
public:
    // The values are set explicitly instead of counting up from zero. Both failure callbacks hand
    // this over as their status.
    KORRIN_MEMBER_ENUM(ErrorCode, ErrorAssetNotFound = -1, ErrorOther = -100)

    class Info : public Proxy {
    public:
        // Makes a new native record and gives Proxy the function that deletes it.
        Info();
        // Being explicit, it rules out silent copies: Info a = b doesn't compile, Info a(b) does.
        // Each copy costs a new native record and a call for every field read and written.
        explicit Info(const Info& info);
        // Wraps an existing record without taking it over, so the record's owner has to keep it
        // while the view is in use.
        explicit Info(Abi::Object view);
        // Declaring the moves also removes copy assignment: a = b is refused for a named b, a =
        // std::move(b) is accepted.
        Info(Info&&) noexcept = default;
        Info& operator=(Info&&) noexcept = default;

        // The text getters return OptionalText, so a caller must allow for a field without text.
        OptionalText Name() const;
        void SetName(const OptionalText& value);
        OptionalText Hash() const;
        void SetHash(const OptionalText& value);
        OptionalText CdnUrl() const;
        void SetCdnUrl(const OptionalText& value);
        // 64 bits wide, so a size above 2,147,483,647 still fits.
        std::int64_t Size() const;
        void SetSize(std::int64_t value);
        OptionalText ToString() const;
    };

    using RemoveObsoleteAssetsFailedCallback =
        Callback<"Assets.RemoveObsoleteAssetsFailedCallback", void(ErrorCode status, const std::string& message)>;
    using ProgressCallback =
        Callback<"Assets.ProgressCallback",
                 void(Korrin::OrderedMap<std::string, std::string> downloaded, std::vector<std::string> loading,
                      double totalToDownload, double nowDownloaded),
                 Answers::Many>;
    using LoadMetadataSuccessCallback =
        Callback<"Assets.LoadMetadataSuccessCallback", void(Korrin::OrderedMap<std::string, Info> assets)>;
    using SuccessCallback =
        Callback<"Assets.SuccessCallback", void(Korrin::OrderedMap<std::string, std::string> assets)>;
    using ErrorCallback = Callback<"Assets.ErrorCallback",
                                   void(std::vector<std::string> assetList, std::vector<std::string> assetsMissing,
                                        ErrorCode status, const std::string& message)>;
    using RemoveObsoleteAssetsCompleteCallback =
        Callback<"Assets.RemoveObsoleteAssetsCompleteCallback", void(std::vector<std::string> removedFiles)>;

    static std::shared_ptr<Assets> New(const IdentitySessionBase& identity);
    static std::shared_ptr<Assets> New(const IdentitySessionBase& identity, bool enableResume);
    // Public because std::make_shared, which New uses, has to reach it.
    explicit Assets(Created created);

    // Returns no text rather than raising when the library has none to give.
    OptionalText Get(const OptionalText& assetName) const;
    OptionalText GetChecksum(const OptionalText& assetName) const;

    // Progress is told any number of times before the last answer.
    void Load(const std::vector<std::string>& assetList, SuccessCallback onSuccess, ErrorCallback onError,
              ProgressCallback onProgress);
    void Load(const std::vector<std::string>& assetList, SuccessCallback onSuccess, ErrorCallback onError);
    // The number in second place picks this overload; the callbacks follow in the same order as
    // without it.
    void Load(const std::vector<std::string>& assetList, std::int32_t timeoutMs, SuccessCallback onSuccess,
              ErrorCallback onError, ProgressCallback onProgress);
    void Load(const std::vector<std::string>& assetList, std::int32_t timeoutMs, SuccessCallback onSuccess,
              ErrorCallback onError);

    void LoadMetadata(const std::vector<std::string>& assetList, LoadMetadataSuccessCallback onSuccess,
                      ErrorCallback onError);
    void LoadMetadata(LoadMetadataSuccessCallback onSuccess, ErrorCallback onError);

    void RemoveObsoleteAssets(RemoveObsoleteAssetsCompleteCallback onComplete,
                              RemoveObsoleteAssetsFailedCallback onError);
    // Tells of the removed files but not of a failure.
    void RemoveObsoleteAssets(RemoveObsoleteAssetsCompleteCallback onComplete);
    // Tells the caller nothing, neither the removed files nor a failure.
    void RemoveObsoleteAssets();
};

}  // namespace Nimbo
