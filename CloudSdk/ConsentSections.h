/*
 * Defines the native list whose elements are Consents::Section.
 */
#pragma once
#include "CloudSdk/Consents.h"
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

NIMBO_LIST(ConsentSections, Consents::Section)

}  // namespace Nimbo
