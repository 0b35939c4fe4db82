#include "Platform/draw/MeshStore.h"

#include <GLES3/gl3.h>

#include <vector>

#include "Platform/draw/BufferPlace.h"
#include "Platform/draw/Picture.h"
#include "Platform/scene/world/Mesh.h"

namespace Korrin::Platform {

namespace {

struct Vertex {
    Vector3 place;
    Vector2 uv;
    std::int8_t normal[4];
    std::array<std::uint8_t, 4> color;
};

std::int8_t SignedByte(float part) {  // also of what is no number
    return static_cast<std::int8_t>((part > -1 ? std::min(part, 1.0f) : -1) * 127);
}

std::vector<Vertex> VerticesOf(const MeshData& data) {
    std::vector<Vertex> vertices(data.vertices.size());
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        const Vector3 normal = data.normals.empty() ? Vector3(0, 1, 0) : data.normals[i];
        const Color color = data.colors.empty() ? Color() : data.colors[i];
        vertices[i] = {data.vertices[i],
                       data.uvs.empty() ? Vector2() : data.uvs[i],
                       {SignedByte(normal.x), SignedByte(normal.y), SignedByte(normal.z), 0},
                       BytesOf(color)};
    }
    return vertices;
}

void SetAttribute(unsigned place, int count, unsigned type, bool isPart, std::size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, isPart, sizeof(Vertex), BufferPlace(offset));
}

}  // namespace

MeshStore::~MeshStore() {
    for (const auto& [id, stored] : m_stored) Delete(stored);
}

void MeshStore::Delete(const Stored& stored) {
    const unsigned buffers[] = {stored.vertices, stored.triangles};
    glDeleteBuffers(2, buffers);
    glDeleteVertexArrays(1, &stored.array);
}

const MeshStore::Stored& MeshStore::Find(const Mesh& mesh) {
    Stored& stored = m_stored[mesh.Id()];
    if (stored.array && stored.revision == mesh.Revision()) return stored;
    if (!stored.array) {
        glGenVertexArrays(1, &stored.array);
        glGenBuffers(1, &stored.vertices);
        glGenBuffers(1, &stored.triangles);
        stored.mesh = mesh.weak_from_this();
    }
    Upload(mesh, stored);
    return stored;
}

void MeshStore::Upload(const Mesh& mesh, Stored& stored) {
    const auto vertices = VerticesOf(mesh.Data());
    const auto& triangles = mesh.Data().triangles;
    const auto sizeOf = [](const auto& list) { return static_cast<GLsizeiptr>(list.size() * sizeof(list[0])); };
    glBindVertexArray(stored.array);
    glBindBuffer(GL_ARRAY_BUFFER, stored.vertices);
    glBufferData(GL_ARRAY_BUFFER, sizeOf(vertices), vertices.data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, stored.triangles);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, sizeOf(triangles), triangles.data(), GL_STATIC_DRAW);
    SetAttribute(0, 3, GL_FLOAT, false, offsetof(Vertex, place));
    SetAttribute(1, 2, GL_FLOAT, false, offsetof(Vertex, uv));
    SetAttribute(2, 4, GL_BYTE, true, offsetof(Vertex, normal));
    SetAttribute(3, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));
    stored.indexCount = static_cast<int>(triangles.size());
    stored.revision = mesh.Revision();
}

void MeshStore::DropUnused() {
    std::erase_if(m_stored, [](const auto& entry) {
        if (!entry.second.mesh.expired()) return false;
        Delete(entry.second);
        return true;
    });
}

}  // namespace Korrin::Platform
