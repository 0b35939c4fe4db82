/*
 * Keeps a framebuffer with four samples a pixel and lays chosen rectangles of it over the screen.
 * Begin rebuilds the buffers when the size changes, then binds and clears them, so what is drawn
 * next lands there. PutOver returns to framebuffer 0 and blends one quad for each rectangle, so it
 * has to follow a Begin.
 */
#include "Platform/draw/SmoothLayer.h"

#include <GLES3/gl31.h>

#include "Platform/draw/ShaderProgram.h"
#include "Platform/draw/Shaders.h"

namespace Korrin::Platform {

SmoothLayer::SmoothLayer() {
    const auto source = Shaders::OfSmoothLayer();
    m_program = std::make_unique<ShaderProgram>(source.vertex, source.fragment);
    glGenVertexArrays(1, &m_array);
    glGenBuffers(1, &m_areas);
    glBindVertexArray(m_array);
    glBindBuffer(GL_ARRAY_BUFFER, m_areas);
    glEnableVertexAttribArray(0);
    glVertexAttribPointer(0, 4, GL_FLOAT, false, sizeof(Rect), nullptr);
    // Attribute 0 moves on once per instance, so the four corners of a quad share one Rect, read
    // as four floats.
    glVertexAttribDivisor(0, 1);
}

SmoothLayer::~SmoothLayer() {
    Delete();
    glDeleteBuffers(1, &m_areas);
    glDeleteVertexArrays(1, &m_array);
}

// GL ignores the name 0, so this may run before the first Begin.
void SmoothLayer::Delete() {
    glDeleteTextures(1, &m_colors);
    glDeleteRenderbuffers(1, &m_depths);
    glDeleteFramebuffers(1, &m_target);
}

void SmoothLayer::Begin(Vector2 screen) {
    if (screen != m_size) {
        Delete();
        m_size = screen;
        const int width = static_cast<int>(screen.x), height = static_cast<int>(screen.y), samples = 4;
        glGenFramebuffers(1, &m_target);
        glBindFramebuffer(GL_FRAMEBUFFER, m_target);
        glGenTextures(1, &m_colors);
        glBindTexture(GL_TEXTURE_2D_MULTISAMPLE, m_colors);
        glTexStorage2DMultisample(GL_TEXTURE_2D_MULTISAMPLE, samples, GL_RGBA8, width, height, true);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D_MULTISAMPLE, m_colors, 0);
        glGenRenderbuffers(1, &m_depths);
        glBindRenderbuffer(GL_RENDERBUFFER, m_depths);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH_COMPONENT24, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, m_depths);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, m_target);
    // glClear heeds the depth mask: left off by an earlier draw, it would keep the old depths.
    glDepthMask(true);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

void SmoothLayer::PutOver(std::span<const Rect> areas) {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glBindVertexArray(m_array);
    glBindBuffer(GL_ARRAY_BUFFER, m_areas);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(areas.size_bytes()), areas.data(), GL_STREAM_DRAW);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D_MULTISAMPLE, m_colors);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // The colours already carry their alpha: half-clear white is stored as 0.5 and must be added
    // as it is, not halved again to 0.25.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    m_program->Use();
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, static_cast<int>(areas.size()));
}

}  // namespace Korrin::Platform
