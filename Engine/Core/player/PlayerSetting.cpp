/*
 * Answers by one lookup in the player's settings, which tells a missing entry by a null pointer.
 */
#include "Engine/Core/player/PlayerSetting.h"

#include "Engine/Core/player/Player.h"

namespace Korrin::Engine::Core {

bool PlayerSettingsExt::PNEnabled(const Player& player, PlayerSetting pushType) {
    const std::int32_t* const value = player.Settings().Find(pushType);
    return value && *value > 0;
}

}  // namespace Korrin::Engine::Core
