// What a caller of the bindings gives for each kind of answer: any function of that signature.
//
//     using ErrorCallback = Callback<"TosDialog.ErrorCallback", void(ErrorCode errorCode, const std::string& message)>;
//
// Each kind is a type of its own, also where two have the same signature: that is how an answer finds its handler.
#pragma once
#include <algorithm>
#include <concepts>
#include <cstddef>
#include <functional>
#include <string_view>
#include <type_traits>
#include <utility>

namespace Nimbo {

// A text as the argument of a template.
template <std::size_t Size>
struct KindName {
    constexpr KindName(const char (&name)[Size]) { std::copy_n(name, Size, text); }
    char text[Size];
};

enum class Answers {
    One,   // and the call has ended
    Many,  // progress, questions, and whatever is reported until the handler is replaced
};

template <KindName TheName, class Signature, Answers HowMany = Answers::One>
class Callback;

template <KindName TheName, class Result, class... Values, Answers HowMany>
class Callback<TheName, Result(Values...), HowMany> {
public:
    static constexpr std::string_view Name = TheName.text;
    static constexpr std::string_view ClassName = Name.substr(0, Name.rfind('.'));
    static constexpr bool EndsCall = HowMany == Answers::One;

    Callback() = default;  // none
    Callback(std::nullptr_t) {}
    template <class Function>
    requires(!std::same_as<Function, Callback> && std::is_invocable_r_v<Result, Function&, Values...>)
        Callback(Function function) {
        if constexpr (requires { function.operator bool(); })
            if (!function) return;  // an empty callback of another kind is none here either
        m_function = std::move(function);
    }

    explicit operator bool() const { return static_cast<bool>(m_function); }
    Result operator()(Values... values) const { return m_function(std::forward<Values>(values)...); }

private:
    std::function<Result(Values...)> m_function;
};

}  // namespace Nimbo
