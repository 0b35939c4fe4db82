/*
 * Passes each call of the advertisement service on to the library function of the same name,
 * turning plain maps into native ones on the way. The constructor connects one receiver for each
 * kind of handler. After that a handler is registered with the service and the library is told
 * only its id, by which Receive() finds the handler again. The setters go through Replace(), which
 * also frees the former handler.
 */
#include "CloudSdk/services/Ads.h"

#include "CloudSdk/native/ByteList.h"
#include "CloudSdk/native/Receive.h"
#include "CloudSdk/native/StringDict.h"
#include "CloudSdk/session/IdentitySessionBase.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

std::shared_ptr<Ads> Ads::New(const IdentitySessionBase& identity) {
    return std::make_shared<Ads>(new_Ads(identity.SharedPtr()));
}
Ads::Ads(Created created) : Service("Ads", created, delete_Ads) {
    // Connected before any handler can be registered, so no id reaches the library without a
    // receiver for it. The order is that of the library function's parameters, not that of the
    // setters.
    Ads_director_connect(*this, Receive<SizeChangedHandler>, Receive<ActionInvokedHandler>, Receive<RendererHandler>,
                         Receive<StateChangedHandler>, Receive<NewContentHandler>, Receive<RewardResultHandler>);
}

void Ads::AddPlacement(const OptionalText& placement) { Ads_AddPlacement_0(*this, placement); }
void Ads::AddPlacement(const OptionalText& placement, RendererHandler rendererHandler) {
    // The id isn't kept, so this renderer can't be replaced singly; it stays registered until the
    // service is disposed. An empty one is passed as 0.
    Ads_AddPlacement_1(*this, placement, AddLastingHandler(std::move(rendererHandler)));
}
void Ads::AddPlacement(const OptionalText& placement, std::int32_t x, std::int32_t y, std::int32_t width,
                       std::int32_t height) {
    Ads_AddPlacement_2(*this, placement, x, y, width, height);
}
void Ads::AddPlacementNormalized(const OptionalText& placement, float x, float y, float width, float height) {
    Ads_AddPlacementNormalized(*this, placement, x, y, width, height);
}

void Ads::StartSession() { Ads_StartSession(*this); }
bool Ads::Show(const OptionalText& placement) { return Ads_Show(*this, placement); }
void Ads::Hide(const OptionalText& placement) { Ads_Hide(*this, placement); }
Ads::State Ads::GetState(const OptionalText& placement) const {
    return static_cast<State>(Ads_GetState(*this, placement));
}
void Ads::HandleClick(const OptionalText& placement) { Ads_HandleClick(*this, placement); }
void Ads::TrackEvent(const OptionalText& placement, EventType type) { Ads_TrackEvent_0(*this, placement, type); }
void Ads::TrackEvent(const OptionalText& placement, EventType type, const OptionalText& id) {
    Ads_TrackEvent_1(*this, placement, type, id);
}
void Ads::RefreshNativePlacement(const OptionalText& placement) { Ads_RefreshNativePlacement(*this, placement); }

void Ads::SetTargetingParams(const Korrin::OrderedMap<std::string, std::string>& parameters) {
    // The native map is a temporary that owns its object, and is deleted as soon as the call is
    // back.
    Ads_SetTargetingParams_0(*this, ToSwigDict(parameters));
}
void Ads::SetTargetingParams(const OptionalText& placement,
                             const Korrin::OrderedMap<std::string, std::string>& parameters) {
    Ads_SetTargetingParams_1(*this, placement, ToSwigDict(parameters));
}
void Ads::SetTrackingParams(const OptionalText& placement,
                            const Korrin::OrderedMap<std::string, std::string>& parameters) {
    Ads_SetTrackingParams(*this, placement, ToSwigDict(parameters));
}

// With ids 5 and 9, say, a first handler turns current from 0 to 5 and frees nothing, a second
// turns it to 9 and frees 5, and an empty one turns it to 0 and frees 9.
template <class Handler>
Abi::CallId Ads::Replace(Abi::CallId& current, Handler handler) {
    // The new handler is registered before current changes. If that raises, because the service is
    // disposed, current keeps its value and nothing is freed.
    const Abi::CallId former = std::exchange(current, AddLastingHandler(std::move(handler)));
    // A former id of 0 is in no list, so removing it does nothing.
    RemovePendingCallback(former);
    return current;
}
void Ads::SetStateChangedHandler(StateChangedHandler stateChangedHandler) {
    Ads_SetStateChangedHandler(*this, Replace(m_stateChanged, std::move(stateChangedHandler)));
}
void Ads::SetSizeChangedHandler(SizeChangedHandler sizeChangedHandler) {
    Ads_SetSizeChangedHandler(*this, Replace(m_sizeChanged, std::move(sizeChangedHandler)));
}
void Ads::SetActionInvokedHandler(ActionInvokedHandler actionInvokedHandler) {
    Ads_SetActionInvokedHandler(*this, Replace(m_actionInvoked, std::move(actionInvokedHandler)));
}
void Ads::SetRewardResultHandler(RewardResultHandler rewardResultHandler) {
    Ads_SetRewardResultHandler(*this, Replace(m_rewardResult, std::move(rewardResultHandler)));
}
void Ads::SetNewContentHandler(NewContentHandler newContentHandler) {
    Ads_SetNewContentHandler(*this, Replace(m_newContent, std::move(newContentHandler)));
}

}  // namespace Nimbo
