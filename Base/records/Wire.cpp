#include "Base/records/Wire.h"

namespace Korrin::Records {

void Writer::LongVarint(std::uint64_t value) {
    std::uint8_t* to = Room((static_cast<std::size_t>(std::bit_width(value)) + 6) / 7);
    for (; value > 127; value >>= 7) *to++ = static_cast<std::uint8_t>(value | 128);
    *to = static_cast<std::uint8_t>(value);
}

void Writer::Grow(std::size_t count) {
    if (!m_grows) throw NoRoom();
    const std::size_t written = Size();
    const std::size_t capacity = std::max<std::size_t>(256, 2 * (written + count));
    auto larger = std::make_unique_for_overwrite<std::uint8_t[]>(capacity);
    if (written != 0) std::memcpy(larger.get() + capacity - written, m_at, written);
    m_own = std::move(larger);
    m_begin = m_own.get();
    m_end = m_begin + capacity;
    m_at = m_end - written;
}

std::uint64_t Reader::LongVarint() {
    std::uint64_t value = 0;
    for (int shift = 0; shift < 70; shift += 7) {
        const std::uint8_t byte = *Take(1);
        value |= std::uint64_t{byte & 127u} << shift;
        if (byte < 128) return value;
    }
    throw FormatError("number of more than ten bytes");
}

void Reader::Skip(std::uint64_t key) { SkipValue(key, m_depth); }

void Reader::SkipValue(std::uint64_t key, int depth) {
    if (key >> 3 == 0 || key >> 32 != 0) throw FormatError("impossible field number");
    switch (static_cast<WireType>(key & 7)) {
        case WireType::Varint:
            Varint();
            return;
        case WireType::Fixed64:
            Take(8);
            return;
        case WireType::Counted:
            Take(Varint());
            return;
        case WireType::Fixed32:
            Take(4);
            return;
        case WireType::Group:
            if (depth == MaxDepth) RaiseTooDeep();
            for (std::uint64_t inner = Varint(); inner != key + 1; inner = Varint()) SkipValue(inner, depth + 1);
            return;
        case WireType::EndGroup:
            throw FormatError("end of a group that did not begin");
    }
    throw FormatError("unknown wire type");
}

std::size_t Reader::CountElements(std::uint64_t key) const {
    Reader ahead = *this;
    std::size_t count = 0;
    try {
        do {
            ahead.Counted();
            ++count;
        } while (!ahead.AtEnd() && ahead.Varint() == key);
    } catch (const FormatError&) {  // whoever reads the elements meets it too
    }
    return count;
}

// What stands inside the message came whole, so a field that runs past its end is wrong. At the top, more may follow.
void Reader::RaiseEnd() const {
    if (m_depth != 0) throw FormatError("field runs past the end of its record");
    throw EndOfBytes();
}

void Reader::RaiseTooDeep() { throw FormatError("records nested too deep"); }

}  // namespace Korrin::Records
