// How far a guild has come in contesting an outpost, for whoever shows it.
#pragma once
#include "Client/core/Names.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Client::Contest {

const Rules::POI::ContestStatus* Running(const Rules::POI& outpost);  // none while all are paused
int SecondsLeft(const Rules::POI::ContestStatus& contest);
// From 0 to 1. Winning it back takes another time than taking it.
float Progress(const Rules::POI& outpost, const Rules::POI::ContestStatus& contest);

}  // namespace Korrin::Client::Contest
