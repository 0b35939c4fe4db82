/*
 * Declares the list type for Consents::Consent, by macro.
 */
#pragma once
#include "CloudSdk/native/SwigTypeExtensions.h"
#include "CloudSdk/services/Consents.h"

namespace Nimbo {

NIMBO_LIST(ConsentItems, Consents::Consent)

}  // namespace Nimbo
