// The functions that the library calls with its answers, one for each kind of them. A service hands them over when it
// is made:
//
//     TosDialog_director_connect(*this, Receive<InitSuccessCallback>, Receive<DialogDismissedCallback>, ...);
#pragma once
#include <concepts>
#include <exception>
#include <memory>
#include <string_view>
#include <type_traits>

#include "Base/Errors.h"
#include "CloudSdk/native/FromNative.h"
#include "CloudSdk/native/NIMBOSDKPINVOKE.h"
#include "CloudSdk/native/Service.h"
#include "CloudSdk/native/SwigTypeExtensions.h"

namespace Nimbo {

// An answer on its way to the handler. It keeps the call, and with it the service, until the library is back from it.
class Answering {
public:
    // Finds no call, and says so in the log, when the service was disposed or the call has had its last answer.
    Answering(Abi::CallId id, std::string_view className);
    ~Answering();
    Answering(const Answering&) = delete;

    const AsyncCallInfo* Call() const { return m_call.get(); }
    // Once the handler is back, also when it fails. False when another answer does so already.
    bool EndCall();

private:
    void LogIgnored() const;

    const Abi::CallId m_id;
    const std::string_view m_className;
    std::shared_ptr<const AsyncCallInfo> m_call;
    bool m_endsCall = false;
};

// A handler that takes a record by reference looks at the library's own; one that takes it by value gets a copy to
// keep. Containers are always copied.
template <class Parameter, class Native>
auto ForHandler(Native value) {
    using Value = std::remove_cvref_t<Parameter>;
    if constexpr (HasNative<Value>) {
        return ToPlain(typename NativeFor<Value>::Type(value));
    } else if constexpr (std::derived_from<Value, Proxy> && !std::is_reference_v<Parameter>) {
        const Value view(value);
        return Value(view);
    } else {
        return FromNative<Value>(value);
    }
}
template <KindName Name, class Result, class... Parameters, Answers HowMany, class... Native>
Result Run(const Callback<Name, Result(Parameters...), HowMany>& handler, Native... values) {
    return handler(ForHandler<Parameters>(values)...);
}

inline Abi::Bool Reply(std::same_as<bool> auto value) { return value ? Abi::Bool::Yes : Abi::Bool::No; }
Abi::NewText Reply(const OptionalText& text);  // the library frees it

// No exception enters the library. One is logged, and a question is then answered with nothing.
template <class Kind, class Result, class... Native>
Result Receive(Abi::CallId id, Native... values) noexcept {
    constexpr bool carriesData = ((std::is_same_v<Native, Abi::Text> || std::is_same_v<Native, Abi::Object>) || ...);

    Answering answering(id, Kind::ClassName);
    if (!answering.Call()) {
        if constexpr (std::is_same_v<Result, Abi::NewText>) return Reply("");
        return Result();
    }
    try {
        const Kind& handler = answering.Call()->template GetHandler<Kind>();
        if (Kind::EndsCall && !answering.EndCall()) return Result();
        if constexpr (carriesData) SWIGPendingException::Raise();
        if constexpr (std::is_void_v<Result>)
            Run(handler, values...);
        else
            return Reply(Run(handler, values...));
    } catch (...) {
        Korrin::LogEscaped(Kind::Name, std::current_exception());
    }
    return Result();
}

}  // namespace Nimbo
