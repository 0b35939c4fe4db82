/*
 * Keeps skipped and returned colours in a sorted list and uses them up before moving on to new
 * ones.
 */
#include "Engine/Core/world/GuildColorSelector.h"

#include <algorithm>

#include "Base/Errors.h"

namespace Korrin::Engine::Core {

GuildColorSelector::GuildColorSelector(std::span<const std::int16_t> used) {
    if (used.empty()) throw InvalidOperation("No colour is in use");
    const std::int16_t largest = std::ranges::max(used);
    // For {0, 3} this collects 1 and 2 and stops at 3; the increment after the loop makes 4 the
    // next new colour.
    for (; m_next < largest; ++m_next)
        if (std::ranges::find(used, m_next) == used.end()) m_avail.push_back(m_next);
    ++m_next;
}

std::int16_t GuildColorSelector::Next() {
    if (m_avail.empty()) return m_next++;
    const std::int16_t color = m_avail.front();
    m_avail.erase(m_avail.begin());
    return color;
}

void GuildColorSelector::Free(std::int16_t color) {
    // Inserted in order, since Next takes the front as the smallest.
    if (color < m_next) m_avail.insert(std::ranges::upper_bound(m_avail, color), color);
}

}  // namespace Korrin::Engine::Core
