// For tests: a small world with every kind of container.
#pragma once
#include <string>

#include "ObjectModel/ChildEntity.h"
#include "ObjectModel/ChildEntityDictionary.h"
#include "ObjectModel/ChildValues.h"
#include "ObjectModel/EmbeddedValues.h"
#include "ObjectModel/EntityList.h"

namespace Korrin::ObjectModel {

// The level is the part that changes; the name is set once and has no setter.
class Leaf final : public EntityOf<Leaf> {
public:
    explicit Leaf(std::string name) : m_name(std::move(name)) {}
    std::string ToString() const override { return m_name; }
    int Level() const { return m_level; }
    void SetLevel(int level) { SetField(m_level, level); }

private:
    std::string m_name;
    int m_level = 0;
};

// The containers are declared before the name and the size, so they are made first: a container
// may keep the pointer it is given, but can't read those fields yet.
class Town final : public EntityOf<Town> {
public:
    using Rows = ChildValueDictionary<std::string, int>;

    explicit Town(std::string name = "town") : m_name(std::move(name)) {}
    std::string ToString() const override { return m_name; }
    int Size() const { return m_size; }
    void SetSize(int size) { SetField(m_size, size); }

    ChildEntityList<Leaf> Houses{this};
    EmbeddedEntityList<Leaf> Walls{this};
    EmbeddedValueDictionary<int, int> Settings{this};
    EmbeddedValueList<int> Times{this};
    Rows Stock{this};
    // Of the same type as Stock, but embedded: StoringTest expects its values in the town's own
    // row, and those of Stock in rows of their own.
    Rows Cargo{this, ChildKind::EmbeddedField};
    ChildValueList<int> Reports{this};
    ChildEntityDictionary<int, Leaf> Guests{this};

private:
    std::string m_name;
    int m_size = 0;
};

// The root that StoringTest persists; towns are found by id.
class World final : public EntityOf<World> {
public:
    ChildEntityDictionary<int, Town> Towns{this};
    ChildEntity<Leaf> Map{this};
};

}  // namespace Korrin::ObjectModel
