// Advertisements at named places. What happens to them is told to handlers that stay in force until they are replaced,
// with none if need be. They don't keep the service alive.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Base/Enum.h"
#include "Base/OrderedMap.h"
#include "CloudSdk/native/Service.h"

namespace Nimbo {

// Declared only, since New() takes it by reference; Ads.cpp includes the full class.
class IdentitySessionBase;

// Every handler here is of a kind with many answers, as AddLastingHandler() demands of what it
// registers. No call of this service has a last answer, so none keeps it alive: whoever wants to
// hear from it must hold the pointer from New().
class Ads : public Service {
public:
    // GetState() casts the library's number straight to State, so the order of the enumerators is
    // part of the interface to the library.
    KORRIN_MEMBER_ENUM(State, Hidden, Shown, Expanded, Ready, Failed)
    KORRIN_MEMBER_ENUM(EventType, Impression, Click, Available, Unavailable)
    KORRIN_MEMBER_ENUM(RewardResult, RewardCanceled, RewardCompleted, RewardConfirmed, RewardFailed)

    using SizeChangedHandler =
        Callback<"Ads.SizeChangedHandler", void(const std::string& placement, std::int32_t width, std::int32_t height),
                 Answers::Many>;
    using ActionInvokedHandler = Callback<"Ads.ActionInvokedHandler",
                                          bool(const std::string& placement, const std::string& action), Answers::Many>;
    // Draws an advertisement in the program's own way, and answers whether it did.
    using RendererHandler =
        Callback<"Ads.RendererHandler",
                 bool(const std::string& placement, const std::string& contentType, std::vector<std::uint8_t> content),
                 Answers::Many>;
    using StateChangedHandler =
        Callback<"Ads.StateChangedHandler", void(const std::string& placement, State state), Answers::Many>;
    using NewContentHandler =
        Callback<"Ads.NewContentHandler", void(const std::string& placement, std::int32_t numberOfNewItems),
                 Answers::Many>;
    using RewardResultHandler =
        Callback<"Ads.RewardResultHandler",
                 void(const std::string& placement, RewardResult result, const std::string& unused), Answers::Many>;

    static std::shared_ptr<Ads> New(const IdentitySessionBase& identity);
    // Public because std::make_shared() in New() has to reach it.
    explicit Ads(Created created);

    void AddPlacement(const OptionalText& placement);
    // The renderer stays until the service is disposed. Another call registers another one and
    // doesn't free the earlier, unlike the setters below.
    void AddPlacement(const OptionalText& placement, RendererHandler rendererHandler);
    void AddPlacement(const OptionalText& placement, std::int32_t x, std::int32_t y, std::int32_t width,
                      std::int32_t height);
    void AddPlacementNormalized(const OptionalText& placement, float x, float y, float width, float height);

    void StartSession();
    bool Show(const OptionalText& placement);
    void Hide(const OptionalText& placement);
    State GetState(const OptionalText& placement) const;
    void HandleClick(const OptionalText& placement);
    void TrackEvent(const OptionalText& placement, EventType type);
    void TrackEvent(const OptionalText& placement, EventType type, const OptionalText& id);
    void RefreshNativePlacement(const OptionalText& placement);

    // The pairs are copied into a native map for the call, so the caller may change or drop its
    // own afterwards.
    void SetTargetingParams(const Korrin::OrderedMap<std::string, std::string>& parameters);
    void SetTargetingParams(const OptionalText& placement,
                            const Korrin::OrderedMap<std::string, std::string>& parameters);
    void SetTrackingParams(const OptionalText& placement,
                           const Korrin::OrderedMap<std::string, std::string>& parameters);

    // This and the other setters replace the handler of their kind. An empty handler takes the
    // former away, and the library is then given 0. On a disposed service they raise
    // ObjectDisposed.
    void SetStateChangedHandler(StateChangedHandler stateChangedHandler);
    void SetSizeChangedHandler(SizeChangedHandler sizeChangedHandler);
    void SetActionInvokedHandler(ActionInvokedHandler actionInvokedHandler);
    void SetRewardResultHandler(RewardResultHandler rewardResultHandler);
    void SetNewContentHandler(NewContentHandler newContentHandler);

private:
    // Defined in Ads.cpp, where all its uses are; a use in another source file would find no
    // definition.
    template <class Handler>
    Abi::CallId Replace(Abi::CallId& current, Handler handler);

    // The ids of the handlers in force, 0 for none, kept so that Replace() can free the former
    // one. They need no lock, since everything but Dispose() belongs to the main thread. Disposal
    // frees the handlers through the service's own list and leaves these ids as they are.
    Abi::CallId m_stateChanged = 0;
    Abi::CallId m_sizeChanged = 0;
    Abi::CallId m_actionInvoked = 0;
    Abi::CallId m_rewardResult = 0;
    Abi::CallId m_newContent = 0;
};

}  // namespace Nimbo
