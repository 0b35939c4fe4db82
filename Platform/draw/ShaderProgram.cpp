#include "Platform/draw/ShaderProgram.h"

#include <GLES3/gl3.h>

#include <array>

#include "Base/Errors.h"
#include "Platform/draw/Shaders.h"

namespace Korrin::Platform {

namespace {

void Compile(unsigned program, unsigned kind, const std::string& source) {
    const std::string whole = Shaders::Beginning() + source;
    const char* const text = whole.c_str();
    const unsigned shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    int isGood = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
    if (!isGood) {
        std::array<char, 1000> problem{};
        glGetShaderInfoLog(shader, problem.size() - 1, nullptr, problem.data());
        throw IoError("A shader can't be compiled: " + std::string(problem.data()) + source);
    }
    glAttachShader(program, shader);
    glDeleteShader(shader);  // goes with the program
}

}  // namespace

ShaderProgram::ShaderProgram(const std::string& vertex, const std::string& fragment) : m_id(glCreateProgram()) {
    Compile(m_id, GL_VERTEX_SHADER, vertex);
    Compile(m_id, GL_FRAGMENT_SHADER, fragment);
    glLinkProgram(m_id);
    int isGood = 0;
    glGetProgramiv(m_id, GL_LINK_STATUS, &isGood);
    if (!isGood) throw IoError("Two shaders don't fit each other: " + vertex + fragment);
    if (const unsigned view = glGetUniformBlockIndex(m_id, "View"); view != GL_INVALID_INDEX)
        glUniformBlockBinding(m_id, view, Shaders::ViewBinding);
}

ShaderProgram::~ShaderProgram() { glDeleteProgram(m_id); }

void ShaderProgram::Use() const { glUseProgram(m_id); }

void ShaderProgram::Set(const char* name, int value) const { glUniform1i(glGetUniformLocation(m_id, name), value); }

void ShaderProgram::Set(const char* name, float x, float y) const {
    glUniform2f(glGetUniformLocation(m_id, name), x, y);
}

}  // namespace Korrin::Platform
