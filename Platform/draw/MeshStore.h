// The meshes that the graphics card has got. They go with their Mesh.
#pragma once
#include <memory>
#include <unordered_map>

namespace Korrin::Platform {

class Mesh;

class MeshStore {
public:
    ~MeshStore();

    struct Stored {
        unsigned array = 0, vertices = 0, triangles = 0;  // as the card names them
        int indexCount = 0;
        std::uint32_t revision = 0;
        std::weak_ptr<const Mesh> mesh;
    };
    const Stored& Find(const Mesh& mesh);
    void DropUnused();

private:
    static void Upload(const Mesh& mesh, Stored& stored);
    static void Delete(const Stored& stored);
    std::unordered_map<std::uint64_t, Stored> m_stored;  // by Mesh::Id
};

}  // namespace Korrin::Platform
