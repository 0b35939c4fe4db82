// Hands out colours, so that the guilds of one map have different ones. A colour is an index into those of the map.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

namespace Korrin::Engine::Core {

class GuildColorSelector {
public:
    GuildColorSelector() = default;
    // Raises InvalidOperation for an empty list.
    explicit GuildColorSelector(std::span<const std::int16_t> used);

    std::int16_t Next();            // the smallest that is free
    void Free(std::int16_t color);  // once, after it was handed out

private:
    std::int16_t m_next = 0;            // no colour from here on was ever used
    std::vector<std::int16_t> m_avail;  // the free ones below it, ascending
};

}  // namespace Korrin::Engine::Core
