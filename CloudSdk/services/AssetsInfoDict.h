/*
 * Declares the map type from std::string to Assets::Info, by macro.
 */
#pragma once
#include "CloudSdk/native/SwigTypeExtensions.h"
#include "CloudSdk/services/Assets.h"

namespace Nimbo {

NIMBO_MAP(AssetsInfoDict, std::string, Assets::Info)

}  // namespace Nimbo
