#include "ObjectModel/Entity.h"

#include "Base/Errors.h"

namespace Korrin::ObjectModel {

Child::Child(Entity* owner, ChildKind kind) : m_owner(owner), m_kind(kind) {
    if (!owner) return;
    if (owner->m_childCount == Entity::MostChildren) throw InvalidOperation("An entity has at most 32 containers");
    m_token = owner->m_childCount++;
    (owner->m_lastChild ? owner->m_lastChild->m_next : owner->m_firstChild) = this;
    owner->m_lastChild = this;
}

void Child::NotifyModification() {
    if (!m_owner) return;
    if (m_kind != ChildKind::EmbeddedField) m_owner->ChildChanged(m_token);
    if (m_kind != ChildKind::Plain) m_owner->Modify();
}

void Child::ElementChanged(std::int32_t) { NotifyModification(); }

bool Child::Unqueue(const Entity&) { return false; }

Entity* Entity::Parent() const { return m_holder ? m_holder->Owner() : m_former.lock().get(); }

template <class Visit>
void Entity::ForEachChanged(Visit visit) {
    for (Child* child = m_firstChild; child; child = child->m_next)
        if (child->m_kind != ChildKind::EmbeddedField && (m_changed >> child->m_token & 1)) visit(*child);
}

void Entity::Persist(Database& database) {
    Store(database);
    m_state = EntityState::Clean;
    // What is embedded was written with that of this one, also when one of the others fails.
    ForEachChanged([](Child& child) {
        if (child.m_kind == ChildKind::EmbeddedEntity) child.SetClean();
    });
    ForEachChanged([&](Child& child) {
        if (child.m_kind == ChildKind::Plain) child.Persist(database);
    });
    m_changed = 0;
}

void Entity::SetClean() {
    m_state = EntityState::Clean;
    ForEachChanged([](Child& child) { child.SetClean(); });
    m_changed = 0;
}

void Entity::Modify() {
    if (m_state != EntityState::Clean) return;
    m_state = EntityState::Modified;
    if (m_holder) m_holder->ElementChanged(m_token);
}

void Entity::ChildChanged(std::int32_t token) {
    m_changed |= std::uint32_t{1} << token;
    if (m_holder) m_holder->ElementChanged(m_token);
}

void Entity::Renew() {
    m_state = EntityState::New;
    m_changed = ~std::uint32_t{0};
    for (Child* child = m_firstChild; child; child = child->m_next) child->Renew();
}

}  // namespace Korrin::ObjectModel
