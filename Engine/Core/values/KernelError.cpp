#include "Engine/Core/values/KernelError.h"

#include <cstdint>

namespace Korrin::Engine::Core::KernelErrorCodec {

static constexpr std::uint32_t StatusField = 1;

static void AppendNumber(std::string& out, std::uint32_t value, int bytes) {
    for (int i = 0; i < bytes; ++i) out += static_cast<char>(value >> 8 * i);
}

static std::uint32_t ReadNumber(std::span<const std::uint8_t> bytes) {
    std::uint32_t value = 0;
    for (std::size_t i = bytes.size(); i-- > 0;) value = value << 8 | bytes[i];
    return value;
}

void Write(std::string& out, const KernelError& error) {
    if (!error.Status) return;
    AppendNumber(out, StatusField, 2);
    AppendNumber(out, 4, 2);
    AppendNumber(out, static_cast<std::uint32_t>(*error.Status), 4);
}

bool ReadAppend(ByteView fields, KernelError& error) {
    std::span<const std::uint8_t> rest = fields;
    while (rest.size() >= 4) {
        const std::uint32_t id = ReadNumber(rest.first(2));
        const std::size_t length = ReadNumber(rest.subspan(2, 2));
        rest = rest.subspan(4);
        if (length > rest.size()) break;
        if (id == StatusField) {
            if (length < 4) return false;
            error.Status = static_cast<Status>(ReadNumber(rest.first(4)));
        }
        rest = rest.subspan(length);
    }
    return true;
}

}  // namespace Korrin::Engine::Core::KernelErrorCodec
