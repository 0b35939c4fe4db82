// Numbers as they stand in packets: little-endian, signed ones in two's complement. And parts of a run of bytes.
//
// All of these raise OutOfRange when what they are asked for does not lie inside the bytes, so a length from outside
// can't lead past them.
#pragma once
#include <bit>
#include <cstdint>
#include <cstring>
#include <span>
#include <string>

#include "Base/Bytes.h"
#include "Base/Errors.h"

namespace ServerFramework {

namespace Detail {
[[noreturn]] void RaiseOutsideBytes(std::size_t offset, std::size_t count, std::size_t size);

inline void RequireInside(std::size_t offset, std::size_t count, std::size_t size) {
    if (offset > size || count > size - offset) [[unlikely]]
        RaiseOutsideBytes(offset, count, size);
}
}  // namespace Detail

// The bytes from `start` on, all of them or `length`. They borrow what they are cut from.
template <class Byte, std::size_t Extent>
std::span<Byte> Slice(std::span<Byte, Extent> bytes, std::size_t start, std::size_t length) {
    Detail::RequireInside(start, length, bytes.size());
    return bytes.subspan(start, length);
}
template <class Byte, std::size_t Extent>
std::span<Byte> Slice(std::span<Byte, Extent> bytes, std::size_t start) {
    Detail::RequireInside(start, 0, bytes.size());
    return bytes.subspan(start);
}

// A copy that owns its bytes.
inline std::string ToArray(Korrin::ByteView bytes) { return std::string(bytes.Text()); }

namespace Pack {

static_assert(std::endian::native == std::endian::little, "numbers are copied as they are");

template <class T>
T Read(Korrin::ByteView buffer, std::size_t offset) {
    Detail::RequireInside(offset, sizeof(T), buffer.size());
    T value;
    std::memcpy(&value, buffer.data() + offset, sizeof value);
    return value;
}
template <class T>
void Write(T value, std::span<std::uint8_t> buffer, std::size_t offset) {
    Detail::RequireInside(offset, sizeof value, buffer.size());
    std::memcpy(buffer.data() + offset, &value, sizeof value);
}

inline std::uint16_t ReadUInt16(Korrin::ByteView b, std::size_t offset = 0) { return Read<std::uint16_t>(b, offset); }
inline std::uint32_t ReadUInt32(Korrin::ByteView b, std::size_t offset = 0) { return Read<std::uint32_t>(b, offset); }
inline std::uint64_t ReadUInt64(Korrin::ByteView b, std::size_t offset = 0) { return Read<std::uint64_t>(b, offset); }
inline std::int16_t ReadInt16(Korrin::ByteView b, std::size_t offset = 0) { return Read<std::int16_t>(b, offset); }
inline std::int32_t ReadInt32(Korrin::ByteView b, std::size_t offset = 0) { return Read<std::int32_t>(b, offset); }
inline std::int64_t ReadInt64(Korrin::ByteView b, std::size_t offset = 0) { return Read<std::int64_t>(b, offset); }

using Window = std::span<std::uint8_t>;
inline void WriteUInt16(std::uint16_t value, Window to, std::size_t offset = 0) { Write(value, to, offset); }
inline void WriteUInt32(std::uint32_t value, Window to, std::size_t offset = 0) { Write(value, to, offset); }
inline void WriteUInt64(std::uint64_t value, Window to, std::size_t offset = 0) { Write(value, to, offset); }
inline void WriteInt16(std::int16_t value, Window to, std::size_t offset = 0) { Write(value, to, offset); }
inline void WriteInt32(std::int32_t value, Window to, std::size_t offset = 0) { Write(value, to, offset); }
inline void WriteInt64(std::int64_t value, Window to, std::size_t offset = 0) { Write(value, to, offset); }

}  // namespace Pack

}  // namespace ServerFramework
