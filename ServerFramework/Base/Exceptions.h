// Errors on their way to a peer: what a service answers when a query fails.
//
// An error travels with the name of its type and its text. A few types also have fields of their own, and arrive as
// what they were; each of them stands in a fixed table, and a name from the wire is never anything but a key to it:
//
//     // KernelError.cpp
//     const ServerFramework::TransportedType kernelError(
//         std::in_place_type<KernelError>, "Korrin.Engine.Kernel.Util.KernelError", "Korrin.Engine.Core, ...",
//         KernelErrorCodec::Write, KernelErrorCodec::ReadAppend);
//
// Every other error arrives as a TransportedError.
#pragma once
#include <concepts>
#include <exception>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <utility>

#include "Base/Bytes.h"
#include "Base/Errors.h"

namespace ServerFramework {

// An error that the peer had, of a type that we know nothing about.
struct TransportedError : Korrin::Failure {
    static constexpr std::string_view BaseType = "System.Exception";

    explicit TransportedError(const std::string& message, std::string typeName = std::string(BaseType),
                              std::string trace = {})
        : Failure(message), type(std::move(typeName)), stackTrace(std::move(trace)) {}

    std::string type;        // its name in the peer's program
    std::string stackTrace;  // empty unless the peer told
};

// A row of the table. It is a constant of the whole program, made before main() begins.
class TransportedType {
public:
    // `write` appends the fields of the error, and `readAppend` takes them from those of the whole record: it answers
    // false when one is cut short. Both are in MiniBuf's form; the ids from 0xFF00 on are taken.
    template <std::derived_from<Korrin::Failure> E>
    TransportedType(std::in_place_type_t<E>, std::string_view name, std::string_view module,
                    std::type_identity_t<void (*)(std::string& out, const E& error)> write,
                    std::type_identity_t<bool (*)(Korrin::ByteView fields, E& error)> readAppend)
        : TransportedType(typeid(E), name, module) {
        m_write = [write](std::string& out, const std::exception& error) { write(out, static_cast<const E&>(error)); };
        m_read = [readAppend](const std::optional<std::string>& message,
                              Korrin::ByteView fields) -> std::exception_ptr {
            E error;
            if (message) static_cast<Korrin::Failure&>(error) = Korrin::Failure(*message);
            return readAppend(fields, error) ? std::make_exception_ptr(error) : nullptr;
        };
    }
    TransportedType(const TransportedType&) = delete;

private:
    friend class ExceptionCodec;
    TransportedType(std::type_index type, std::string_view name, std::string_view module);

    std::type_index m_type;
    std::string_view m_name;    // with its namespaces
    std::string_view m_module;  // where the peer's program finds it
    std::function<void(std::string& out, const std::exception& error)> m_write;
    // None when a field is cut short. Without a message the error keeps that of a new one.
    std::function<std::exception_ptr(const std::optional<std::string>& message, Korrin::ByteView fields)> m_read;
};

class ExceptionCodec {
public:
    // Appends the record of an error, which is not none. False when a text of it is too long; what was appended then
    // means nothing.
    static bool Write(std::string& out, const std::exception_ptr& error);
    // An empty payload is no error, and gives none. False only when a known type finds a field of its own cut short.
    static bool Read(Korrin::ByteView payload, std::exception_ptr& error);
};

// The name of an error's type without its namespaces, for the log.
std::string ShortTypeName(const std::exception_ptr& error);

}  // namespace ServerFramework
