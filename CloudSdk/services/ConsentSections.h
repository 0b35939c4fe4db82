/*
 * Declares the list type through which Consent::Sections reads its sections.
 */
#pragma once
#include "CloudSdk/native/SwigTypeExtensions.h"
#include "CloudSdk/services/Consents.h"

namespace Nimbo {

NIMBO_LIST(ConsentSections, Consents::Section)

}  // namespace Nimbo
