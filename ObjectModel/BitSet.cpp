/*
 * Bit i lies in word i / 64 at place i % 64, and the bits of the last word past the size are kept
 * clear. Allocate, equality, the hash and growth rely on that, so whatever fills words or changes
 * the size ends in or passes through MaskTail. Insert grows before it shifts, and RemoveAt shrinks
 * after it.
 */
#include "ObjectModel/BitSet.h"

#include <algorithm>

namespace Korrin::ObjectModel {

std::uint8_t BitSet::GetAlignedPair(std::int32_t cell) const {
    // Cell 33 is in word 1, at bits 2 and 3.
    return static_cast<std::uint8_t>(m_bits[Index(cell / 32)] >> (cell % 32 * 2) & 3);
}

void BitSet::SetAlignedPair(std::int32_t cell, std::uint8_t twoBits) {
    const int shift = cell % 32 * 2;
    std::uint64_t& word = m_bits[Index(cell / 32)];
    word = (word & ~(std::uint64_t{3} << shift)) | std::uint64_t{twoBits & 3u} << shift;
}

void BitSet::SetPattern64(std::uint64_t pattern) {
    std::ranges::fill(m_bits, pattern);
    MaskTail();
}

void BitSet::Resize(std::int32_t size) {
    // Rounds up: 64 bits take one word, 65 take two.
    m_bits.resize((Index(size) + 63) / 64);
    m_size = size;
    MaskTail();
}

void BitSet::MaskTail() {
    // A multiple of 64 has no tail, and size 0 has no last word to touch. For size 70 the mask
    // keeps the low 6 bits.
    if (m_size % 64 != 0) m_bits.back() &= (std::uint64_t{1} << (m_size % 64)) - 1;
}

std::int32_t BitSet::Allocate() {
    const auto free = std::ranges::find_if(m_bits, [](std::uint64_t word) { return ~word != 0; });
    // The clear tail counts as free: with 70 bits all set, the answer is 64 + 6 = 70, which is the
    // size, and the row grows by one.
    const std::int32_t index =
        free == m_bits.end() ? m_size : static_cast<std::int32_t>(free - m_bits.begin()) * 64 + std::countr_one(*free);
    if (index >= m_size) Resize(index + 1);
    Set(index);
    return index;
}

void BitSet::Insert(std::int32_t index, bool isSet) {
    Resize(m_size + 1);
    const std::size_t first = Index(index / 64);
    const std::uint64_t below = (std::uint64_t{1} << (index % 64)) - 1;
    const std::uint64_t word = m_bits[first];
    // Inserting a set bit at 1 into 101 keeps the lowest 1, moves the upper 1 to place 3 and gives
    // 1011.
    m_bits[first] = (word & below) | (word & ~below) << 1 | std::uint64_t{isSet} << (index % 64);
    // The top bit falls out of the shift and becomes the lowest bit of the next word.
    std::uint64_t carried = word >> 63;
    for (std::size_t i = first + 1; i < m_bits.size(); ++i) {
        const std::uint64_t next = m_bits[i] >> 63;
        m_bits[i] = m_bits[i] << 1 | carried;
        carried = next;
    }
}

void BitSet::RemoveAt(std::int32_t index) {
    const std::size_t first = Index(index / 64);
    const std::uint64_t below = (std::uint64_t{1} << (index % 64)) - 1;
    const std::uint64_t word = m_bits[first];
    m_bits[first] = (word & below) | (word >> 1 & ~below);
    for (std::size_t i = first + 1; i < m_bits.size(); ++i) {
        // The shift of the word before has cleared its top place, so the lowest bit of this word
        // can be put there.
        m_bits[i - 1] |= m_bits[i] << 63;
        m_bits[i] >>= 1;
    }
    Resize(m_size - 1);
}

std::int32_t BitSet::GetHashCode() const {
    std::uint32_t hash = 0xce6e899a;
    for (const std::uint64_t word : m_bits) hash = (hash + static_cast<std::uint32_t>(word ^ word >> 32)) * 0xa5555529;
    // The size tells apart rows with the same words, such as 3 and 5 clear bits.
    return static_cast<std::int32_t>(hash + static_cast<std::uint32_t>(m_size));
}

std::string BitSet::ToString() const {
    std::string text;
    // Five bits give two digits; the places past the size read as 0.
    for (std::int32_t at = 0; at < m_size; at += 4)
        text += "0123456789abcdef"[m_bits[Index(at / 64)] >> (at % 64) & 15];
    return text;
}

}  // namespace Korrin::ObjectModel
