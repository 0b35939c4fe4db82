// The functions of the cloud library, under their exported names less "Nimbo_":
//
//     const OptionalText id = NIMBOSDKPINVOKE::Player_GetPlayerId(player);
//
// Each is looked up at its first call. A missing library or function raises an Error that names it, and the next call
// looks again. Texts, proxies, enumerations and truth values are written as such; a returned text is copied and freed.
// For sources of the bindings only: their headers do without it.
#pragma once
#include <atomic>
#include <concepts>
#include <cstdint>
#include <string>
#include <type_traits>

#include "CloudSdk/native/Proxy.h"
#include "CloudSdk/native/SWIGPendingException.h"
#include "Platform/cloud/Abi.h"

namespace Nimbo {

// ---- how the bindings write an argument of a native type ----

class TextArgument {  // it borrows the text
public:
    TextArgument(const char* text) : m_text(text) {}
    TextArgument(const std::string& text) : m_text(text.c_str()) {}
    TextArgument(const OptionalText& text) : m_text(text ? text->c_str() : nullptr) {}
    operator Abi::Text() const { return m_text; }

private:
    Abi::Text m_text;
};

class ObjectArgument {
public:
    ObjectArgument(const Proxy& proxy) : m_object(proxy.Handle()) {}
    ObjectArgument(Abi::Object object) : m_object(object) {}
    operator Abi::Object() const { return m_object; }

private:
    Abi::Object m_object;
};

class IntArgument {
public:
    IntArgument(std::int32_t value) : m_value(value) {}
    template <class Enumeration>
    requires std::is_enum_v<Enumeration> IntArgument(Enumeration value) : m_value(static_cast<Abi::Int>(value)) {}
    operator Abi::Int() const { return m_value; }

private:
    Abi::Int m_value;
};

template <class Native, class Plain>
class PlainArgument {
public:
    PlainArgument(std::same_as<Plain> auto value) : m_value(static_cast<Native>(value)) {}
    operator Native() const { return m_value; }

private:
    Native m_value;
};

// Only for their results' types: how each native type is written. The last one is for the others, which stay as they
// are.
TextArgument ArgumentFor(Abi::Text);
ObjectArgument ArgumentFor(Abi::Object);
IntArgument ArgumentFor(Abi::Int);
PlainArgument<Abi::Bool, bool> ArgumentFor(Abi::Bool);
PlainArgument<Abi::Byte, std::uint8_t> ArgumentFor(Abi::Byte);
template <class Native>
Native ArgumentFor(Native);

// ---- a function of the library ----

// Loads the library at the first call and registers what it calls back.
void* FindFunction(const char* name);
OptionalText TakeText(Abi::NewText text);  // and frees it
void DropPendingError(const char* entry);  // logs it

// Checked: what the library reports during the call is raised after it. Without that, a report is a fault of the
// library. It is logged and dropped: left pending, it would be raised by some later call that has nothing to do with
// it.
template <class Result, class... Arguments, bool Checked>
class Entry<Result(Arguments...) noexcept, Checked> {
public:
    constexpr explicit Entry(const char* name) : m_name(name) {}

    auto operator()(decltype(ArgumentFor(Arguments()))... arguments) const {
        const Function function = Find();
        if constexpr (std::is_void_v<Result>) {
            function(arguments...);
            Settle();
        } else {
            auto result = Take(function(arguments...));
            Settle();
            return result;
        }
    }

private:
    using Function = Result (*)(Arguments...) noexcept;

    Function Find() const {
        Function function = m_function;
        if (!function) m_function = function = reinterpret_cast<Function>(FindFunction(m_name));
        return function;
    }

    auto Take(auto result) const {
        if constexpr (std::is_same_v<Result, Abi::NewText>)
            return TakeText(result);
        else if constexpr (std::is_same_v<Result, Abi::NewObject>)
            return Created{result, m_name};
        else if constexpr (std::is_same_v<Result, Abi::Bool>)
            return result != Abi::Bool::No;
        else if constexpr (std::is_same_v<Result, Abi::Byte>)
            return static_cast<std::uint8_t>(result);
        else
            return result;
    }

    void Settle() const {
        if constexpr (!Checked)
            DropPendingError(m_name);
        else if constexpr (!std::is_same_v<Result, Abi::NewObject>)  // the proxy takes a new object, then raises
            SWIGPendingException::Raise();
    }

    const char* m_name;
    mutable std::atomic<Function> m_function = nullptr;
};

namespace NIMBOSDKPINVOKE {

inline constexpr char LibName[] = "NIMBOSDK";

#define ENTRY(name, ...) inline constinit const Entry<decltype(Abi::Nimbo_##name), false> name("Nimbo_" #name);
#define CHECKED(name, ...) inline constinit const Entry<decltype(Abi::Nimbo_##name), true> name("Nimbo_" #name);
#include "Platform/cloud/Entries.def"
#undef ENTRY
#undef CHECKED

}  // namespace NIMBOSDKPINVOKE
}  // namespace Nimbo
