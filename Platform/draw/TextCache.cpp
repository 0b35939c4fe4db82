#include "Platform/draw/TextCache.h"

namespace Korrin::Platform {

std::size_t TextCache::Hash::operator()(const Key& key) const {
    std::size_t hash = std::hash<std::string>()(key.text);
    for (const float part : {key.style.size, key.room.x, key.room.y, static_cast<float>(key.style.font)})
        hash = hash * 31 + std::hash<float>()(part);
    return hash;
}

const TextLayout& TextCache::Arrange(std::string_view text, const TextStyle& style, Vector2 room) {
    constexpr std::size_t most = 4000;
    // What doesn't matter to the layout must not tell two of them apart.
    if (!style.wraps && style.overflow == TextOverflow::Overflow) room = NoEnd;
    Key key{std::string(text), style, room};
    if (const auto known = m_layouts.find(key); known != m_layouts.end()) return known->second;
    if (m_layouts.size() >= most) m_layouts.clear();
    return m_layouts[std::move(key)] = ArrangeText(m_fonts, text, style, room);
}

}  // namespace Korrin::Platform
