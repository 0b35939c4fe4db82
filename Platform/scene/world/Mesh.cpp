/*
 * Makes a mesh out of raw lists and brings them into a state in which a triangle can be followed
 * to its vertices without a check. The constructor first drops the triangles and lists that do not
 * fit, then measures the extent by what is left. From then on only the colours can be replaced,
 * and each accepted list raises the revision and tells the stage that its picture has changed.
 */
#include "Platform/scene/world/Mesh.h"

#include "Base/Log.h"
#include "Platform/scene/Stage.h"

namespace Korrin::Platform {

namespace {

std::uint64_t NextId() {
    static std::uint64_t last = 0;
    return ++last;
}

bool IsPoint(const Vector3& v) { return std::isfinite(v.x) && std::isfinite(v.y) && std::isfinite(v.z); }

template <class T>
bool Suits(const std::vector<T>& list, const MeshData& data) {
    return list.empty() || list.size() == data.vertices.size();
}

// What is wrong is mended, so that the drawing may trust it. Answers whether anything was.
bool Mend(MeshData& data) {
    const std::size_t before = data.triangles.size();
    std::vector<std::int32_t> sound;
    sound.reserve(before);
    const auto isSound = [&](std::int32_t vertex) {
        return vertex >= 0 && static_cast<std::size_t>(vertex) < data.vertices.size() &&
               IsPoint(data.vertices[static_cast<std::size_t>(vertex)]);
    };
    // Goes by whole triples: of 14 indices the last two make no triangle and fall away, and the
    // shorter list then counts as mended.
    for (std::size_t i = 0; i + 3 <= before; i += 3) {
        const auto corner = data.triangles.begin() + static_cast<std::ptrdiff_t>(i);
        if (std::all_of(corner, corner + 3, isSound)) sound.insert(sound.end(), corner, corner + 3);
    }
    data.triangles = std::move(sound);

    bool mended = data.triangles.size() != before;
    const auto keepOnlySuited = [&](auto& list) {
        if (Suits(list, data)) return;
        list.clear();
        mended = true;
    };
    keepOnlySuited(data.uvs);
    keepOnlySuited(data.normals);
    keepOnlySuited(data.colors);
    return mended;
}

}  // namespace

Mesh::Mesh(std::string name, MeshData data) : m_name(std::move(name)), m_data(std::move(data)), m_id(NextId()) {
    if (Mend(m_data)) Log(LogLevel::Error, "Mesh {name} has faults, and is drawn without them", m_name);
    // Comes after Mend, since the indices are used unchecked here. A vertex that no triangle names
    // does not widen the extent.
    for (const std::int32_t vertex : m_data.triangles)
        m_extent.Include(m_data.vertices[static_cast<std::size_t>(vertex)]);
}

void Mesh::SetColors(std::vector<Color> colors) {
    // An empty list suits as well, and takes the colours away.
    if (!Suits(colors, m_data)) return Log(LogLevel::Error, "Mesh {name} has no colour for each vertex", m_name);
    m_data.colors = std::move(colors);
    ++m_revision;
    Stage::Current().PictureChanged();
}

}  // namespace Korrin::Platform
