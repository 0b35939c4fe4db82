// A place for one entity, which may be empty.
#pragma once
#include <memory>
#include <utility>

#include "Base/Errors.h"
#include "ObjectModel/EntityHolder.h"

namespace Korrin::ObjectModel {

template <class T>
class ChildEntity final : public EntityHolder {
public:
    explicit ChildEntity(Entity* owner = nullptr) : EntityHolder(owner, ChildKind::Plain) {}
    ~ChildEntity() override {
        if (m_value) Orphan(*m_value);
    }

    // Null when empty.
    T* Value() { return static_cast<T*>(m_value.get()); }
    const T* Value() const { return static_cast<const T*>(m_value.get()); }

    // Takes the place of what was there. Raises InvalidOperation for an entity that has, or had, an owner; the one that
    // is here already is marked as changed.
    void Set(std::shared_ptr<T> value) {
        if (value && value == m_value) {
            value->Modify();
            return;
        }
        if (value && (IsHeld(*value) || value->Parent()))
            throw InvalidOperation("entity must be detached before it can be added to another entity as a child");
        const std::shared_ptr<Entity> replaced = std::exchange(m_value, std::move(value));
        if (replaced) Dismiss(replaced);
        if (m_value) Adopt(*m_value, Token());
        NotifyModification();
    }

    void Persist(Database& database) override {
        if (m_value) m_value->Persist(database);
        DeleteQueued(database);
    }
    void SetClean() override {
        if (m_value) m_value->SetClean();
        ForgetQueued();
    }

private:
    void Renew() override {
        ForgetQueued();
        if (m_value) RenewEntity(*m_value);
    }

    std::shared_ptr<Entity> m_value;
};

}  // namespace Korrin::ObjectModel
