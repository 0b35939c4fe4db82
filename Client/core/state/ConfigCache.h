// Keeps the last game configuration on the device, so that it is downloaded only when the server has a newer one. It is
// enciphered for one player: for another one there is none.
#pragma once
#include <cstdint>
#include <memory>

#include "Base/Crypto.h"
#include "Engine/Transport/contracts/objects/GameConfig.h"

namespace Korrin::Client::ConfigCache {

// None when there is no file, or when it can't be used, for whatever reason.
std::shared_ptr<const Objects::Config> ReadConfig(std::int64_t playerId);
// A failure is logged, and costs the next start a download.
void WriteConfig(std::int64_t playerId, const Objects::Config& config);
void Delete();

AesKey GetHashAndIV(std::int64_t playerId);

}  // namespace Korrin::Client::ConfigCache
