// What the client reports of itself: events to the analytics of the cloud, failures to the crash reporter.
//
// From ReportLogErrors on, every error of the log is reported too. Main thread only, but for LogException.
#pragma once
#include <string>
#include <string_view>

#include "Base/OrderedMap.h"

namespace Korrin::Client::AnalyticsHub {

using Parameters = OrderedMap<std::string, std::string>;

// ---- events ----
void FirstOpen();                                 // once for each installation
void ScreenView(const std::string& windowStack);  // "BaseScreen/BuildingInfoScreen"
void GenericAction(const std::string& actionType);
void ConnectionError(const std::string& error);
void FPSReport(const std::string& average, const std::string& lowest, const std::string& graphicsMode);

// Who plays where, on what. Before the game is loaded only the device is known.
void AddDefaultParams(Parameters& args);
std::string GetCountry();  // in English; "Unknown" for a device that belongs to no region

// ---- failures ----
void LogException(std::string_view failure);  // to the log and to the crash reporter
void ReportLogErrors();                       // for the rest of the run

}  // namespace Korrin::Client::AnalyticsHub
