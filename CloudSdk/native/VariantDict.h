/*
 * Declares the native map with text keys and Variant values.
 */
#pragma once
#include "CloudSdk/native/SwigTypeExtensions.h"
#include "CloudSdk/native/Variant.h"

namespace Nimbo {

NIMBO_MAP(VariantDict, std::string, Variant)

}  // namespace Nimbo
