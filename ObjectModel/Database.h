// The seam to a store. Entities and rows of plain values are written through one repository for each type; a database
// holds the table of its repositories. The client has none: it only marks its state clean.
#pragma once
#include <atomic>
#include <cstddef>
#include <string>
#include <typeinfo>
#include <vector>

namespace Korrin::ObjectModel {

template <class T>
class Repository {
public:
    virtual ~Repository() = default;
    virtual void Create(const T& entity) = 0;
    virtual void Update(const T& entity) = 0;
    virtual void Delete(const T& entity) = 0;
};

// What a container of plain values writes: itself and one value of it.
template <class Owner, class Value>
struct ListRow {
    const Owner& owner;
    const Value& value;
};
template <class Owner, class Key, class Value>
struct DictionaryRow {
    const Owner& owner;
    const Key& key;
    const Value& value;
};

// "Player", "DictionaryRow<Inventory, string, int>": a type's name without namespaces.
std::string TypeName(const std::type_info& type);

class Database {
public:
    Database() = default;
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;
    virtual ~Database() = default;

    // The repository has to outlive the database. Registering happens before the database is used.
    template <class T>
    void RegisterRepository(Repository<T>& repository) {
        const std::size_t slot = SlotOf<T>();
        if (m_repositories.size() <= slot) m_repositories.resize(slot + 1);
        m_repositories[slot] = &repository;
    }
    // Raises InvalidOperation when none is registered.
    template <class T>
    Repository<T>& GetRepository() const {
        const std::size_t slot = SlotOf<T>();
        if (slot >= m_repositories.size() || !m_repositories[slot]) Missing(typeid(T));
        return *static_cast<Repository<T>*>(m_repositories[slot]);
    }
    virtual std::string ToString() const { return TypeName(typeid(*this)); }

private:
    template <class T>
    static std::size_t SlotOf() {
        static const std::size_t slot = s_slots++;
        return slot;
    }
    [[noreturn]] void Missing(const std::type_info& type) const;

    inline static std::atomic<std::size_t> s_slots{0};
    std::vector<void*> m_repositories;  // by the type's slot
};

}  // namespace Korrin::ObjectModel
