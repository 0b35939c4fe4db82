#include "Platform/services/LocalCrashReporter.h"

#include <cstdlib>

#include "Base/EscapedError.h"

namespace Korrin::Platform {

namespace {
constexpr std::size_t ReportsKept = 100;
}  // namespace

std::deque<std::string> LocalCrashReporter::Reports() const {
    std::scoped_lock hold(m_lock);
    return m_reports;
}

void LocalCrashReporter::ReportUnhandled() {
    m_log = HookLog([this](const LogRecord& record) {
        if (IsEscapedError(record)) Report(record.text);
    });
}

void LocalCrashReporter::Report(std::string_view failure) {
    std::scoped_lock hold(m_lock);
    m_reports.emplace_back(failure);
    if (m_reports.size() > ReportsKept) m_reports.pop_front();
}

void LocalCrashReporter::TestCrash() { std::abort(); }

}  // namespace Korrin::Platform
