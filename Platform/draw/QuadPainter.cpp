#include "Platform/draw/QuadPainter.h"

#include <GLES3/gl3.h>

#include <cmath>

#include "Platform/draw/BufferPlace.h"
#include "Platform/draw/Picture.h"
#include "Platform/draw/ShaderProgram.h"
#include "Platform/draw/Shaders.h"
#include "Platform/draw/SpriteSheet.h"

namespace Korrin::Platform {

QuadPainter::QuadPainter() {
    const auto source = Shaders::OfQuads();
    m_program = std::make_unique<ShaderProgram>(source.vertex, source.fragment);
    glGenVertexArrays(1, &m_array);
    glGenBuffers(1, &m_vertexBuffer);
    glGenBuffers(1, &m_indexBuffer);
    glBindVertexArray(m_array);
    glBindBuffer(GL_ARRAY_BUFFER, m_vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indexBuffer);
    const auto set = [](unsigned place, int count, unsigned type, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex), BufferPlace(offset));
    };
    set(0, 2, GL_FLOAT, offsetof(Vertex, place));
    set(1, 2, GL_FLOAT, offsetof(Vertex, uv));
    set(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
}

QuadPainter::~QuadPainter() {
    const unsigned buffers[] = {m_vertexBuffer, m_indexBuffer};
    glDeleteBuffers(2, buffers);
    glDeleteVertexArrays(1, &m_array);
}

void QuadPainter::Clear() {
    m_vertices.clear();
    m_indices.clear();
    m_batches.clear();
}

void QuadPainter::SetClip(const Rect& clip) {
    if (m_batches.empty() || m_batches.back().clip != clip) m_batches.push_back({clip, m_indices.size()});
}

void QuadPainter::Add(std::span<const Corner> polygon, const Color& color) {
    if (polygon.size() < 3 || !(color.a > 0) || m_batches.empty()) return;
    const auto first = static_cast<std::uint32_t>(m_vertices.size());
    for (const Corner& corner : polygon) {
        const float alpha = color.a * corner.cover;
        m_vertices.push_back(
            {corner.place, corner.uv, BytesOf({color.r * alpha, color.g * alpha, color.b * alpha, alpha})});
    }
    for (std::uint32_t i = 2; i < polygon.size(); ++i)
        m_indices.insert(m_indices.end(), {first, first + i - 1, first + i});
    m_batches.back().end = m_indices.size();
}

void QuadPainter::Draw(Vector2 screen, SpriteSheet& sheet) {
    if (m_indices.empty()) return;
    const auto sizeOf = [](const auto& list) { return static_cast<GLsizeiptr>(list.size() * sizeof(list[0])); };
    glBindVertexArray(m_array);
    glBindBuffer(GL_ARRAY_BUFFER, m_vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, sizeOf(m_vertices), m_vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, sizeOf(m_indices), m_indices.data(), GL_STREAM_DRAW);
    m_program->Use();
    m_program->Set("pixels", screen.x, screen.y);
    sheet.Bind();
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_SCISSOR_TEST);
    std::size_t begin = 0;
    for (const auto& [clip, end] : m_batches) {
        const Vector2 min{std::round(clip.Min().x), std::round(clip.Min().y)};
        const Vector2 max{std::round(clip.Max().x), std::round(clip.Max().y)};
        glScissor(static_cast<int>(min.x), static_cast<int>(min.y), static_cast<int>(max.x - min.x),
                  static_cast<int>(max.y - min.y));
        if (end > begin)
            glDrawElements(GL_TRIANGLES, static_cast<int>(end - begin), GL_UNSIGNED_INT,
                           BufferPlace(begin * sizeof(std::uint32_t)));
        begin = std::max(begin, end);
    }
    glDisable(GL_SCISSOR_TEST);
}

}  // namespace Korrin::Platform
