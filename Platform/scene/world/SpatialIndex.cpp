/*
 * Keeps ground areas in an R-tree, each with a number that says where its item stands in the
 * caller's list. Add sorts out what is no area and stores the rest as boxes in x and z; Search
 * gives back the numbers of the boxes that meet the one asked for.
 */
#include "Platform/scene/world/SpatialIndex.h"

#define BOOST_ALLOW_DEPRECATED_HEADERS  // it includes them itself, and the compiler would tell so each time
#include <boost/geometry.hpp>
#include <boost/geometry/index/rtree.hpp>

namespace Korrin::Platform {

namespace {
using Point = boost::geometry::model::point<double, 2, boost::geometry::cs::cartesian>;
using Box = boost::geometry::model::box<Point>;
using Entry = std::pair<Box, std::size_t>;

Box BoxOf(const GroundArea& area) { return {{area.minX, area.minZ}, {area.maxX, area.maxZ}}; }
}  // namespace

struct AreaTree::Tree : boost::geometry::index::rtree<Entry, boost::geometry::index::quadratic<16>> {
    using rtree::rtree;
};

// These members are defined here because the unique_ptr needs the complete Tree to delete it.
AreaTree::AreaTree() : m_tree(std::make_unique<Tree>()) {}
AreaTree::~AreaTree() = default;
AreaTree::AreaTree(AreaTree&&) noexcept = default;
AreaTree& AreaTree::operator=(AreaTree&&) noexcept = default;

void AreaTree::Add(std::span<const std::pair<GroundArea, std::size_t>> entries) {
    std::vector<Entry> boxes;
    boxes.reserve(entries.size());
    const auto isArea = [](const GroundArea& area) {
        // One NaN or infinity makes the whole sum not finite, so a single test covers all four
        // edges. An area without width passes.
        return std::isfinite(area.minX + area.minZ + area.maxX + area.maxZ) && area.minX <= area.maxX &&
               area.minZ <= area.maxZ;
    };
    // An entry left out is simply never found; the others keep their numbers.
    for (const auto& [area, place] : entries)
        if (isArea(area)) boxes.emplace_back(BoxOf(area), place);
    if (m_tree->empty())
        m_tree = std::make_unique<Tree>(boxes);  // packed, not grown
    else
        m_tree->insert(boxes);
}

std::vector<std::size_t> AreaTree::Search(const GroundArea& area) const {
    std::vector<std::size_t> places;
    // Boxes that only touch at an edge count as meeting.
    for (auto found = m_tree->qbegin(boost::geometry::index::intersects(BoxOf(area))); found != m_tree->qend(); ++found)
        places.push_back(found->second);
    return places;
}

}  // namespace Korrin::Platform
