// What the client reports of itself: events to the analytics of the cloud, failures to the crash reporter.
//
// From its first use on, errors of the log are reported too, by whichever thread logs them. All else belongs to the
// main thread.
#pragma once
#include <string>
#include <string_view>

#include "Client/core/Core.h"

namespace Korrin::Client::AnalyticsHub {

// ---- events ----
void FirstOpen();                                 // once for each installation
void ScreenView(const std::string& windowStack);  // "BaseScreen/BuildingInfoScreen"
void GenericAction(const std::string& actionType);
void ConnectionError(const std::string& error);
void FPSReport(const std::string& average, const std::string& lowest, const std::string& graphicsMode);

// Who plays where, and on what. Before the game is loaded only the device is known.
void AddDefaultParams(Core::EventParameters& args);
std::string GetCountry();  // in English; "Unknown" for a device without a language

// ---- failures ----
void LogException(std::string_view failure);  // to the log and to the crash reporter
void TrackError(std::string_view failure);    // to the crash reporter alone

}  // namespace Korrin::Client::AnalyticsHub
