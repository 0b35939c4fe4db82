/*
 * Defines the native map from texts to texts.
 */
#pragma once
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

NIMBO_MAP(StringDict, std::string, std::string)

}  // namespace Nimbo
