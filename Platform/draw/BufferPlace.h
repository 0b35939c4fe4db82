// Where something lies in a buffer of the graphics card: OpenGL takes that number as a pointer.
#pragma once
#include <cstddef>

namespace Korrin::Platform {

inline const void* BufferPlace(std::size_t bytes) {
    return reinterpret_cast<const void*>(bytes);  // NOLINT(performance-no-int-to-ptr)
}

}  // namespace Korrin::Platform
