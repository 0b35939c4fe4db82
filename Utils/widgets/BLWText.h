// A text of a screen: what the localisation has for its key, until a script gives it a text of its own.
//
// It may stand on a screen by itself, or within a button, which then fills it by its field.
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "Base/Enum.h"
#include "Platform/scene/canvas/Label.h"
#include "Utils/scenes/SpareObjects.h"

namespace Brellow::Utils {

class BLWText : public Component {
public:
    KORRIN_MEMBER_ENUM(BLWTextFieldID, Main = 0, Description = 1, Amount = 2, Timer = 3, AlertCount = 4, Price = 5,
                       Aux0 = 6, Aux1 = 7, Aux2 = 8, ScriptOnly = 99)

    static void Describe(Description<BLWText>& is);

    const std::string& Key() const { return m_key; }
    BLWTextFieldID FieldID() const { return m_fieldID; }
    Korrin::Platform::Label* TextLabel() const { return m_textLabel.Get(); }

    // These two concern the text only when the field is its own.
    void SetLabel(std::string label, BLWTextFieldID fieldID = BLWTextFieldID::Main);
    void SetColor(const Color& color, BLWTextFieldID fieldID = BLWTextFieldID::Main);
    void ClearLabel() { SetLabel(""); }
    void SetKey(std::string key);  // also takes back what SetLabel has set

    // What the label shows, until the next refresh.
    std::string Text() const { return m_textLabel ? m_textLabel->Text() : std::string(); }
    void SetText(std::string text);

    void UpdateLabel();
    void UpdateSettings();
    // Shows the text on a label made of this template, and keeps the old one for the way back.
    void SetTemplate(const std::shared_ptr<const Template>& from);

    void OnWake() override;

private:
    std::string m_key = "Text";
    BLWTextFieldID m_fieldID = BLWTextFieldID::Main;
    bool m_forceUpperCase = false;
    bool m_setFromScript = false;  // not filled when it wakes
    Ref<Korrin::Platform::Label> m_textLabel;
    // Without a value: as the label has it.
    std::optional<Korrin::Platform::TextAlignment> m_alignment;
    std::optional<Korrin::Platform::TextOverflow> m_overflowMode;
    std::optional<bool> m_enableWordWrapping;

    std::optional<std::string> m_labelOverride;
    SpareObjects m_unusedTemplates;
};

}  // namespace Brellow::Utils
