// Entities: what the game's state is made of. Each knows what changed in it since it was last stored or marked clean,
// and every change is reported up to the root, so that a walk visits only what changed.
//
//     class Player final : public EntityOf<Player> {
//     public:
//         std::int32_t Tier() const { return m_tier; }
//         void SetTier(std::int32_t tier) { SetField(m_tier, tier); }
//         ChildEntityList<Structure>& Structures() { return m_structures; }
//     private:
//         std::int32_t m_tier = 1;
//         ChildEntityList<Structure> m_structures{this};
//     };
//
// Entities live in std::shared_ptr, roots included: std::make_shared<Player>(7). A container owns what it holds; links
// upwards own nothing. Whoever keeps an entity beyond the current call, as screens do, keeps Share(entity).
//
// Containers are members made with {this}. The order in which they are declared, those of a base class first, is the
// order in which they are stored.
//
// One thread uses a tree of entities at a time.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "ObjectModel/Database.h"

namespace Korrin::ObjectModel {

class Entity;

enum class EntityState : std::int32_t {
    New,        // never stored
    Clean,      // equals its stored copy
    Modified,   // one of its fields changed since
    Deleting,   // taken out of its container; the next write deletes the stored copy
    Ephemeral,  // taken out before it was ever stored
};

// How a container is stored.
enum class ChildKind {
    Plain,           // on its own
    EmbeddedEntity,  // entities within the owner's record
    EmbeddedField,   // values within the owner's record
};

// A member through which an entity holds entities or values. The owner's constructor makes it and it stays for the
// owner's life; its contents may be replaced. Without an owner it is a free collection and reports to nobody.
class Child {
public:
    virtual ~Child() = default;

    Entity* Owner() const { return m_owner; }
    std::int32_t Token() const { return m_token; }  // its place among the owner's containers
    ChildKind Kind() const { return m_kind; }

    virtual void Persist(Database& database) = 0;
    virtual void SetClean() = 0;

protected:
    Child(Entity* owner, ChildKind kind);
    Child(const Child&) : Child(nullptr, ChildKind::Plain) {}  // a copy is free
    Child& operator=(const Child&) = delete;                   // contents change hands, the owner stays

    // Something in here changed. What is embedded marks the owner itself, whose record holds it.
    void NotifyModification();
    // An entity held here changed.
    virtual void ElementChanged(std::int32_t token);
    // All that is held was never stored: its owner is to be stored anew.
    virtual void Renew() = 0;
    // Takes an entity out of the queue of those to be deleted. False when it isn't there.
    virtual bool Unqueue(const Entity& entity);

private:
    Entity* const m_owner;
    Child* m_next = nullptr;  // of the same owner
    std::int32_t m_token = 0;
    const ChildKind m_kind;

    friend class Entity;
    friend class EntityHolder;
};

class Entity : public std::enable_shared_from_this<Entity> {
public:
    Entity(const Entity&) = delete;  // links point here; DeepClone() copies where a copy makes sense
    Entity& operator=(const Entity&) = delete;
    virtual ~Entity() = default;

    EntityState State() const { return m_state; }
    // The entity whose container holds this one, or held it last. Null for a root.
    Entity* Parent() const;
    // Its number within the container that holds it.
    std::int32_t Token() const { return m_token; }

    // Writes its own record as its state demands, then the containers that changed. What fails is left as it was, so
    // that a second call goes on from there.
    void Persist(Database& database);
    // Forgets all changes, here and below.
    void SetClean();
    // Marks one of its fields as changed. Setters do it by SetField.
    void Modify();

    virtual std::string ToString() const { return TypeName(typeid(*this)); }

protected:
    Entity() = default;

    // How every setter stores a plain value: an equal value marks the entity just the same.
    template <class T>
    void SetField(T& field, std::type_identity_t<T> value) {
        static_assert(!std::is_base_of_v<Child, T>, "a container marks its owner by itself");
        field = std::move(value);
        Modify();
    }
    virtual void Store(Database& database) const = 0;  // its own record, by state

private:
    void ChildChanged(std::int32_t token);
    void Renew();
    template <class Visit>
    void ForEachChanged(Visit visit);

    EntityState m_state = EntityState::New;
    std::int32_t m_token = 0;
    static constexpr std::int32_t MostChildren = 32;
    std::uint32_t m_changed = ~std::uint32_t{0};  // a bit for each container
    std::int32_t m_childCount = 0;
    Child* m_firstChild = nullptr;
    Child* m_lastChild = nullptr;
    Child* m_holder = nullptr;       // the container that holds this entity
    std::weak_ptr<Entity> m_former;  // the owner of the container that it was taken out of

    friend class Child;
    friend class EntityHolder;
};

// Stored through the repository of `Self`. A class below another entity binds its own repository:
// class OutArmy : public EntityOf<OutArmy, ArmyBase>.
template <class Self, class Base = Entity>
class EntityOf : public Base {
    friend Self;
    EntityOf() = default;
    using Base::Base;

protected:
    void Store(Database& database) const override {
        const Self& self = static_cast<const Self&>(*this);
        switch (this->State()) {
            case EntityState::New:
                database.GetRepository<Self>().Create(self);
                break;
            case EntityState::Modified:
                database.GetRepository<Self>().Update(self);
                break;
            case EntityState::Deleting:
                database.GetRepository<Self>().Delete(self);
                break;
            case EntityState::Clean:
            case EntityState::Ephemeral:
                break;
        }
    }
};

// The pointer that keeps an entity alive beyond its container.
template <class T>
requires std::is_base_of_v<Entity, T> std::shared_ptr<T> Share(T& entity) {
    return std::static_pointer_cast<T>(entity.shared_from_this());
}

}  // namespace Korrin::ObjectModel
