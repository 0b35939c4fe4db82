// The C interface of the cloud library. On a phone the library is its maker's; on this machine it is the stand-in in
// this folder. No program links it: the bindings find its functions by name (CloudSdk/native/NIMBOSDKPINVOKE.h).
//
// A failing function calls one or more of the registered error callbacks on the calling thread before it returns.
// What takes a CallId answers later, through the functions that the object's director_connect was given. Answers may
// come on any thread, and also after the object was deleted.
//
// No exception crosses, either way: every function here is noexcept, and so is each that the program hands over.
#pragma once
#include <cstdint>

namespace Nimbo::Abi {

// Null is "none" for texts and objects alike. Who gets a New… has to release it.
using Text = const char*;  // UTF-8, lent for the call
using NewText = char*;     // released with free()
struct Anything;
using Object = Anything*;  // an argument is lent for the call; a result points into its owner, which keeps it
struct NewAnything;
using NewObject = NewAnything*;  // released with the delete_ function of its class

enum class Bool : std::int32_t { No, Yes };  // any number but 0 is yes
enum class Byte : std::uint32_t {};          // in the low 8 bits
using Int = std::int32_t;                    // also for enumerations
using Size = std::uint32_t;
using Long = std::int64_t;
using ULong = std::uint64_t;
using Bytes = const void*;

using CallId = std::uintptr_t;  // chosen by the program, and handed back with the answer
template <class... Values>
using Answer = void (*)(CallId, Values...) noexcept;
template <class Reply, class... Values>
using Question = Reply (*)(CallId, Values...) noexcept;

using LogLine = void (*)(Text line) noexcept;
using ReportError = void (*)(Text message) noexcept;
using ReportArgumentError = void (*)(Text message, Text parameter) noexcept;
using CopyText = NewText (*)(Text text) noexcept;  // how the library makes every text that it returns

#define NIMBO_EXPORT __attribute__((visibility("default")))
extern "C" {

// To be called before anything else. The kinds of errors are in the order of ErrorKind in CloudSdk/native/Error.h.
NIMBO_EXPORT void SWIGRegisterExceptionCallbacks_NIMBOSDK(ReportError, ReportError, ReportError, ReportError,
                                                          ReportError, ReportError, ReportError, ReportError,
                                                          ReportError, ReportError, ReportError) noexcept;
NIMBO_EXPORT void SWIGRegisterExceptionArgumentCallbacks_NIMBOSDK(ReportArgumentError, ReportArgumentError,
                                                                  ReportArgumentError) noexcept;
NIMBO_EXPORT void SWIGRegisterStringCallback_NIMBOSDK(CopyText) noexcept;

#define ENTRY(name, Result, ...) NIMBO_EXPORT Result Nimbo_##name(__VA_ARGS__) noexcept;
#define CHECKED ENTRY
#include "Platform/cloud/Entries.def"
#undef ENTRY
#undef CHECKED

}  // extern "C"
}  // namespace Nimbo::Abi
