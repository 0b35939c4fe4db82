// What one sees of the debug panel: a small button at the upper edge, which opens it; the categories, and what is in
// the one that is open. While the button is hidden, three quick taps on its place do the same.
#pragma once
#include <string>

#include "Client/core/Names.h"

namespace Korrin::Platform {
class DebugPanel;
class TextField;
}  // namespace Korrin::Platform

namespace Korrin::Client {

class DebugPanelView : public Component {
public:
    static void Describe(Description<DebugPanelView>& is);
    // With all that developers can do. Nothing where there is no panel.
    static void Create(Object& parent);

    void OnWake() override;
    void OnFrame() override;

private:
    Platform::DebugPanel& Panel() const;
    void Open();
    void Fill(BLWButton& opened, const std::string& category);
    void TriggerClicked();
    void CloseClicked();
    void TextChanged(std::string text);

    Ref<Object> m_trigger;      // takes the taps
    Ref<Object> m_triggerLook;  // is seen
    Ref<Object> m_panel;
    Ref<BLWCollection> m_categories;
    Ref<BLWCollection> m_entries;
    Ref<Object> m_fieldRow;
    Ref<BLWText> m_fieldName;
    Ref<Platform::TextField> m_field;

    std::string m_category;
    int m_taps = 0;
    float m_lastTap = 0;
};

}  // namespace Korrin::Client
