/*
 * Clears the kept texture and blends it over the screen. Show calls Clear inside DrawInto, so that
 * it wipes the texture and not the screen.
 */
#include "Platform/draw/StillLayer.h"

#include <GLES3/gl3.h>

#include "Platform/draw/ShaderProgram.h"
#include "Platform/draw/Shaders.h"

namespace Korrin::Platform {

StillLayer::StillLayer() {
    const auto source = Shaders::OfStillLayer();
    m_program = std::make_unique<ShaderProgram>(source.vertex, source.fragment);
    glGenVertexArrays(1, &m_array);
}

StillLayer::~StillLayer() { glDeleteVertexArrays(1, &m_array); }

void StillLayer::Clear() {
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
}

// Show comes here only once m_kept has been drawn, so it is never null.
void StillLayer::PutOver() {
    m_kept->Bind();
    m_program->Use();
    glBindVertexArray(m_array);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

}  // namespace Korrin::Platform
