/*
 * Hands changes of the game's state to whoever subscribed: Notify raises the event, and When runs
 * its handler only for changes that have something in common with the wanted ones.
 */
#include "Client/core/state/GameStateNotification.h"

#include "Base/Errors.h"

namespace Korrin::Client::GameStateNotification {

void Notify(NotificationType changed, std::optional<std::int64_t> playerFilter) {
    OnNotify.Raise(changed, playerFilter);
}

Subscription When(NotificationType any, std::function<void()> handler) {
    // The player filter is ignored here, so the handler runs whichever player the change is about.
    return OnNotify.Subscribe([any, handler = std::move(handler)](NotificationType changed, const auto&) {
        if (HaveCommon(changed, any)) Guarded("a change of the game's state", handler);
    });
}

}  // namespace Korrin::Client::GameStateNotification
