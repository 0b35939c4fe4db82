// How the parts of the stand-in deal with the program.
//
// What they export is declared in Abi.h and defined within `extern "C" { }`: there, a function whose signature differs
// from its declaration does not compile. Functions that nobody defines say that they are not available (Defaults.cpp).
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "Base/Log.h"
#include "Platform/cloud/Abi.h"

namespace Nimbo::Abi {

// ---- objects: no object counts as an empty one ----

template <class T>
NewObject Give(T value) {
    return reinterpret_cast<NewObject>(new T(std::move(value)));
}
template <class T>
Object Lend(T& value) {
    return reinterpret_cast<Object>(&value);
}
template <class T>
T& Of(Object object) {
    if (object) return *reinterpret_cast<T*>(object);
    thread_local std::optional<T> none;
    return none.emplace();
}
template <class T>
void Delete(Object object) {
    delete reinterpret_cast<T*>(object);
}

// ---- values ----

inline std::string Read(Text text) { return text ? text : ""; }
NewText GiveText(const std::string& text);
inline Bool Truth(bool value) { return value ? Bool::Yes : Bool::No; }

// ---- errors: the program raises them once the current call is back ----

void ReportOutOfRange(const std::string& message, const std::string& parameter);
void ReportCurrentException() noexcept;

// Stands around what may fail in a function that the list calls CHECKED.
template <class Work>
auto Try(Work work) noexcept -> decltype(work()) {
    try {
        return work();
    } catch (...) {
        ReportCurrentException();
        return decltype(work())();
    }
}

// ---- answers: given in order, in the next Application_Update, on its caller's thread ----

// Work may put off more work. It holds no pointer to an object that the program may delete meanwhile.
void Later(std::function<void()> work);
void GiveAnswers();

// Whom a service answers until the program has connected it.
template <class Reply, class... Values>
Reply Nobody(CallId, Values...) noexcept {
    return Reply();
}

// Texts among the values have to be literals.
template <class... Values, class... Given>
void AnswerLater(Answer<Values...> answer, CallId call, Given... values) {
    if (answer) Later([=] { answer(call, static_cast<Values>(values)...); });
}

// Whether the library's log is also printed. It is at the start.
void PrintLog(bool printed);

inline constexpr Text NotAvailable = "This service is not available here";

}  // namespace Nimbo::Abi
