/*
 * Loads the cloud library on the first request for a function, and translates between its C
 * conventions and those of the bindings. Loading registers the callbacks for errors and texts
 * before any function is handed out. An error that the library reports is not thrown inside its
 * callback but kept in SWIGPendingException, to be retrieved after the call.
 */
#include "CloudSdk/native/NIMBOSDKPINVOKE.h"

#include <cstdlib>
#include <cstring>
#include <memory>
#include <utility>

#include "Base/Log.h"
#include "CloudSdk/native/NativeLibrary.h"

namespace Nimbo {

namespace {

// Several reports of one call end as the last one, with those before it inside.
void SetPending(ErrorKind kind, Abi::Text message, Abi::Text parameter = nullptr) {
    std::shared_ptr<const Error> earlier = SWIGPendingException::Retrieve();
    std::string text = message ? message : "";
    // For these two kinds the earlier report moves into the text, and the exchange leaves no inner
    // error: "B" after "A" becomes "B Inner Exception: A".
    if (earlier && (kind == ErrorKind::ArgumentNull || kind == ErrorKind::ArgumentOutOfRange))
        text += std::string(" Inner Exception: ") + std::exchange(earlier, nullptr)->what();
    SWIGPendingException::Set(std::make_shared<Error>(kind, text, parameter ? parameter : "", std::move(earlier)));
}

// What the library calls for each kind of error.
template <ErrorKind Kind>
void Report(Abi::Text message) noexcept {
    // The library passes only a text, so the kind has to be fixed in the function itself, one
    // instance for each.
    SetPending(Kind, message);
}
template <ErrorKind Kind>
void ReportArgument(Abi::Text message, Abi::Text parameter) noexcept {
    SetPending(Kind, message, parameter);
}

// Memory from strdup has to be released with free, as TakeText does.
Abi::NewText CreateString(Abi::Text text) noexcept { return text ? strdup(text) : nullptr; }

template <class Function>
Function* Find(const NativeLibrary& library, const char* name) {
    // The cast can't check anything: the declaration in Abi must match the exported function.
    return reinterpret_cast<Function*>(library.Find(name));
}

NativeLibrary LoadLibrary() {
    using enum ErrorKind;
    NativeLibrary library(NIMBOSDKPINVOKE::LibName);
    // The order of the arguments decides which error is reported as which. All these callbacks
    // have the same type, so the compiler would not notice two that were swapped.
    Find<decltype(Abi::SWIGRegisterExceptionCallbacks_NIMBOSDK)>(library, "SWIGRegisterExceptionCallbacks_NIMBOSDK")(
        Report<Application>, Report<Arithmetic>, Report<DivideByZero>, Report<IndexOutOfRange>, Report<InvalidCast>,
        Report<InvalidOperation>, Report<IO>, Report<NullReference>, Report<OutOfMemory>, Report<Overflow>,
        Report<System>);
    Find<decltype(Abi::SWIGRegisterExceptionArgumentCallbacks_NIMBOSDK)>(
        library, "SWIGRegisterExceptionArgumentCallbacks_NIMBOSDK")(
        ReportArgument<Argument>, ReportArgument<ArgumentNull>, ReportArgument<ArgumentOutOfRange>);
    Find<decltype(Abi::SWIGRegisterStringCallback_NIMBOSDK)>(library,
                                                             "SWIGRegisterStringCallback_NIMBOSDK")(CreateString);
    return library;
}

}  // namespace

void* FindFunction(const char* name) {
    // Set up once, even when several threads ask at the same time. If loading throws, the next
    // call tries again.
    static const NativeLibrary& library = *new NativeLibrary(LoadLibrary());  // its objects may go after our statics
    return library.Find(name);
}

OptionalText TakeText(Abi::NewText text) {
    // Takes ownership before anything else, so the text is freed after the result is made, and
    // also if making it throws.
    const std::unique_ptr<char, decltype(&std::free)> owned(text, std::free);
    if (!text) return std::nullopt;
    return text;
}

void DropPendingError(const char* entry) {
    // Logs a pending error as a warning instead of raising it; without one, nothing happens.
    if (const auto error = SWIGPendingException::Retrieve())
        Korrin::Log(Korrin::LogLevel::Warning, "{entry} reported an error that it should not have: {error}", entry,
                    error->what());
}

}  // namespace Nimbo
