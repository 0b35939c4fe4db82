/*
 * Defines the native map from texts to Variant.
 */
#pragma once
#include "CloudSdk/SwigTypeExtensions.h"
#include "CloudSdk/Variant.h"

namespace Nimbo {

NIMBO_MAP(VariantDict, std::string, Variant)

}  // namespace Nimbo
