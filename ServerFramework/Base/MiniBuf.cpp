/*
 * Reads and writes the basic parts of MiniBuf: fields, 16 and 32 bit numbers, and texts. Reading
 * cuts pieces off the front of a Payload, which shrinks with each piece and hands its nesting
 * depth on to it. Writing appends to a string, and a length is filled in once the value behind it
 * is complete.
 */
#include "ServerFramework/Base/MiniBuf.h"

#include "ServerFramework/Base/Pack.h"

namespace ServerFramework::MiniBuf {

// Assigning a ByteView builds a new Payload with depth 0, so the depth is saved first and put back
// into both parts. Without that, nested lists would never reach MaxDepth. When too few bytes are
// left, nothing changes.
bool Payload::Take(std::size_t length, Payload& part) {
    if (length > size()) return false;
    const int depth = m_depth;
    const Korrin::ByteView all = *this;
    part = Korrin::ByteView(all.first(length));
    part.m_depth = depth;
    *this = Korrin::ByteView(all.subspan(length));
    m_depth = depth;
    return true;
}

bool Payload::TakeNumber(std::uint16_t& value) {
    Payload number;
    return Take(2, number) && UInt16Codec::Read(number, value);
}

bool Payload::TakeElement(Payload& element) {
    std::uint16_t length = 0;
    if (!TakeNumber(length) || !Take(length, element)) return false;
    // The element has inherited the depth of its list and stands one deeper: depth 16 still
    // passes, 17 does not.
    return ++element.m_depth <= MaxDepth;
}

bool ReadField(Payload& record, std::uint16_t& id, Payload& payload) {
    std::uint16_t length = 0;
    payload = {};
    id = 0;
    // Asking for 4 bytes first keeps `id` at 0 when not even the header is whole. If only the
    // payload is short, `id` is already set and the header consumed.
    return record.size() >= 4 && record.TakeNumber(id) && record.TakeNumber(length) && record.Take(length, payload);
}

bool Detail::FillLength(std::string& out, std::size_t hole) {
    // The two bytes of the length itself don't count: with the hole at 3 and 9 bytes in all, 4 is
    // written.
    const std::size_t length = out.size() - hole - 2;
    if (length > std::numeric_limits<std::uint16_t>::max()) return false;
    out[hole] = static_cast<char>(length);
    out[hole + 1] = static_cast<char>(length >> 8);
    return true;
}

template <class T>
static bool WriteNumber(std::string& out, T value) {
    // The bytes go out as they lie in memory, which is the lowest-first order of the format on a
    // little-endian machine.
    out.append(reinterpret_cast<const char*>(&value), sizeof value);
    return true;
}
template <class T>
static bool ReadNumber(const Payload& payload, T& value) {
    // A longer payload is accepted, and the bytes beyond the number are ignored.
    const bool whole = payload.size() >= sizeof value;
    value = whole ? Pack::Read<T>(payload, 0) : T{};
    return whole;
}

bool UInt16Codec::Write(std::string& out, std::uint16_t value) { return WriteNumber(out, value); }
bool UInt16Codec::Read(const Payload& payload, std::uint16_t& value) { return ReadNumber(payload, value); }
bool UInt32Codec::Write(std::string& out, std::uint32_t value) { return WriteNumber(out, value); }
bool UInt32Codec::Read(const Payload& payload, std::uint32_t& value) { return ReadNumber(payload, value); }

// What the first byte of a character says about those behind it.
struct CharacterStart {
    std::size_t length = 0;                // 0: no character starts so
    std::uint8_t low = 0x80, high = 0xBF;  // the limits of the second byte
};
static CharacterStart StartOf(std::uint8_t first) {
    if (first < 0x80) return {1};
    // 0x80 to 0xBF only continue a character, 0xC0 and 0xC1 could only begin a form longer than
    // needed, and above 0xF4 lies nothing in Unicode.
    if (first < 0xC2 || first > 0xF4) return {};
    if (first < 0xE0) return {2};
    // After 0xE0 a second byte below 0xA0 would be a longer form than needed; after 0xED one above
    // 0x9F would give a surrogate.
    if (first < 0xF0) return {3, std::uint8_t(first == 0xE0 ? 0xA0 : 0x80), std::uint8_t(first == 0xED ? 0x9F : 0xBF)};
    return {4, std::uint8_t(first == 0xF0 ? 0x90 : 0x80), std::uint8_t(first == 0xF4 ? 0x8F : 0xBF)};
}

bool StringCodec::Write(std::string& out, std::string_view text) {
    out += text;
    return true;
}
bool StringCodec::Read(const Payload& payload, std::string& text) {
    text.clear();
    for (std::string_view rest = payload.Text(); !rest.empty();) {
        auto [length, low, high] = StartOf(static_cast<std::uint8_t>(rest[0]));
        std::size_t good = 1;
        for (; good < length && good < rest.size(); ++good) {
            const auto byte = static_cast<std::uint8_t>(rest[good]);
            if (byte < low || byte > high) break;
            // Only the second byte has narrowed limits; those behind it may be anything from 0x80
            // to 0xBF.
            low = 0x80, high = 0xBF;
        }
        // An incomplete character becomes one sign, and reading resumes at the byte that broke it:
        // E2 82 'x' gives a sign and then "x". A byte that starts nothing has length 0, so it
        // never equals `good` and is replaced alone.
        text += good == length ? rest.substr(0, length) : "\xEF\xBF\xBD";
        rest.remove_prefix(good);
    }
    return true;
}

}  // namespace ServerFramework::MiniBuf
