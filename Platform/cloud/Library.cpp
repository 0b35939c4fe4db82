/*
 * Carries texts, errors and delayed answers to the program. The registration functions store its
 * callbacks in s_program and have to run first, since GiveText and the reports go through these
 * pointers. Answers wait in one queue under a lock: Later adds to it, and GiveAnswers empties it
 * and runs them in order.
 */
#include "Platform/cloud/Library.h"

#include <mutex>
#include <vector>

#include "Base/Errors.h"

namespace Nimbo::Abi {

namespace {

// What the program registered, before it called anything else.
struct {
    ReportError invalidOperation = nullptr;
    ReportError io = nullptr;
    ReportArgumentError argument = nullptr;
    ReportArgumentError argumentOutOfRange = nullptr;
    CopyText copyText = nullptr;
} s_program;

struct AnswerQueue {
    std::mutex lock;
    std::vector<std::function<void()>> answers;
};
AnswerQueue& Queue() {
    static AnswerQueue& queue = *new AnswerQueue;  // the program may call until it has ended
    return queue;
}

}  // namespace

NewText GiveText(const std::string& text) { return s_program.copyText(text.c_str()); }

void ReportOutOfRange(const std::string& message, const std::string& parameter) {
    s_program.argumentOutOfRange(message.c_str(), parameter.c_str());
}

void ReportCurrentException() noexcept {
    try {
        // Throws the exception being handled once more to sort it by type, so this must be called
        // from a catch block, as Try does; without one, the process would end. The first handler
        // that fits wins, so a base class has to stand behind its derived ones.
        throw;
    } catch (const Korrin::OutOfRange& error) {
        s_program.argumentOutOfRange(error.what(), error.parameter.c_str());
    } catch (const Korrin::KeyNotFound& error) {
        s_program.argumentOutOfRange(error.what(), "key");
    } catch (const Korrin::ArgumentError& error) {
        s_program.argument(error.what(), error.parameter.c_str());
    } catch (const Korrin::IoError& error) {
        s_program.io(error.what());
    } catch (const std::exception& error) {
        s_program.invalidOperation(error.what());
    }
}

void Later(std::function<void()> work) {
    std::scoped_lock hold(Queue().lock);
    Queue().answers.push_back(std::move(work));
}

void GiveAnswers() {
    std::unique_lock hold(Queue().lock);
    // Takes the whole queue and unlocks before the first answer runs, because an answer may call
    // Later, which needs the same lock. What it puts off then waits for the next call.
    const auto answers = std::exchange(Queue().answers, {});
    hold.unlock();
    for (const auto& answer : answers) Korrin::Guarded("An answer of the cloud library", answer);
}

void PrintLog(bool printed) {
    // One level above Critical, so that critical messages are silenced too.
    constexpr auto nothing = static_cast<Korrin::LogLevel>(static_cast<int>(Korrin::LogLevel::Critical) + 1);
    Korrin::SetLogLevel(printed ? Korrin::LogLevel::Information : nothing);
}

extern "C" {

void SWIGRegisterExceptionCallbacks_NIMBOSDK(ReportError, ReportError, ReportError, ReportError, ReportError,
                                             ReportError invalidOperation, ReportError io, ReportError, ReportError,
                                             ReportError, ReportError) noexcept {
    s_program.invalidOperation = invalidOperation;
    s_program.io = io;
    PrintLog(true);  // this is the first call of the program
}
void SWIGRegisterExceptionArgumentCallbacks_NIMBOSDK(ReportArgumentError argument, ReportArgumentError,
                                                     ReportArgumentError argumentOutOfRange) noexcept {
    s_program.argument = argument;
    s_program.argumentOutOfRange = argumentOutOfRange;
}
void SWIGRegisterStringCallback_NIMBOSDK(CopyText copyText) noexcept { s_program.copyText = copyText; }

}  // extern "C"
}  // namespace Nimbo::Abi
