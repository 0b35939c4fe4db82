// For whoever wants to know how long queries take and how they end.
#pragma once
#include <cstdint>
#include <exception>
#include <string_view>

#include "Base/Clock.h"

namespace ServerFramework {

// Moments in the life of a served query, in microseconds on a clock that never goes back.
struct TraceRecord {
    std::int64_t Start = 0;
    std::int64_t Decoded = 0;
    std::int64_t End = 0;  // 0 until the query has ended

    static TraceRecord Begin() {
        const std::int64_t now = Now();
        return {now, now, 0};
    }
    void MarkDecoded() { Decoded = Now(); }
    void Finish() { End = Now(); }

private:
    static std::int64_t Now() { return Korrin::Clock::Current().BootTime().count(); }
};

// Hears of every served query, on the thread of its service.
class ITracer {
public:
    virtual ~ITracer() = default;
    virtual void Success(std::string_view method, const TraceRecord& trace) = 0;
    virtual void Cancel(std::string_view method, const TraceRecord& trace) = 0;
    virtual void Fail(std::string_view method, const TraceRecord& trace, const std::exception_ptr& error) = 0;
};

}  // namespace ServerFramework
