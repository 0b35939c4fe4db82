// How loud the game is, who plays it in which version, and the ways to help, community and legal texts.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class SettingsScreen : public BLWScreen {
public:
    static void Describe(Description<SettingsScreen>& is);

    // Once at the start, before any screen: the volumes that the player chose the last time.
    static void InitVolumeSettings();
};

}  // namespace Korrin::Client
