/*
 * Turns a pattern and its arguments into one record, prints it to the standard error stream and
 * passes it to the hooks. LogWith() first asks whether the record will be printed or heard, and
 * only then fills the braces, prints, and tells the hooks. All state sits in one Output with two
 * locks: the one for printing is let go before the hooks are called, so a hook that logs can print
 * in its turn.
 */
#include "Base/Log.h"

#include <atomic>
#include <chrono>
#include <cstdio>
#include <mutex>

#include "Base/Errors.h"
#include "Base/Event.h"

namespace Korrin {

namespace {

struct Output {
    std::atomic<LogLevel> least = LogLevel::Warning;
    std::mutex printing;

    // Recursive: a hook may log, and may add and end hooks.
    std::recursive_mutex hooking;
    Event<const LogRecord&> hooks;
    // Guarded by `hooking`. As that lock is recursive, only the thread that is running the hooks
    // can find this set.
    bool inHook = false;
    // Changed under `hooking`, but read without it, so a record that nobody wants costs neither a
    // lock nor a text.
    std::atomic<int> hookCount = 0;
};

// It is never destroyed: the last threads and the destructors of other globals still log.
Output& TheOutput() {
    // Made on first use, so constructors of other globals can log too.
    static Output& output = *new Output;
    return output;
}

std::string FillBraces(std::string_view pattern, std::span<const TextArgument> arguments) {
    std::string out;
    for (const TextArgument& argument : arguments) {
        const std::size_t open = pattern.find('{');
        // Without an opening brace this finds nothing and the loop ends: surplus arguments are
        // dropped, and braces without an argument stay as written.
        const std::size_t close = pattern.find('}', std::min(open, pattern.size()));
        if (close == std::string_view::npos) break;
        out += pattern.substr(0, open);
        argument.AppendTo(out);
        pattern.remove_prefix(close + 1);
    }
    out += pattern;
    return out;
}

std::string_view NameOf(LogLevel level) {
    switch (level) {
        case LogLevel::Trace:
            return "trace";
        case LogLevel::Debug:
            return "debug";
        case LogLevel::Information:
            return "info";
        case LogLevel::Warning:
            return "warning";
        case LogLevel::Error:
            return "ERROR";
        case LogLevel::Critical:
            return "CRITICAL";
    }
    return "?";
}

// "14:03:07.123". The machine's own time, in UTC, also where a test or a server has replaced the game's clock.
std::string TimeOfDay() {
    using namespace std::chrono;
    const auto now = floor<milliseconds>(system_clock::now());
    // Taking off the whole days leaves the time since midnight.
    const hh_mm_ss time(now - floor<days>(now));
    char text[32];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d.%03d", static_cast<int>(time.hours().count()),
                  static_cast<int>(time.minutes().count()), static_cast<int>(time.seconds().count()),
                  static_cast<int>(time.subseconds().count()));
    return text;
}

// One record, one line: what comes from outside cannot write a line of its own.
void Print(const LogRecord& record) {
    std::string line = TimeOfDay();
    line.append(" ").append(NameOf(record.level)).append(" ");
    if (record.event != 0) line.append("[").append(NumberToText(record.event)).append("] ");
    // The cast matters where char is signed: bytes from 0x80 on would be negative, count as
    // control characters and turn into blanks.
    for (const char c : record.text) {
        if (c == '\n')
            line += "\\n";
        else
            line += static_cast<unsigned char>(c) < 0x20 || c == 0x7F ? ' ' : c;
    }
    line += '\n';
    // The line is complete by now, so the lock covers a single write and lines of different
    // threads do not mix.
    const std::lock_guard lock(TheOutput().printing);
    std::fwrite(line.data(), 1, line.size(), stderr);
}

void Tell(Output& output, const LogRecord& record) {
    const std::lock_guard lock(output.hooking);
    // A record logged by a hook stops here; otherwise a hook that logs would call itself without
    // end.
    if (output.inHook) return;
    output.inHook = true;
    output.hooks.Raise(record);
    output.inHook = false;
}

}  // namespace

void LogWith(LogLevel level, int event, std::string_view pattern, std::span<const TextArgument> arguments) noexcept {
    try {
        Output& output = TheOutput();
        const bool isPrinted = level >= output.least, isHeard = output.hookCount > 0;
        if (!isPrinted && !isHeard) return;

        const std::string text = FillBraces(pattern, arguments);
        // The record only views the pattern and the local text, so a sink that keeps them must
        // copy.
        const LogRecord record{level, event, pattern, text};
        if (isPrinted) Print(record);
        if (isHeard) Tell(output, record);
    } catch (...) {
        // A fixed text needs no memory, and an exception leaving this noexcept function would end
        // the program.
        std::fputs("a record of the log was lost: no memory\n", stderr);
    }
}

LogHook HookLog(std::function<void(const LogRecord&)> sink) {
    Output& output = TheOutput();
    const std::lock_guard lock(output.hooking);
    // What Guarded() logs about a sink that throws arrives while inHook is set: it is printed, but
    // no hook hears it.
    auto subscription = output.hooks.Subscribe(
        [sink = std::move(sink)](const LogRecord& record) { Guarded("A hook of the log", [&] { sink(record); }); });
    ++output.hookCount;
    // Runs when the last copy of the LogHook goes. The lock makes it wait for a sink running on
    // another thread, while a sink that ends its own hook passes.
    return LogHook(new Subscription(std::move(subscription)), [&output](Subscription* ending) {
        const std::lock_guard guard(output.hooking);  // it may be running
        delete ending;
        --output.hookCount;
    });
}

void SetLogLevel(LogLevel least) { TheOutput().least = least; }

}  // namespace Korrin
