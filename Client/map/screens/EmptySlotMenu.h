// The menu at a hex where nothing stands: the player may move the base there. It follows the hex on the screen, and
// closes itself when the hex is taken.
#pragma once
#include "Client/core/Names.h"
#include "Engine/Core/values/HexPos.h"

namespace Korrin::Client {

class EmptySlotMenu : public Component {
public:
    static void Describe(Description<EmptySlotMenu>& is);

    void Init(Rules::HexPos hexPos);
    Rules::HexPos HexPos() const { return m_hexPos; }

    void TeleportClicked();

    void OnLateFrame() override;

private:
    void Close();

    Rules::HexPos m_hexPos = Rules::HexPos::Bad;
};

}  // namespace Korrin::Client
