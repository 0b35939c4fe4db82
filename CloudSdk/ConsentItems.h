/*
 * Defines the native list whose elements are Consents::Consent.
 */
#pragma once
#include "CloudSdk/Consents.h"
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

NIMBO_LIST(ConsentItems, Consents::Consent)

}  // namespace Nimbo
