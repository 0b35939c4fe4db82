#include "ServerFramework/Base/Pack.h"

#include "Base/Text.h"

namespace ServerFramework::Detail {

void RaiseOutsideBytes(std::size_t offset, std::size_t count, std::size_t size) {
    throw Korrin::OutOfRange(Korrin::FormatText("{0} bytes at {1} do not lie inside {2}", count, offset, size));
}

}  // namespace ServerFramework::Detail
