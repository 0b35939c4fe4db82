// A timed bonus of a player: while it runs, the skills that its record names add to the player's capabilities.
//
// A boost that has ended stays where it is until its owner removes it.
#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "ObjectModel/Entity.h"

namespace Korrin {
class Json;
}

namespace Korrin::Engine::Core {

class Config;
struct ConfigBoost;

class Boost final : public ObjectModel::EntityOf<Boost> {
public:
    Boost(std::shared_ptr<const ConfigBoost> config, std::int64_t startTime, std::int64_t duration);
    Boost(std::string configId, std::int64_t startTime, std::int64_t duration);  // not resolved
    std::shared_ptr<Boost> DeepClone() const;

    const std::string& ConfigId() const { return m_configId; }
    // Null until it is resolved.
    const std::shared_ptr<const ConfigBoost>& Config() const { return m_config; }
    void ResolveConfig(const Core::Config& config);

    std::int64_t StartTime() const { return m_startTime; }  // seconds since 1970
    std::int64_t Duration() const { return m_duration; }    // seconds
    void SetDuration(std::int64_t seconds) { SetField(m_duration, seconds); }

private:
    std::string m_configId;
    std::shared_ptr<const ConfigBoost> m_config;
    std::int64_t m_startTime;
    std::int64_t m_duration;
};

// {"ConfigId": ..., "StartTime": ..., "Duration": ...}. Reading raises FormatError when one of them is missing.
Json ToJson(const Boost& boost);
std::shared_ptr<Boost> BoostFromJson(const Json& json);

}  // namespace Korrin::Engine::Core
