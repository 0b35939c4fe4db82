#include "Client/core/AnalyticsHub.h"

namespace Korrin::Client::AnalyticsHub {

void FirstOpen() {}
void ScreenView(const std::string&) {}
void GenericAction(const std::string&) {}
void ConnectionError(const std::string&) {}
void FPSReport(const std::string&, const std::string&, const std::string&) {}
void AddDefaultParams(Parameters&) {}
std::string GetCountry() { return "Unknown"; }
void LogException(std::string_view) {}
void ReportLogErrors() {}

}  // namespace Korrin::Client::AnalyticsHub
