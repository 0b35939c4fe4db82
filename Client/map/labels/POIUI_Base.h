// The label over a player's base: level, name, and the colour of the guild. The own one has a mark above it.
#pragma once
#include "Client/map/labels/POIUI.h"

namespace Korrin::Platform {
class Image;
}

namespace Korrin::Client {

class POIUI_Base : public POIUI {
public:
    static void Describe(Description<POIUI_Base>& is);

    POIUI_Type GetUIType() const override { return POIUI_Type::Base; }
    void Fill() override;

protected:
    void UpdateUI() override;

private:
    Color NameColor(const Rules::Player& owner) const;

    Ref<BLWText> m_level;
    Ref<BLWText> m_playerName;
    Ref<Object> m_avatarIcon;
    Ref<Platform::Image> m_guildIcon;
    Color m_playerColor, m_guildMemberColor, m_otherPlayerColor;
    float m_avatarIconPositionY = 30;
    bool m_playerBase = false;
};

}  // namespace Korrin::Client
