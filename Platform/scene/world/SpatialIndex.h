// Finds what stands in an area of the ground, among thousands, without asking each.
//
//     SpatialIndex<Ref<Prop>> props;
//     props.Add({{area, prop}, ...});
//     for (const Ref<Prop>& prop : props.Search(area)) ...
//
// The order of what is found is free.
#pragma once
#include <cstddef>
#include <memory>
#include <span>
#include <utility>
#include <vector>

namespace Korrin::Platform {

struct GroundArea {
    double minX = 0, minZ = 0, maxX = 0, maxZ = 0;  // the edges belong to it
};

// The tree behind it, of places in a list.
class AreaTree {
public:
    AreaTree();
    ~AreaTree();
    AreaTree(AreaTree&&) noexcept;
    AreaTree& operator=(AreaTree&&) noexcept;

    void Add(std::span<const std::pair<GroundArea, std::size_t>> entries);
    std::vector<std::size_t> Search(const GroundArea& area) const;

private:
    struct Tree;
    std::unique_ptr<Tree> m_tree;
};

template <class T>
class SpatialIndex {
public:
    using Entry = std::pair<GroundArea, T>;

    // Many at once are quicker than one by one.
    void Add(const std::vector<Entry>& entries) {
        std::vector<std::pair<GroundArea, std::size_t>> places;
        for (const auto& [area, item] : entries) {
            places.emplace_back(area, m_items.size());
            m_items.push_back(item);
        }
        m_tree.Add(places);
    }
    // All whose area meets this one.
    std::vector<T> Search(const GroundArea& area) const {
        std::vector<T> found;
        for (const std::size_t place : m_tree.Search(area)) found.push_back(m_items[place]);
        return found;
    }
    void Clear() { *this = SpatialIndex(); }

private:
    std::vector<T> m_items;
    AreaTree m_tree;
};

}  // namespace Korrin::Platform
