#include "Client/map/labels/POIUI_Base.h"

#include "Client/core/Core.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

using Brellow::Utils::BLWFormattingUtils::NumberToString;

void POIUI_Base::Describe(Description<POIUI_Base>& is) {
    is.Inherits<POIUI>();
    is.Field("m_level", &POIUI_Base::m_level);
    is.Field("m_playerName", &POIUI_Base::m_playerName);
    is.Field("m_avatarIcon", &POIUI_Base::m_avatarIcon);
    is.Field("m_guildIcon", &POIUI_Base::m_guildIcon);
    is.Field("m_playerColor", &POIUI_Base::m_playerColor);
    is.Field("m_guildMemberColor", &POIUI_Base::m_guildMemberColor);
    is.Field("m_otherPlayerColor", &POIUI_Base::m_otherPlayerColor);
    is.Field("m_avatarIconPositionY", &POIUI_Base::m_avatarIconPositionY);
}

void POIUI_Base::Fill() {
    const Rules::Player* const owner = Occupier();
    m_playerBase = owner && owner->Id() == Core::Player().Id();
    m_avatarIcon->SetActive(m_playerBase);
    m_guildIcon->SetTint(GuildColor(owner ? owner->GuildId() : std::nullopt));
    m_level->SetLabel(owner ? NumberToString(owner->Tier()) : "");
    m_playerName->SetLabel(owner ? Rules::PlayerOps::PlayerNameWithGuild(Core::GameState(), *owner) : "");
    m_playerName->SetColor(owner ? NameColor(*owner) : m_otherPlayerColor);
}

Color POIUI_Base::NameColor(const Rules::Player& owner) const {
    if (m_playerBase) return m_playerColor;
    return owner.GuildId() == Core::Player().GuildId() ? m_guildMemberColor : m_otherPlayerColor;
}

void POIUI_Base::UpdateUI() {
    if (m_playerBase) PlaceAbove(*m_avatarIcon, m_avatarIconPositionY);
}

}  // namespace Korrin::Client
