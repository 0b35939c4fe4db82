/*
 * Declares the native map with text keys and text values.
 */
#pragma once
#include "CloudSdk/native/SwigTypeExtensions.h"

namespace Nimbo {

NIMBO_MAP(StringDict, std::string, std::string)

}  // namespace Nimbo
