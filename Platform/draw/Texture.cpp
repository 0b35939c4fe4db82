#include "Platform/draw/Texture.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <bit>
#include <cmath>

#include "Platform/draw/Picture.h"

namespace Korrin::Platform {

Texture::Texture(int width, int height, Use use) : m_width(width), m_height(height) {
    glGenTextures(1, &m_id);
    Bind();
    const int smallest = use == Use::Scaled ? Grid : use == Use::Repeated ? std::min(width, height) : 1;
    m_sizes = std::bit_width(static_cast<unsigned>(smallest));
    glTexStorage2D(GL_TEXTURE_2D, m_sizes, GL_RGBA8, width, height);
    const int edge = use == Use::Repeated ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    // Without mixing two sizes: drawn in software that would take twice as long, and here nobody sees it.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, use == Use::Scaled ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
}

Texture::~Texture() { glDeleteTextures(1, &m_id); }

void Texture::Write(int x, int y, const Picture& part) {
    Bind();
    const auto write = [&](int halvings, const Picture& picture) {
        glTexSubImage2D(GL_TEXTURE_2D, halvings, x >> halvings, y >> halvings, picture.Width(), picture.Height(),
                        GL_RGBA, GL_UNSIGNED_BYTE, picture.Pixels().data());
    };
    write(0, part);
    Picture smaller;
    for (int halvings = 1; halvings < m_sizes; ++halvings) {
        smaller = (halvings == 1 ? part : smaller).Halved();
        write(halvings, smaller);
    }
}

void Texture::MakeSmallerOnes() {
    Bind();
    glGenerateMipmap(GL_TEXTURE_2D);
}

void Texture::Bind(int unit) const {
    glActiveTexture(GL_TEXTURE0 + static_cast<unsigned>(unit));
    glBindTexture(GL_TEXTURE_2D, m_id);
}

void Texture::DrawSmaller(float pixels) {
    const int halvings = pixels > 1 ? static_cast<int>(std::min(std::log2(pixels), 8.0f) + 0.65f) : 0;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, halvings);
}

Texture::Target Texture::BeginTarget() const {
    Target before;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before.id);
    glGetIntegerv(GL_VIEWPORT, before.viewport.data());
    glGenFramebuffers(1, &before.own);
    glBindFramebuffer(GL_FRAMEBUFFER, before.own);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_id, 0);
    glViewport(0, 0, m_width, m_height);
    return before;
}

void Texture::EndTarget(const Target& before) {
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(before.id));
    glViewport(before.viewport[0], before.viewport[1], before.viewport[2], before.viewport[3]);
    glDeleteFramebuffers(1, &before.own);
}

}  // namespace Korrin::Platform
