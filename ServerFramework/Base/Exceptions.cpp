#include "ServerFramework/Base/Exceptions.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <vector>

#include "Base/Text.h"
#include "ServerFramework/Base/MiniBuf.h"

namespace ServerFramework {

using Korrin::ByteView;
using MiniBuf::StringCodec;

enum Field : std::uint16_t { TypeName = 0xFF00, Message = 0xFF01, StackTrace = 0xFF02 };

static std::vector<const TransportedType*>& KnownTypes() {
    static std::vector<const TransportedType*> types;
    return types;
}

TransportedType::TransportedType(std::type_index type, std::string_view name, std::string_view module)
    : m_type(type), m_name(name), m_module(module) {
    KnownTypes().push_back(this);
}

// ---- writing ----

static bool WriteTexts(std::string& out, std::string_view type, std::string_view message, std::string_view trace) {
    return MiniBuf::WriteField<StringCodec>(out, TypeName, type) &&
           MiniBuf::WriteField<StringCodec>(out, Message, message) &&
           (Korrin::Trim(trace).empty() || MiniBuf::WriteField<StringCodec>(out, StackTrace, trace));
}

bool ExceptionCodec::Write(std::string& out, const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const TransportedError& passedOn) {
        return WriteTexts(out, passedOn.type, passedOn.what(), passedOn.stackTrace);
    } catch (const std::exception& known) {
        const auto row = std::ranges::find(KnownTypes(), typeid(known), &TransportedType::m_type);
        if (row == KnownTypes().end()) return WriteTexts(out, TransportedError::BaseType, known.what(), {});
        const std::string name = Korrin::FormatText("{0}, {1}", (*row)->m_name, (*row)->m_module);
        if (!WriteTexts(out, name, known.what(), {})) return false;
        (*row)->m_write(out, known);
        return true;
    } catch (...) {
        return WriteTexts(out, TransportedError::BaseType, Korrin::DescribeError(error), {});
    }
}

// ---- reading ----

struct Texts {
    std::optional<std::string> type, message, trace;
};

static Texts ReadTexts(MiniBuf::Payload record) {
    Texts texts;
    std::uint16_t id = 0;
    MiniBuf::Payload payload;
    while (MiniBuf::ReadField(record, id, payload)) {
        if (id == TypeName && !texts.type) StringCodec::Read(payload, texts.type.emplace());
        if (id == Message) StringCodec::Read(payload, texts.message.emplace());
        if (id == StackTrace) StringCodec::Read(payload, texts.trace.emplace());
    }
    return texts;
}

bool ExceptionCodec::Read(ByteView payload, std::exception_ptr& error) {
    error = nullptr;
    if (payload.empty()) return true;
    const Texts texts = ReadTexts(payload);
    std::string type = texts.type.value_or("");
    if (Korrin::Trim(type).empty()) type = TransportedError::BaseType;

    // Another release of the peer's program names another version of the module.
    const std::string_view name = Korrin::Trim(std::string_view(type).substr(0, type.find(',')));
    const auto row = std::ranges::find(KnownTypes(), name, &TransportedType::m_name);
    if (row == KnownTypes().end()) {
        const std::string message = texts.message.value_or("The peer gave no reason");
        error = std::make_exception_ptr(TransportedError(message, std::move(type), texts.trace.value_or("")));
        return true;
    }
    error = (*row)->m_read(texts.message, payload);
    return error != nullptr;
}

std::string ShortTypeName(const std::exception_ptr& error) {
    try {
        if (error) std::rethrow_exception(error);
        return {};
    } catch (...) {
        const std::type_info* type = abi::__cxa_current_exception_type();
        int status = 0;
        const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type->name(), nullptr, nullptr, &status),
                                                          std::free);
        const std::string_view full = name ? name.get() : type->name();
        return std::string(full.substr(full.rfind(':') + 1));
    }
}

}  // namespace ServerFramework
