/*
 * Draws into multisampled renderbuffers and resolves them to the screen. Begin binds the target
 * and makes its buffers anew when the size changes. Clear and ClearDepths act on whatever
 * framebuffer is bound, so they belong between Begin and ToScreen.
 */
#include "Platform/draw/SmoothTarget.h"

#include <GLES3/gl3.h>

#include <algorithm>

namespace Korrin::Platform {

void SmoothTarget::Delete() {
    const unsigned buffers[] = {m_colors, m_depths};
    glDeleteRenderbuffers(2, buffers);
    glDeleteFramebuffers(1, &m_target);
}

void SmoothTarget::Begin(Vector2 size) {
    if (size == m_size) return glBindFramebuffer(GL_FRAMEBUFFER, m_target);
    Delete();
    m_size = size;
    // Pixels can be handed to the screen only when they are made the same way.
    int alphaBits = 0, most = 0;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    // Asked while framebuffer 0 is bound, since the answer belongs to the bound framebuffer.
    glGetIntegerv(GL_ALPHA_BITS, &alphaBits);
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    glGenFramebuffers(1, &m_target);
    glBindFramebuffer(GL_FRAMEBUFFER, m_target);
    const auto attach = [&](unsigned& buffer, unsigned form, unsigned place) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        // Asking for more samples than the device offers is a GL error, and leaves the buffer
        // without storage.
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, std::min(most, 4), form, static_cast<int>(size.x),
                                         static_cast<int>(size.y));
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    attach(m_colors, alphaBits > 0 ? GL_RGBA8 : GL_RGB8, GL_COLOR_ATTACHMENT0);
    attach(m_depths, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
}

void SmoothTarget::Clear(const Color& background) {
    glClearColor(background.r, background.g, background.b, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

void SmoothTarget::ClearDepths() { glClear(GL_DEPTH_BUFFER_BIT); }

void SmoothTarget::ToScreen() {
    const int width = static_cast<int>(m_size.x), height = static_cast<int>(m_size.y);
    // Only the drawing side changes; the target stays bound for reading since Begin, and the blit
    // takes its pixels from there.
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    // A blit from several samples to one demands equal rectangles, so nothing can be scaled here.
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

}  // namespace Korrin::Platform
