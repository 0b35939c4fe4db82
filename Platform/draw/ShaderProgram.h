// A pair of shaders on the graphics card.
#pragma once
#include <string>
#include <string_view>

namespace Korrin::Platform {

class ShaderProgram {
public:
    // Their sources without the first lines, which all shaders share. Raises IoError with what the card says of a
    // fault.
    ShaderProgram(const std::string& vertex, const std::string& fragment);
    ~ShaderProgram();
    ShaderProgram(const ShaderProgram&) = delete;

    void Use() const;
    // While it is in use. A name that the shaders don't have changes nothing.
    void Set(const char* name, int value) const;
    void Set(const char* name, float x, float y) const;

private:
    unsigned m_id = 0;
};

}  // namespace Korrin::Platform
