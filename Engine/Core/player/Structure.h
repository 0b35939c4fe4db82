// A building in a slot of a player's base. Producers make resources that wait in them to be collected.
#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "Base/Guid.h"
#include "Engine/Core/player/IUpgradable.h"

namespace Korrin::Engine::Core {

class Structure final : public ObjectModel::EntityOf<Structure, IUpgradable> {
public:
    struct Values {
        UpgradeTimes Times{};
        std::int32_t StructureSlot{};  // −1: none was free
        std::int32_t Produced{};       // made and not yet collected
        std::int64_t CollectedAt{};    // up to when production has been counted
    };

    Structure(const Guid& id, std::shared_ptr<const ConfigStructure> config, const Values& values);
    Structure(const Guid& id, std::string configId);  // not resolved
    std::shared_ptr<Structure> DeepClone() const;

    const Guid& Id() const { return m_id; }
    const std::shared_ptr<const ConfigStructure>& Config() const { return RecordAs<ConfigStructure>(); }

    std::int32_t StructureSlot() const { return m_structureSlot; }
    void SetStructureSlot(std::int32_t slot) { SetField(m_structureSlot, slot); }
    std::int32_t Produced() const { return m_produced; }
    void SetProduced(std::int32_t amount) { SetField(m_produced, amount); }
    std::int64_t CollectedAt() const { return m_collectedAt; }
    void SetCollectedAt(std::int64_t time) { SetField(m_collectedAt, time); }

    // Takes over a newer copy of the same structure.
    void Update(const Structure& newer);

private:
    const Guid m_id;
    std::int32_t m_structureSlot = 0;
    std::int32_t m_produced = 0;
    std::int64_t m_collectedAt = 0;
};

}  // namespace Korrin::Engine::Core
