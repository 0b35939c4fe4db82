/*
 * Defines the native map from texts to Assets::Info.
 */
#pragma once
#include "CloudSdk/Assets.h"
#include "CloudSdk/SwigTypeExtensions.h"

namespace Nimbo {

NIMBO_MAP(AssetsInfoDict, std::string, Assets::Info)

}  // namespace Nimbo
