#include "Client/debug/DebugPanelView.h"

#include <algorithm>
#include <vector>

#include "Client/debug/DebugOptions.h"
#include "Platform/input/Input.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/TextField.h"
#include "Platform/scene/templates/Resources.h"
#include "Platform/services/Services.h"
#include "Utils/widgets/BLWButton.h"
#include "Utils/widgets/BLWCollection.h"

namespace Korrin::Client {

using Platform::DebugEntry;
using Platform::DebugField;

void DebugPanelView::Describe(Description<DebugPanelView>& is) {
    is.Field("m_trigger", &DebugPanelView::m_trigger);
    is.Field("m_triggerLook", &DebugPanelView::m_triggerLook);
    is.Field("m_panel", &DebugPanelView::m_panel);
    is.Field("m_categories", &DebugPanelView::m_categories);
    is.Field("m_entries", &DebugPanelView::m_entries);
    is.Field("m_fieldRow", &DebugPanelView::m_fieldRow);
    is.Field("m_fieldName", &DebugPanelView::m_fieldName);
    is.Field("m_field", &DebugPanelView::m_field);
    is.Operation("TriggerClicked", &DebugPanelView::TriggerClicked);
    is.Operation("CloseClicked", &DebugPanelView::CloseClicked);
    is.Operation("TextChanged", &DebugPanelView::TextChanged);
}

void DebugPanelView::Create(Object& parent) {
    const auto& panel = Platform::Services::Current().debugPanel;
    if (!panel) return;
    DebugOptions::Fill(*panel);
    Object::Create(Platform::Resources::LoadTemplate("Main/DebugPanel"), &parent);
}
Platform::DebugPanel& DebugPanelView::Panel() const { return *Platform::Services::Current().debugPanel; }

// ---- the button ----

void DebugPanelView::OnWake() { m_category = Panel().entries.front().category; }

void DebugPanelView::OnFrame() {
    // What lies behind it doesn't hear of the back key.
    if (Panel().IsOpen() && Platform::Stage::Current().Inputs().Take(Platform::Key::Escape)) Panel().Hide();
    const bool isOpen = Panel().IsOpen();
    m_trigger->SetActive(!isOpen);
    m_triggerLook->SetActive(Panel().IsTriggerShown());
    if (isOpen && !m_panel->IsActive()) Open();
    m_panel->SetActive(isOpen);
}

void DebugPanelView::TriggerClicked() {
    constexpr float quick = 0.5f;
    const float now = Platform::Stage::Current().Time().UnscaledNow();
    m_taps = now - m_lastTap < quick ? m_taps + 1 : 1;
    m_lastTap = now;
    if (Panel().IsTriggerShown() || m_taps >= 3) Panel().Open();
}
void DebugPanelView::CloseClicked() { Panel().Hide(); }

// ---- the panel ----

void DebugPanelView::Open() {
    std::vector<std::string> names;
    for (const DebugEntry& entry : Panel().entries)
        if (std::ranges::find(names, entry.category) == names.end()) names.push_back(entry.category);
    const auto tabs = m_categories->Create<BLWButton>(static_cast<int>(names.size()));
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        tabs[i]->SetLabel(names[i]);
        tabs[i]->SetListener([this, tab = tabs[i], name = names[i]](BLWButton&) { Fill(*tab, name); });
    }
    const auto last = std::ranges::find(names, m_category) - names.begin();
    Fill(*tabs[last], m_category);
}

void DebugPanelView::Fill(BLWButton& opened, const std::string& category) {
    for (BLWButton* const tab : m_categories->GetCollection<BLWButton>()) tab->SetActive(tab != &opened);
    m_category = category;
    std::vector<std::string> names;
    for (const DebugEntry& entry : Panel().entries)
        if (entry.category == category) names.push_back(entry.name);
    const auto buttons = m_entries->Create<BLWButton>(static_cast<int>(names.size()));
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        buttons[i]->SetLabel(names[i]);
        buttons[i]->SetListener([this, name = names[i]](BLWButton&) { Panel().Press(m_category, name); });
    }

    const auto field = std::ranges::find(Panel().fields, category, &DebugField::category);
    m_fieldRow->SetActive(field != Panel().fields.end());
    if (field == Panel().fields.end()) return;
    m_fieldName->SetLabel(field->name);
    m_field->SetText(field->read());
}

void DebugPanelView::TextChanged(std::string text) {
    const auto field = std::ranges::find(Panel().fields, m_category, &DebugField::category);
    if (field != Panel().fields.end()) field->write(text);
}

}  // namespace Korrin::Client
