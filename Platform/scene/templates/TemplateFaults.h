// How faults of templates are told: once each, with file, object and key. The scene goes on without what is at fault.
#pragma once
#include <string_view>

namespace Korrin::Platform {

void ReportTemplateFault(std::string_view file, std::string_view object, std::string_view key,
                         std::string_view problem);
void ForgetTemplateFaults();  // the next one of each kind is told again

}  // namespace Korrin::Platform
