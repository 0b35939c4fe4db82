/*
 * Moves entities in and out of containers by rewriting their state, holder and former owner, which
 * together decide what the next write does. A container verifies an entity before it adopts it.
 * Dismissing marks it Ephemeral or queues it for deletion, and adopting takes it out of that queue
 * again.
 */
#include "ObjectModel/EntityHolder.h"

#include <algorithm>

#include "Base/Errors.h"
#include "Base/Text.h"

namespace Korrin::ObjectModel {

void EntityHolder::VerifyIsDetached(const Entity& entity) const {
    const Entity* parent = entity.Parent();
    // Elements of a free collection have no parent either, so m_holder is what shows that they are
    // held.
    if (!entity.m_holder && (!parent || parent == Owner())) return;
    const auto nameOf = [](const Entity* owner) { return owner ? TypeName(typeid(*owner)) : std::string(); };
    const auto textOf = [](const Entity* owner) { return owner ? owner->ToString() : "<DETACHED COLLECTION>"; };
    throw InvalidOperation(
        FormatText("entity must be detached before being added to a new parent: {0} is being added to\n[{1}] {2}\n"
                   "but is already attached to\n[{3}] {4}",
                   entity.ToString(), nameOf(Owner()), textOf(Owner()), nameOf(parent), textOf(parent)));
}

void EntityHolder::Adopt(Entity& entity, std::int32_t token) {
    bool queued = false;
    if (entity.m_state == EntityState::Deleting) {
        queued = Unqueue(entity);
        // It may come back through another container of the same owner, while the queue it waits
        // in is that of the old one.
        for (Child* other = Owner() ? Owner()->m_firstChild : nullptr; other && !queued; other = other->m_next)
            queued = other->Unqueue(entity);
    }
    // Being queued means that the copy still stands, so an update will do. Deleting without a
    // queue entry counts as gone.
    if (queued || entity.m_state == EntityState::Clean)
        entity.m_state = EntityState::Modified;
    else if (entity.m_state == EntityState::Deleting || entity.m_state == EntityState::Ephemeral)
        entity.Renew();
    entity.m_former.reset();
    entity.m_holder = this;
    entity.m_token = token;
}

void EntityHolder::Dismiss(const std::shared_ptr<Entity>& entity) {
    entity->m_holder = nullptr;
    if (Owner()) entity->m_former = Owner()->weak_from_this();
    if (entity->m_state == EntityState::New || Kind() != ChildKind::Plain) {
        entity->m_state = EntityState::Ephemeral;
    } else {
        entity->m_state = EntityState::Deleting;
        m_deleting.push_back(entity);
    }
}

void EntityHolder::DeleteQueued(Database& database) {
    // Popped after Store() returns, so an entity whose delete throws stays in front.
    for (; !m_deleting.empty(); m_deleting.pop_front()) m_deleting.front()->Store(database);
}

bool EntityHolder::Unqueue(const Entity& entity) {
    return std::erase_if(m_deleting, [&](const auto& queued) { return queued.get() == &entity; }) != 0;
}

}  // namespace Korrin::ObjectModel
