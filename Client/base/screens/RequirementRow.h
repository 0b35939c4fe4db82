// A row of RequirementsUI: what is needed, how much of it is there, and a button that leads to what is missing.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "Client/base/screens/Requirements.h"

namespace Korrin::Platform {
class Image;
struct Sprite;
}  // namespace Korrin::Platform

namespace Korrin::Client {

class RequirementRow : public Component {
public:
    static void Describe(Description<RequirementRow>& is);

    void Init(const Requirement& req, std::string_view layout);
    void OnButtonClicked();

    void OnFrame() override;  // what is under way has a timer

private:
    using SpritePtr = std::shared_ptr<const Platform::Sprite>;

    void Fill();
    void FillItem();
    void FillPrereq();
    void FillUpgradableInProgress();
    void FillWorkInProgress();
    void Show(const SpritePtr& icon, std::string name, std::string count);
    void ShowMet();
    void ShowMissing(const Color& color, std::string_view button);  // a key

    Ref<BLWLayout> m_layout;
    Ref<Platform::Image> m_icon;
    Ref<BLWText> m_name, m_count;
    Ref<BLWButton> m_button;
    Ref<Object> m_checkmark;
    Color m_colorHave, m_colorHaveCredits, m_colorDontHave;  // the second: tokens make up for it
    SpritePtr m_buildingIcon, m_workInProgressIcon, m_skillIcon, m_armyUnitSkillIcon;
    Requirement m_req;
};

}  // namespace Korrin::Client
