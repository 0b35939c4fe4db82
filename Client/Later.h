// Answers of the cloud library, which come on any thread and at any time:
//
//     dialog->Initialize(Later(login, [dialog](auto state) { OnTermsKnown(*dialog, state); }), ...);
#pragma once
#include <stop_token>
#include <utility>

#include "Base/MainLoop.h"

namespace Korrin::Client {

// Made on the main thread. The handler runs there too, in a later frame, unless the login has been left by then: see
// Bootstrap::CurrentLogin().
template <class Handler>
auto Later(std::stop_token login, Handler handler) {
    return [loop = MainLoop::Current(), login = std::move(login), handler = std::move(handler)](const auto&... values) {
        loop->Post([=] {
            if (!login.stop_requested()) handler(values...);
        });
    };
}

}  // namespace Korrin::Client
