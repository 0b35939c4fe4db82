#include "Client/screens/SettingsScreen.h"

namespace Korrin::Client {

void SettingsScreen::Describe(Description<SettingsScreen>& is) { is.Inherits<BLWScreen>(); }

void SettingsScreen::InitVolumeSettings() {}

}  // namespace Korrin::Client
