/*
 * Declares the native list of texts, with the NIMBO_LIST_SEARCH additions.
 */
#pragma once
#include "CloudSdk/native/SwigTypeExtensions.h"

namespace Nimbo {

NIMBO_LIST(StringList, std::string, NIMBO_LIST_SEARCH(StringList))

}  // namespace Nimbo
