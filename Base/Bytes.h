// Bytes as arguments and as results, the same in every room.
//
// Owned bytes live in a std::string: records, files and HTTP bodies all hold them so, and nothing is copied on the way
// from one to the other. Functions that only read take a ByteView, which any text or run of bytes converts to.
#pragma once
#include <concepts>
#include <cstdint>
#include <span>
#include <string_view>

namespace Korrin {

// Borrows what it is made from, like any span.
class ByteView : public std::span<const std::uint8_t> {
public:
    ByteView() = default;
    template <class Source>
    requires std::convertible_to<const Source&, std::span<const std::uint8_t>> ByteView(const Source& bytes)
        : span(static_cast<span>(bytes)) {}
    template <class Source>
    requires std::convertible_to<const Source&, std::string_view> ByteView(const Source& text)
        : ByteView(static_cast<std::string_view>(text)) {}
    ByteView(std::string_view text) : span(reinterpret_cast<const std::uint8_t*>(text.data()), text.size()) {}

    std::string_view Text() const { return {reinterpret_cast<const char*>(data()), size()}; }
};

}  // namespace Korrin
