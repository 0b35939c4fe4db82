/*
 * Logs each distinct fault text once, by keeping the texts in one set until ForgetTemplateFaults
 * empties it.
 */
#include "Platform/scene/templates/TemplateFaults.h"

#include <set>
#include <string>

#include "Base/Log.h"

namespace Korrin::Platform {

namespace {
std::set<std::string>& Told() {
    static std::set<std::string> told;
    return told;
}
}  // namespace

void ReportTemplateFault(std::string_view file, std::string_view object, std::string_view key,
                         std::string_view problem) {
    std::string fault(file);
    fault += ": ";
    if (!object.empty()) fault += std::string(object) + ": ";
    if (!key.empty()) fault += std::string(key) + " ";
    fault += problem;
    // The whole message is the key, so the same problem at another object or field is logged as
    // well.
    if (Told().insert(fault).second) Log(LogLevel::Error, "{fault}", fault);
}

void ForgetTemplateFaults() { Told().clear(); }

}  // namespace Korrin::Platform
