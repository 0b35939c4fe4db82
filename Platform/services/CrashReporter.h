// Where failures of the installed application are gathered. Any thread may report.
#pragma once
#include <string_view>

namespace Korrin::Platform {

class CrashReporter {
public:
    virtual ~CrashReporter() = default;

    // From then on, exceptions that nobody caught are reported by themselves.
    virtual void ReportUnhandled() = 0;
    // A failure, with the text of its exception. The reporter never logs above Warning: errors of the log are reported
    // here, and would come round again.
    virtual void Report(std::string_view failure) = 0;
    // Brings down the program, to see whether that is noticed.
    virtual void TestCrash() = 0;
};

}  // namespace Korrin::Platform
