#include "Utils/Upward.h"

namespace Brellow::Utils::Upward {

Slots& Current() {
    static Slots slots;
    return slots;
}

}  // namespace Brellow::Utils::Upward
