// There are no advertisements. A placement only goes through its states, so that what depends on them can be tried; a
// renderer is given a line of text to draw.
#include "Base/Errors.h"
#include "Platform/cloud/Library.h"
#include "Platform/cloud/Records.h"

namespace Nimbo::Abi {

namespace {

// The program gets these as numbers, 0 and 1, so their order is part of the interface.
enum AdState : Int { Hidden, Shown };

// Renderer 0 is none. A size comes only from AddPlacement_2; the others leave it at 0 x 0.
struct Placement {
    CallId renderer = 0;
    Int width = 0, height = 0;
    AdState state = Hidden;
};

// The functions come from director_connect and the handlers one by one from the setters. A handler
// of 0 is none, and nothing is queued for it.
struct Ads {
    Answer<Text, Int, Int> sizeChanged = Nobody;
    Question<Bool, Text, Text> actionInvoked = Nobody;
    Question<Bool, Text, Text, Object> render = Nobody;
    Answer<Text, Int> stateChanged = Nobody;

    CallId sizeHandler = 0, actionHandler = 0, stateHandler = 0;
    Korrin::OrderedMap<std::string, Placement> placements;
};

// Callers run this inside Try, as nothing thrown may leave their noexcept functions. The answers
// take copies of the function, the handler and the name, because the object may be deleted before
// they run. Each carries the state of its own call: Show and then Hide answer 1 and 0, whatever
// the state is by then.
void SetState(Ads& ads, const std::string& name, AdState state) {
    Placement& placement = ads.placements.At(name);
    placement.state = state;
    if (ads.stateHandler)
        Later(
            [call = ads.stateChanged, handler = ads.stateHandler, name, state] { call(handler, name.c_str(), state); });
    // A size is told when a placement is shown, not when it is hidden. One added with 320 and 50
    // answers 320, 50.
    if (ads.sizeHandler && state == Shown)
        Later([call = ads.sizeChanged, handler = ads.sizeHandler, name, placement] {
            call(handler, name.c_str(), placement.width, placement.height);
        });
}

}  // namespace

extern "C" {

NewObject Nimbo_new_Ads(Object) noexcept { return Give(Ads()); }
void Nimbo_delete_Ads(Object ads) noexcept { Delete<Ads>(ads); }
// The last two functions are not kept: nothing here calls them.
void Nimbo_Ads_director_connect(Object object, Answer<Text, Int, Int> sizeChanged,
                                Question<Bool, Text, Text> actionInvoked, Question<Bool, Text, Text, Object> render,
                                Answer<Text, Int> stateChanged, Answer<Text, Int>, Answer<Text, Int, Text>) noexcept {
    Ads& ads = Of<Ads>(object);
    ads.sizeChanged = sizeChanged;
    ads.actionInvoked = actionInvoked;
    ads.render = render;
    ads.stateChanged = stateChanged;
}
void Nimbo_Ads_SetSizeChangedHandler(Object ads, CallId handler) noexcept { Of<Ads>(ads).sizeHandler = handler; }
void Nimbo_Ads_SetActionInvokedHandler(Object ads, CallId handler) noexcept { Of<Ads>(ads).actionHandler = handler; }
void Nimbo_Ads_SetStateChangedHandler(Object ads, CallId handler) noexcept { Of<Ads>(ads).stateHandler = handler; }

void Nimbo_Ads_AddPlacement_0(Object ads, Text name) noexcept { Of<Ads>(ads).placements.Set(Read(name), {}); }
void Nimbo_Ads_AddPlacement_1(Object ads, Text name, CallId renderer) noexcept {
    Of<Ads>(ads).placements.Set(Read(name), {renderer});
}
// The position is ignored, and there is no renderer, so RefreshNativePlacement does nothing for
// such a placement.
void Nimbo_Ads_AddPlacement_2(Object ads, Text name, Int, Int, Int width, Int height) noexcept {
    Of<Ads>(ads).placements.Set(Read(name), {0, width, height});
}
// Fractions of a screen are not worked out: the placement has no size.
void Nimbo_Ads_AddPlacementNormalized(Object ads, Text name, float, float, float, float) noexcept {
    Nimbo_Ads_AddPlacement_0(ads, name);
}

Bool Nimbo_Ads_Show(Object ads, Text name) noexcept {
    return Try([&] {
        SetState(Of<Ads>(ads), Read(name), Shown);
        return Bool::Yes;
    });
}
void Nimbo_Ads_Hide(Object ads, Text name) noexcept {
    Try([&] { SetState(Of<Ads>(ads), Read(name), Hidden); });
}
Int Nimbo_Ads_GetState(Object ads, Text name) noexcept {
    return Try([&]() -> Int { return Of<Ads>(ads).placements.At(Read(name)).state; });
}

// The name is handed on without a look at the placements. The program's reply is not used.
void Nimbo_Ads_HandleClick(Object object, Text name) noexcept {
    const Ads& ads = Of<Ads>(object);
    if (ads.actionHandler)
        Later([call = ads.actionInvoked, handler = ads.actionHandler, name = Read(name)] {
            call(handler, name.c_str(), "click");
        });
}
void Nimbo_Ads_RefreshNativePlacement(Object object, Text name) noexcept {
    Try([&] {
        const Ads& ads = Of<Ads>(object);
        // A placement without a renderer is passed over without an error.
        if (const CallId renderer = ads.placements.At(Read(name)).renderer)
            Later([call = ads.render, renderer, name = Read(name)] {
                constexpr std::string_view line = "Your advertisement here";
                // Made inside the answer: it is lent to the renderer and has to live until that
                // returns.
                ByteList content(line.begin(), line.end());
                call(renderer, name.c_str(), "text/plain", Lend(content));
            });
    });
}

}  // extern "C"
}  // namespace Nimbo::Abi
