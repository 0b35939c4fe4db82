/*
 * Builds structures and carries the state of one over to another, for updates and copies alike.
 */
#include "Engine/Core/player/Structure.h"

#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/values/KUtil.h"

namespace Korrin::Engine::Core {

Structure::Structure(const Guid& id, std::shared_ptr<const ConfigStructure> config, const Values& values)
    : EntityOf(config->ID, config, values.Times),
      m_id(id),
      m_structureSlot(values.StructureSlot),
      m_produced(values.Produced),
      m_collectedAt(values.CollectedAt) {}
Structure::Structure(const Guid& id, std::string configId)
    : EntityOf(std::move(configId), std::shared_ptr<const ConfigStructure>(), UpgradeTimes()), m_id(id) {}

// Update does the copying, so a new field has to be added there or clones lose it too. Its id
// check holds here because the copy is made with m_id.
std::shared_ptr<Structure> Structure::DeepClone() const {
    auto copy = std::make_shared<Structure>(m_id, ConfigId());
    copy->Update(*this);
    return copy;
}

void Structure::Update(const Structure& newer) {
    KUtil::DebugCheck(newer.m_id == m_id, "Structure Id mismatch.");
    UpdateUpgradable(newer);
    // The setters go through SetField, by which a change marks the structure as modified.
    SetStructureSlot(newer.m_structureSlot);
    SetProduced(newer.m_produced);
    SetCollectedAt(newer.m_collectedAt);
}

}  // namespace Korrin::Engine::Core
