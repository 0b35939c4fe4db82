#include "Platform/scene/Ref.h"

#include <vector>

#include "Base/Errors.h"

namespace Korrin::Platform {

namespace {

// An id is a place in this table and how often the place was used. Places are taken again, their counts only rise; one
// whose count has reached its end is never taken again.
struct Lives {
    std::vector<std::uint32_t> uses{0};  // odd while the place is taken. Place 0 is none's
    std::vector<std::uint32_t> free;
};
Lives& AllLives() {
    static Lives& lives = *new Lives;  // outlives every static that holds a reference
    return lives;
}
constexpr std::uint32_t LastUse = 0xFFFFFFFE;

}  // namespace

Living::Living() {
    Lives& lives = AllLives();
    std::uint32_t place = 0;
    if (lives.free.empty()) {
        place = static_cast<std::uint32_t>(lives.uses.size());
        lives.uses.push_back(0);
    } else {
        place = lives.free.back();
        lives.free.pop_back();
    }
    m_id = LifeId{++lives.uses[place]} << 32 | place;
}

bool Living::IsAlive(LifeId id) { return id != 0 && AllLives().uses[static_cast<std::uint32_t>(id)] == id >> 32; }

void Living::EndLife() {
    if (!IsAlive()) return;
    Lives& lives = AllLives();
    const auto place = static_cast<std::uint32_t>(m_id);
    if (++lives.uses[place] != LastUse) lives.free.push_back(place);
}

void RaiseDestroyed() { throw InvalidOperation("The object does not exist any more."); }

}  // namespace Korrin::Platform
