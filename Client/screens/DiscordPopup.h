// Invites the player to the chat of the community.
#pragma once
#include "Client/core/Core.h"

namespace Korrin::Client {

class DiscordPopup : public BLWScreen {
public:
    static void Open() { BLWScreenManager::Show(ScreenID::DiscordPopup); }
    static void Describe(Description<DiscordPopup>& is) {
        is.Inherits<BLWScreen>();
        is.Operation("OpenDiscord", &DiscordPopup::OpenDiscord);
    }

private:
    void OpenDiscord() {
        Core::OpenDiscord();
        HideMe();
    }
};

}  // namespace Korrin::Client
