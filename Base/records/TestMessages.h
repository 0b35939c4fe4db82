// For tests: messages of the official classes with random contents, and bytes as text.
#pragma once
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/message.h>

#include <cstdint>
#include <random>
#include <string>
#include <string_view>

namespace Korrin::Records {

inline std::string Hex(std::string_view bytes) {
    std::string text;
    for (const char byte : bytes) {
        constexpr char digits[] = "0123456789abcdef";
        if (!text.empty()) text += ' ';
        text += {digits[static_cast<std::uint8_t>(byte) >> 4], digits[byte & 15]};
    }
    return text;
}
inline std::string Unhex(std::string_view text) {
    std::string bytes;
    for (std::size_t at = 0; at < text.size(); at += 3)
        bytes += static_cast<char>(std::stoi(std::string(text.substr(at, 2)), nullptr, 16));
    return bytes;
}

class Chance {
public:
    explicit Chance(unsigned seed) : m_random(seed) {}

    std::uint64_t Below(std::uint64_t limit) { return m_random() % limit; }
    std::uint64_t Bits() { return m_random() >> Below(64); }
    std::string Bytes() {
        std::string bytes(Below(4) == 0 ? Below(300) : Below(8), 0);
        for (char& byte : bytes) byte = static_cast<char>(' ' + Below(95));
        return bytes;
    }

    // Gives the field a value: adds one when it is repeated.
    void Set(google::protobuf::Message& message, const google::protobuf::FieldDescriptor* field) {
        const auto& all = *message.GetReflection();
        const auto set = [&](auto one, auto another, auto value) {
            if (field->is_repeated())
                (all.*another)(&message, field, value);
            else
                (all.*one)(&message, field, value);
        };
        using R = google::protobuf::Reflection;
        using F = google::protobuf::FieldDescriptor;
        switch (field->cpp_type()) {
            case F::CPPTYPE_INT32:
                set(&R::SetInt32, &R::AddInt32, static_cast<std::int32_t>(Bits()));
                break;
            case F::CPPTYPE_INT64:
                set(&R::SetInt64, &R::AddInt64, static_cast<std::int64_t>(Bits()));
                break;
            case F::CPPTYPE_UINT32:
                set(&R::SetUInt32, &R::AddUInt32, static_cast<std::uint32_t>(Bits()));
                break;
            case F::CPPTYPE_UINT64:
                set(&R::SetUInt64, &R::AddUInt64, Bits());
                break;
            case F::CPPTYPE_FLOAT:
                set(&R::SetFloat, &R::AddFloat, static_cast<float>(Bits()) / 7);
                break;
            case F::CPPTYPE_DOUBLE:
                set(&R::SetDouble, &R::AddDouble, static_cast<double>(Bits()) / 7);
                break;
            case F::CPPTYPE_BOOL:
                set(&R::SetBool, &R::AddBool, Below(2) == 1);
                break;
            case F::CPPTYPE_ENUM: {
                const auto& members = *field->enum_type();
                all.SetEnum(&message, field, members.value(static_cast<int>(Below(members.value_count()))));
                break;
            }
            case F::CPPTYPE_STRING:
                set(&R::SetString, &R::AddString, Bytes());
                break;
            case F::CPPTYPE_MESSAGE:
                Fill(field->is_repeated() ? *all.AddMessage(&message, field) : *all.MutableMessage(&message, field));
        }
    }
    void Fill(google::protobuf::Message& message) {
        const auto& type = *message.GetDescriptor();
        for (int i = 0; i != type.field_count(); ++i) {
            const bool always = type.field(i)->is_required() || type.options().map_entry();
            const std::uint64_t times = always ? 1 : Below(type.field(i)->is_repeated() ? 5 : 2);
            for (std::uint64_t n = 0; n != times; ++n) Set(message, type.field(i));
        }
    }

private:
    std::mt19937_64 m_random;
};

}  // namespace Korrin::Records
