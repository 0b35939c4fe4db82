// The work on units that barracks and hospitals show alike: how long it still takes, and its end for hard currency.
#pragma once
#include <string>
#include <string_view>

#include "Client/core/Names.h"

namespace Korrin::Platform {
class Image;
}

namespace Korrin::Engine::Core {
class ArmyUnits;
}

namespace Korrin::Client::UnitWork {

// The entry of a list of units: picture, tier and amount.
void ShowUnits(BLWButton& button, const Rules::ArmyUnits& units);
void ShowProgress(const Rules::PlayerArmy& army, Platform::Image& progress, BLWText& timer, BLWButton& skipMinute,
                  BLWButton& finishNow);
std::string TimeLeft(const Rules::PlayerArmy& army);  // "2m 15s"
bool IsFinished(const Rules::PlayerArmy& army);

// Each asks the rules first, and tells their refusal. Nothing happens while the server still answers the last one.
void SkipMinute(const Rules::PlayerArmy& army, std::string_view sound);
void Finish(const Rules::PlayerArmy& army, std::string_view sound);

}  // namespace Korrin::Client::UnitWork
