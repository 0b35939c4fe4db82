// What all containers of entities have in common: taking an entity in, letting it go, and the queue of stored copies
// that are to be deleted.
#pragma once
#include <cstdint>
#include <list>
#include <memory>

#include "ObjectModel/Entity.h"

namespace Korrin::ObjectModel {

class EntityHolder : public Child {
public:
    EntityHolder(const EntityHolder&) = delete;
    EntityHolder& operator=(const EntityHolder&) = delete;

protected:
    using Child::Child;

    // Raises InvalidOperation when another container holds the entity, or an entity other than this owner held it last.
    void VerifyIsDetached(const Entity& entity) const;
    // An entity that comes from another owner, or comes back before its stored copy was deleted, is updated; one whose
    // copy is gone, or never was, is created anew.
    void Adopt(Entity& entity, std::int32_t token);
    // The entity's stored copy is deleted by the next write.
    void Dismiss(const std::shared_ptr<Entity>& entity);
    // The entity belongs to nobody and keeps its state.
    static void Orphan(Entity& entity) { entity.m_holder = nullptr; }
    static void SetToken(Entity& entity, std::int32_t token) { entity.m_token = token; }
    static void RenewEntity(Entity& entity) { entity.Renew(); }
    static bool IsHeld(const Entity& entity) { return entity.m_holder != nullptr; }

    void DeleteQueued(Database& database);  // one by one: after a failure the rest is still there
    void ForgetQueued() { m_deleting.clear(); }
    bool Unqueue(const Entity& entity) override;

private:
    std::list<std::shared_ptr<Entity>> m_deleting;
};

}  // namespace Korrin::ObjectModel
