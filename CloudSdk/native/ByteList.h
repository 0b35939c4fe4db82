/*
 * Declares the library's list of bytes, with its search functions.
 */
#pragma once
#include "CloudSdk/native/SwigTypeExtensions.h"

namespace Nimbo {

NIMBO_LIST(ByteList, std::uint8_t, NIMBO_LIST_SEARCH(ByteList))

}  // namespace Nimbo
