// Keeps the latest reports in memory, for the developer at this machine and for tests.
#pragma once
#include <deque>
#include <mutex>
#include <string>

#include "Base/Log.h"
#include "Platform/services/CrashReporter.h"

namespace Korrin::Platform {

class LocalCrashReporter final : public CrashReporter {
public:
    std::deque<std::string> Reports() const;  // oldest first

    void ReportUnhandled() override;
    void Report(std::string_view failure) override;
    void TestCrash() override;

private:
    mutable std::mutex m_lock;
    std::deque<std::string> m_reports;
    LogHook m_log;
};

}  // namespace Korrin::Platform
