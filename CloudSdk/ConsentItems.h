#pragma once
#include "CloudSdk/Consents.h"
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

struct ConsentItemsEntries {
    NIMBO_LIST_ENTRIES(ConsentItems);
};
using ConsentItems = NativeList<ConsentItemsEntries, Consents::Consent>;
template <>
struct NativeFor<ConsentItems::Plain> {
    using Type = ConsentItems;
};

}  // namespace Nimbo
