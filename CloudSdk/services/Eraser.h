// Has the data of the player's account erased, after a delay in which the player may think again.
#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "Base/Enum.h"
#include "CloudSdk/native/Service.h"

namespace Nimbo {

class IdentitySessionBase;

class Eraser : public Service {
public:
    KORRIN_MEMBER_ENUM(ErrorCode, NetworkError, OtherError)

    // A request to erase, with its times as the library counts them.
    class Erasure : public Proxy {
    public:
        KORRIN_MEMBER_ENUM(ErasureState, StateNotScheduled, StateScheduled, StateInProgress, StateSucceeded,
                           StateFailed)

        Erasure();
        Erasure(ErasureState state, std::int64_t created, std::int64_t lastModified, std::int64_t scheduledErasure);
        explicit Erasure(const Erasure& other);
        explicit Erasure(Abi::Object view);
        Erasure(Erasure&&) noexcept = default;
        Erasure& operator=(Erasure&&) noexcept = default;

        ErasureState State() const;
        void SetState(ErasureState value);
        std::int64_t Created() const;
        void SetCreated(std::int64_t value);
        std::int64_t LastModified() const;
        void SetLastModified(std::int64_t value);
        std::int64_t ScheduledErasure() const;
        void SetScheduledErasure(std::int64_t value);

    private:
        explicit Erasure(Nimbo::Created created);
    };

    using SuccessCallback = Callback<"Eraser.SuccessCallback", void(const Erasure& erasure)>;
    using ErrorCallback = Callback<"Eraser.ErrorCallback", void(ErrorCode errorCode, const std::string& message)>;
    using CancelSuccessCallback = Callback<"Eraser.CancelSuccessCallback", void()>;

    static std::shared_ptr<Eraser> New(const IdentitySessionBase& session);
    explicit Eraser(Created created);

    void RequestErasure(SuccessCallback onSuccess, ErrorCallback onError);
    void GetErasureState(SuccessCallback onSuccess, ErrorCallback onError);
    void CancelErasure(CancelSuccessCallback onSuccess, ErrorCallback onError);
};

}  // namespace Nimbo
