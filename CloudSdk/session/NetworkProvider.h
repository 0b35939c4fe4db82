// The networks by which a player can be known.
#pragma once
#include "Base/Enum.h"

namespace Nimbo {

KORRIN_ENUM(NetworkProvider, ProviderFacebook, ProviderGameCenter, ProviderDummy, ProviderBrellowAccount,
            ProviderGoogle, ProviderGameserver)

}  // namespace Nimbo
