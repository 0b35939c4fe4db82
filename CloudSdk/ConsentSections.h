#pragma once
#include "CloudSdk/Consents.h"
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

struct ConsentSectionsEntries {
    NIMBO_LIST_ENTRIES(ConsentSections);
};
using ConsentSections = NativeList<ConsentSectionsEntries, Consents::Section>;
template <>
struct NativeFor<ConsentSections::Plain> {
    using Type = ConsentSections;
};

}  // namespace Nimbo
