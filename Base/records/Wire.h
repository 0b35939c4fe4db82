// The bytes of Protocol Buffers: numbers of variable length, texts and records with their length in front.
//
// Only record tables and the codec use these classes; see RecordTable.h and Codec.h.
#pragma once
#include <algorithm>
#include <bit>
#include <cstdint>
#include <cstring>
#include <memory>
#include <span>
#include <string_view>

#include "Base/Bytes.h"
#include "Base/Errors.h"

namespace Korrin::Records {

// The window of a writer is full.
struct NoRoom : Failure {
    NoRoom() : Failure("message does not fit") {}
};
// The bytes of a message end inside one of its fields: more may follow.
struct EndOfBytes : FormatError {
    EndOfBytes() : FormatError("message ends inside a field") {}
};

static_assert(std::endian::native == std::endian::little, "numbers of fixed length are copied as they are");

// How the value behind a key is laid out.
enum class WireType : std::uint32_t { Varint = 0, Fixed64 = 1, Counted = 2, Group = 3, EndGroup = 4, Fixed32 = 5 };

// What stands in front of every field.
constexpr std::uint64_t Key(std::uint32_t tag, WireType type) {
    return std::uint64_t{tag} << 3 | static_cast<std::uint32_t>(type);
}

// Writes backwards, from the last byte of a message to its first: the length of a nested record stands in front of it
// and is known only when the record is written. So one pass is enough and nothing is measured beforehand.
class Writer {
public:
    // Writes to the end of `window`; raises NoRoom when that is full.
    explicit Writer(std::span<std::uint8_t> window)
        : m_begin(window.data()), m_at(m_begin + window.size()), m_end(m_at), m_grows(false) {}
    // Writes to memory of its own, which grows.
    Writer() = default;

    std::size_t Size() const { return static_cast<std::size_t>(m_end - m_at); }
    std::string_view Written() const { return {reinterpret_cast<const char*>(m_at), Size()}; }

    template <class R>
    void Record(const R& record);  // by its table

    // Inlined everywhere: the keys in front of the fields are constants.
    [[gnu::always_inline]] void Varint(std::uint64_t value) {
        if (value < 128)
            *Room(1) = static_cast<std::uint8_t>(value);
        else
            LongVarint(value);
    }
    void Bytes(std::string_view bytes) {
        if (!bytes.empty()) std::memcpy(Room(bytes.size()), bytes.data(), bytes.size());
    }
    template <class T>
    void Fixed(T value) {
        std::memcpy(Room(sizeof value), &value, sizeof value);
    }

private:
    std::uint8_t* Room(std::size_t count) {
        if (count > static_cast<std::size_t>(m_at - m_begin)) [[unlikely]]
            Grow(count);
        return m_at -= count;
    }
    void LongVarint(std::uint64_t value);
    void Grow(std::size_t count);

    std::uint8_t* m_begin = nullptr;
    std::uint8_t* m_at = nullptr;  // the first byte written so far
    std::uint8_t* m_end = nullptr;
    bool m_grows = true;
    std::unique_ptr<std::uint8_t[]> m_own;
};

// Reads the fields of one record. No length is believed before it is compared with what is left.
class Reader {
public:
    explicit Reader(ByteView bytes) : m_at(bytes.data()), m_end(m_at + bytes.size()) {}

    bool AtEnd() const { return m_at == m_end; }
    std::string_view Rest() const { return {reinterpret_cast<const char*>(m_at), Left()}; }

    template <class R>
    void Record(R& record);  // by its table; merges into what the record holds

    std::uint64_t Varint() {
        if (m_at != m_end && *m_at < 128) return *m_at++;
        return LongVarint();
    }
    template <class T>
    T Fixed() {
        T value;
        std::memcpy(&value, Take(sizeof value), sizeof value);
        return value;
    }
    // What stands behind its length: a text, a packed list or a record inside this one.
    Reader Counted() {
        const std::uint64_t size = Varint();
        const std::uint8_t* begin = Take(size);
        if (m_depth == MaxDepth) [[unlikely]]
            RaiseTooDeep();
        return {begin, begin + size, m_depth + 1};
    }
    // Passes over the value behind `key`.
    void Skip(std::uint64_t key);
    // How many elements of a list follow, the one whose key was just read included.
    std::size_t CountElements(std::uint64_t key) const;

private:
    static constexpr int MaxDepth = 100;

    Reader(const std::uint8_t* begin, const std::uint8_t* end, int depth) : m_at(begin), m_end(end), m_depth(depth) {}

    std::size_t Left() const { return static_cast<std::size_t>(m_end - m_at); }
    const std::uint8_t* Take(std::uint64_t count) {
        if (count > Left()) [[unlikely]]
            RaiseEnd();
        m_at += count;
        return m_at - count;
    }
    std::uint64_t LongVarint();
    void SkipValue(std::uint64_t key, int depth);
    [[noreturn]] void RaiseEnd() const;
    [[noreturn]] static void RaiseTooDeep();

    const std::uint8_t* m_at;
    const std::uint8_t* m_end;
    int m_depth = 0;  // of nested records
};

}  // namespace Korrin::Records
