// Keeps the layouts of texts that were asked for before: most of a screen stays the same from frame to frame.
#pragma once
#include <string>
#include <unordered_map>

#include "Platform/draw/TextLayout.h"

namespace Korrin::Platform {

class TextCache {
public:
    explicit TextCache(Fonts& fonts) : m_fonts(fonts) {}

    // See ArrangeText. Good until the next call.
    const TextLayout& Arrange(std::string_view text, const TextStyle& style, Vector2 room = NoEnd);

private:
    struct Key {
        std::string text;
        TextStyle style;
        Vector2 room;
        bool operator==(const Key&) const = default;
    };
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };

    Fonts& m_fonts;
    std::unordered_map<Key, TextLayout, Hash> m_layouts;
};

}  // namespace Korrin::Platform
