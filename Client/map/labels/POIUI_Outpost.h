// The label over an outpost: the flag of the guild that holds it, and how far another one has come in contesting it.
#pragma once
#include "Client/map/labels/POIUI.h"

namespace Korrin::Platform {
class Image;
}

namespace Korrin::Client {

class POIUI_Outpost : public POIUI {
public:
    static void Describe(Description<POIUI_Outpost>& is);

    POIUI_Type GetUIType() const override { return POIUI_Type::Outpost; }
    void Fill() override;

    void OnEnable() override;
    void OnDisable() override;

protected:
    void UpdateUI() override;

private:
    void ShowContest(bool isShown);

    Ref<Platform::Image> m_guildIcon;
    Ref<Platform::Image> m_contestingGuildIcon;
    Ref<Object> m_flagRoot;
    float m_flagPositionY = 0;
    Ref<Object> m_contestAlert;
    Ref<Object> m_contestInfo;
    Ref<Platform::Image> m_contestProgress;
    Ref<Object> m_contestionTimer;  // what moves while a contest runs
    Ref<BLWText> m_contestionTimerLabel;
};

}  // namespace Korrin::Client
