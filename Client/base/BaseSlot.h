// A place for a building. Its number is the name of its object; a finger finds it by the collider there.
#pragma once
#include <cstdint>

#include "Client/core/Names.h"

namespace Korrin::Client {

class BaseSlot : public Component {
public:
    std::int32_t SlotNumber() const;  // 0 for a name that is no number
};

}  // namespace Korrin::Client
