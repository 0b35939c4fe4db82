/*
 * Builds, copies and serialises timed boosts. The JSON form holds the level id but not the record,
 * so a boost that was read back has a null Config() until ResolveConfig looks its id up.
 */
#include "Engine/Core/player/Boost.h"

#include "Base/Json.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Engine::Core {

// `config` must not be null. Its ID is read before the pointer is moved away, because m_configId
// is declared before m_config.
Boost::Boost(std::shared_ptr<const ConfigBoost> config, std::int64_t startTime, std::int64_t duration)
    : m_configId(config->ID), m_config(std::move(config)), m_startTime(startTime), m_duration(duration) {}
Boost::Boost(std::string configId, std::int64_t startTime, std::int64_t duration)
    : m_configId(std::move(configId)), m_startTime(startTime), m_duration(duration) {}

std::shared_ptr<Boost> Boost::DeepClone() const {
    auto copy = std::make_shared<Boost>(m_configId, m_startTime, m_duration);
    copy->m_config = m_config;
    return copy;
}

void Boost::ResolveConfig(const Core::Config& config) { m_config = config.GetBoost(m_configId); }

Json ToJson(const Boost& boost) {
    Json json = Json::Object();
    json.Add("ConfigId", boost.ConfigId()).Add("StartTime", boost.StartTime()).Add("Duration", boost.Duration());
    return json;
}

std::shared_ptr<Boost> BoostFromJson(const Json& json) {
    return std::make_shared<Boost>(json.At("ConfigId").Text(), json.At("StartTime").Integer(),
                                   json.At("Duration").Integer());
}

}  // namespace Korrin::Engine::Core
