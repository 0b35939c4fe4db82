/*
 * Stores the values of a guild and replaces them as one struct when a newer copy arrives.
 */
#include "Engine/Core/world/Guild.h"

#include "Engine/Core/values/KUtil.h"

namespace Korrin::Engine::Core {

Guild::Guild(std::int64_t id, Values values) : m_id(id), m_values(std::move(values)) {}

void Guild::Update(const Guild& newer) {
    KUtil::DebugCheck(newer.m_id == m_id, "Guild Id mismatch.");
    // Changed in a copy, so that a single SetField stores everything with the old discriminant
    // already back in place.
    Values values = newer.m_values;
    values.NameDiscriminant = m_values.NameDiscriminant;
    SetField(m_values, std::move(values));
}

}  // namespace Korrin::Engine::Core
