#include "Engine/Core/world/Map.h"

namespace Korrin::Engine::Core {

Map::Map(std::int64_t id, DateTime created, std::int32_t tier, std::shared_ptr<const ConfigMap> config)
    : m_id(id), m_created(created), m_config(std::move(config)), m_tier(tier) {}
Map::~Map() = default;

}  // namespace Korrin::Engine::Core
