// A button. Its look is an object of its own below it, which it can swap; texts, icons and state are the button's, and
// go into whatever look it wears.
//
//     m_mainButton->SetLabel(Upward::Text("button.ok"));
//     m_mainButton->SetListener([this](BLWButton&) { HideMe(); });
//     m_mainButton->SetActive(canPay);
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "Platform/input/PointerHandlers.h"
#include "Platform/scene/canvas/UiEvent.h"
#include "Utils/widgets/BLWButtonTemplate.h"
#include "Utils/widgets/BLWLayout.h"

namespace Brellow::Utils {

class BLWButton : public Component,
                  public Korrin::Platform::PointerClickHandler,
                  public Korrin::Platform::PointerPressHandler {
public:
    using BLWTextFieldID = BLWText::BLWTextFieldID;
    using PointerEvent = Korrin::Platform::PointerEvent;
    using SpritePtr = std::shared_ptr<const Korrin::Platform::Sprite>;
    using BLWButtonClick = std::function<void(BLWButton&)>;
    KORRIN_MEMBER_ENUM(BLWButtonState, active = 0, pressed = 1, disabled = 2)  // also the names of the look's layouts
    KORRIN_MEMBER_ENUM(ButtonAudioId, none = 0, select = 1, back = 2, invalid = 99)

    static void Describe(Description<BLWButton>& is);

    BLWButtonTemplate* VisualButton() const { return m_visualButton.Get(); }
    Ref<BLWLayout> Layout();  // of the look, or none: that of a damaged file may lack it

    // The main label, and those that the template names in m_otherLabels.
    void SetLabel(std::string label, BLWTextFieldID fieldID = BLWTextFieldID::Main);
    void SetIcon(SpritePtr sprite, int iconNumber = 0);
    void SetColor(const Color& color);  // of the main label
    // The only one from now on: also those of the template are gone.
    void SetListener(BLWButtonClick callback);
    void SetActive(bool enabled);  // a disabled button still raises OnDisabledClick
    virtual void SetButtonState(BLWButtonState state);
    // Wears a look made of this template, in the place, size and state of the old one. Icons have to be set again.
    void SetTemplate(const std::shared_ptr<const Template>& from);

    void UpdateLabels();
    void UpdateIcons();

    Korrin::Platform::UiEvent<> OnClick;
    Korrin::Platform::UiEvent<> OnDisabledClick;

    void OnWake() override;
    void OnPointerClick(const PointerEvent& pointer) override;
    void OnPointerDown(const PointerEvent& pointer) override;
    void OnPointerUp(const PointerEvent& pointer) override;

private:
    void UpdateLabel(BLWTextFieldID fieldID);
    const std::string* KeyOf(BLWTextFieldID fieldID) const;  // none: only scripts fill it

    std::string m_key = "Button";
    std::vector<SpritePtr> m_icons;  // by icon number
    BLWButtonClick m_onBLWButtonClick;
    Ref<BLWButtonTemplate> m_visualButton;
    std::vector<BLWTextFieldID> m_otherLabels;
    std::vector<std::string> m_otherLabelValues;  // the key of each; there may be fewer
    std::string m_activeLayout;                   // that it begins with; empty: the look's own
    bool m_disablePressedState = false;
    ButtonAudioId m_audioId = ButtonAudioId::select;

    Ref<BLWLayout> m_layout;
    std::map<BLWTextFieldID, std::string> m_labelOverrides;
    SpareObjects m_unusedTemplates;
    bool m_disabled = false;
};

}  // namespace Brellow::Utils
