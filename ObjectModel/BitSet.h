// A growable row of bits that works a word at a time. Indexes are the caller's business: they are not checked.
#pragma once
#include <bit>
#include <cstdint>
#include <string>
#include <vector>

namespace Korrin::ObjectModel {

class BitSet {
public:
    explicit BitSet(std::int32_t size = 0) { Resize(size); }

    std::int32_t Count() const { return m_size; }
    std::int32_t RawLength() const { return static_cast<std::int32_t>(m_bits.size()); }  // words in use
    std::uint64_t RawBits(std::int32_t word) const { return m_bits[Index(word)]; }

    bool IsSet(std::int32_t index) const { return m_bits[Index(index / 64)] >> (index % 64) & 1; }
    void Set(std::int32_t index) { m_bits[Index(index / 64)] |= std::uint64_t{1} << (index % 64); }
    void Unset(std::int32_t index) { m_bits[Index(index / 64)] &= ~(std::uint64_t{1} << (index % 64)); }

    // Cells of two bits, 32 in a word.
    std::uint8_t GetAlignedPair(std::int32_t cell) const;
    void SetAlignedPair(std::int32_t cell, std::uint8_t twoBits);

    void SetPattern64(std::uint64_t pattern);  // every word; bits past the size stay clear
    void SetZero() { SetPattern64(0); }
    void Clear() { Resize(0); }
    void Resize(std::int32_t size);  // new bits are clear

    // Sets the lowest clear bit and answers its index; grows by one when there is none.
    std::int32_t Allocate();
    void Add(bool isSet) { Insert(m_size, isSet); }
    void Insert(std::int32_t index, bool isSet);  // later bits move up
    void RemoveAt(std::int32_t index);            // later bits move down

    // Calls visit(index) for each set bit, upwards. Bits may change meanwhile; a change in a word already begun is not
    // seen.
    template <class Visit>
    void ForEachSet(Visit&& visit) const {
        for (std::size_t word = 0; word < m_bits.size(); ++word)
            for (std::uint64_t left = m_bits[word]; left != 0; left &= left - 1)
                visit(static_cast<std::int32_t>(word * 64) + std::countr_zero(left));
    }

    bool operator==(const BitSet&) const = default;
    std::int32_t GetHashCode() const;
    std::string ToString() const;  // a hexadecimal digit for each four bits, the lowest first

private:
    static std::size_t Index(std::int32_t number) { return static_cast<std::size_t>(number); }
    void MaskTail();

    std::vector<std::uint64_t> m_bits;  // just the words in use; bits past the size are clear
    std::int32_t m_size = 0;
};

}  // namespace Korrin::ObjectModel
