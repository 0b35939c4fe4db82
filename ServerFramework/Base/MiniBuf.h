// MiniBuf: the tagged form of the few records that cross the wire outside Protocol Buffers, errors above all.
//
//     field     id, length of the payload, payload
//     record    its fields, one after the other, to the end of the payload that it stands in
//     list      number of elements, and each with its length in front
//
// Ids, lengths and numbers of elements have 16 bits, lowest byte first. Readers pass over ids that they don't know, so
// that a record may get new fields.
//
// A codec is a type with two functions, as those below. Write appends to `out`; when it answers false, what it appended
// means nothing. Read answers false when the payload is cut short.
#pragma once
#include <cstdint>
#include <limits>
#include <string>
#include <vector>

#include "Base/Bytes.h"

namespace ServerFramework::MiniBuf {

// Bytes to read. They know in how many lists they stand: a peer can't nest them without end.
class Payload : public Korrin::ByteView {
public:
    Payload() = default;
    Payload(Korrin::ByteView bytes) : ByteView(bytes) {}

    // Cuts this many bytes off the front. False when there are fewer.
    bool Take(std::size_t length, Payload& part);
    bool TakeNumber(std::uint16_t& value);
    // The same for an element of a list. False also when it stands in more than MaxDepth lists.
    bool TakeElement(Payload& element);

private:
    static constexpr int MaxDepth = 16;
    int m_depth = 0;
};

struct UInt16Codec {
    static bool Write(std::string& out, std::uint16_t value);
    static bool Read(const Payload& payload, std::uint16_t& value);  // 0 when it is cut short
};
struct UInt32Codec {
    static bool Write(std::string& out, std::uint32_t value);
    static bool Read(const Payload& payload, std::uint32_t& value);  // 0 when it is cut short
};
// UTF-8 that fills its payload. Reading replaces what is no UTF-8 by U+FFFD.
struct StringCodec {
    static bool Write(std::string& out, std::string_view text);
    static bool Read(const Payload& payload, std::string& text);
};

// Cuts a field off the front of a record. False when no whole field is left; the payload is then empty.
bool ReadField(Payload& record, std::uint16_t& id, Payload& payload);

namespace Detail {
// Writes how much stands behind the two bytes at `hole` into them. False when that is too much.
bool FillLength(std::string& out, std::size_t hole);
}  // namespace Detail

// ---- with the codec of a value ----

// A value behind its length. False when it has more than 65535 bytes.
template <class Codec, class T>
bool WriteRLE(std::string& out, const T& value) {
    const std::size_t hole = out.size();
    out.append(2, '\0');
    return Codec::Write(out, value) && Detail::FillLength(out, hole);
}
template <class Codec, class T>
bool ReadRLE(Payload& list, T& value) {
    Payload element;
    return list.TakeElement(element) && Codec::Read(element, value);
}

template <class Codec, class T>
bool WriteField(std::string& out, std::uint16_t id, const T& value) {
    return UInt16Codec::Write(out, id) && WriteRLE<Codec>(out, value);
}

template <class Codec>
struct ListCodec {
    template <class T>
    static bool Write(std::string& out, const std::vector<T>& list) {
        if (list.size() > std::numeric_limits<std::uint16_t>::max()) return false;
        UInt16Codec::Write(out, static_cast<std::uint16_t>(list.size()));
        for (const T& element : list)
            if (!WriteRLE<Codec>(out, element)) return false;
        return true;
    }
    // Replaces the list. It grows with the elements that are there, whatever number the payload claims.
    template <class T>
    static bool Read(Payload payload, std::vector<T>& list) {
        list.clear();
        std::uint16_t count = 0;
        if (!payload.TakeNumber(count)) return false;
        for (; count != 0; --count)
            if (!ReadRLE<Codec>(payload, list.emplace_back())) return false;
        return true;
    }
};

}  // namespace ServerFramework::MiniBuf
