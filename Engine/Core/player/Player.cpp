#include "Engine/Core/player/Player.h"

#include "Base/Text.h"
#include "Engine/Core/army/ScoutReportInfo.h"

namespace Korrin::Engine::Core {

Player::Player(std::int64_t id) : Player(id, Values()) {}
Player::Player(std::int64_t id, Values values) : m_id(id), m_scoutReportInfos(this), m_values(std::move(values)) {}
Player::~Player() = default;

std::string Player::ToString() const {
    return FormatText("Korrin.Engine.Core.Player[{0}:{1}:{2}]", m_id, BaseHexPos(),
                      GuildId() ? NumberToText(*GuildId()) : std::string());
}

}  // namespace Korrin::Engine::Core
