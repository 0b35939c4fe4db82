// Asks for a summary of the data that the cloud keeps of the player's account. It takes a while: ask again.
#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "Base/Enum.h"
#include "CloudSdk/native/Service.h"

namespace Nimbo {

class IdentitySessionBase;

class Summary : public Service {
public:
    KORRIN_MEMBER_ENUM(ErrorCode, NetworkError, OtherError)

    // How far the request has come, with its times as the library counts them.
    class Response : public Proxy {
    public:
        KORRIN_MEMBER_ENUM(SummaryState, StateNotScheduled, StateScheduled, StateInProgress, StateSucceeded,
                           StateFailed)

        Response();
        Response(SummaryState state, std::int64_t requested, std::int64_t completed, std::int64_t estimatedCompletion,
                 const OptionalText& id, const OptionalText& url, const OptionalText& details);
        explicit Response(const Response& other);
        explicit Response(Abi::Object view);
        Response(Response&&) noexcept = default;
        Response& operator=(Response&&) noexcept = default;

        SummaryState State() const;
        void SetState(SummaryState value);
        std::int64_t Requested() const;
        void SetRequested(std::int64_t value);
        std::int64_t Completed() const;
        void SetCompleted(std::int64_t value);
        std::int64_t EstimatedCompletion() const;
        void SetEstimatedCompletion(std::int64_t value);
        OptionalText Id() const;
        void SetId(const OptionalText& value);
        OptionalText Url() const;
        void SetUrl(const OptionalText& value);
        OptionalText Details() const;
        void SetDetails(const OptionalText& value);

    private:
        explicit Response(Created created);
    };

    using SuccessCallback = Callback<"Summary.SuccessCallback", void(const Response& response)>;
    using ErrorCallback = Callback<"Summary.ErrorCallback", void(ErrorCode errorCode, const std::string& message)>;

    static std::shared_ptr<Summary> New(const IdentitySessionBase& session);
    explicit Summary(Created created);

    void RequestSummary(SuccessCallback onSuccess, ErrorCallback onError);
};

}  // namespace Nimbo
