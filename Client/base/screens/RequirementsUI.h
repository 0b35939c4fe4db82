// The list of what an order needs: whether it is there, and the way to what is missing.
#pragma once
#include <string_view>

#include "Client/base/screens/Requirements.h"

namespace Korrin::Client {

class RequirementsUI : public Component {
public:
    void Init(Requirements, std::string_view /*layout*/) {}
    void Reset() {}  // scrolls to the top
};

}  // namespace Korrin::Client
