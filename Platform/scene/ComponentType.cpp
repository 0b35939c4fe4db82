#include "Platform/scene/ComponentType.h"

namespace Korrin::Platform {

std::size_t ComponentType::NextCast() {
    static std::size_t next = 0;
    return next++;
}

}  // namespace Korrin::Platform
