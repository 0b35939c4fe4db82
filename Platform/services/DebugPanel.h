// The developers' panel: buttons and text fields of the application, by category.
//
// The application fills the table; the panel shows it and is asked only whether it is open. A build without a panel has
// none, see Services.h.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Korrin::Platform {

struct DebugEntry {
    std::string category;
    std::string name;
    bool hides = false;  // the panel closes before the action, so that its effect is seen
    std::function<void()> action;
};
struct DebugField {
    std::string category;
    std::string name;
    std::function<std::string()> read;
    std::function<void(const std::string&)> write;
};

class DebugPanel {
public:
    std::vector<DebugEntry> entries;
    std::vector<DebugField> fields;

    bool IsOpen() const { return m_open; }
    void Open() { m_open = true; }
    void Hide() { m_open = false; }

    // The small button on the screen that opens it.
    bool IsTriggerShown() const { return m_triggerShown; }
    void ShowTrigger(bool shown) { m_triggerShown = shown; }

    // What its button does. False when there is no such entry.
    bool Press(std::string_view category, std::string_view name);

private:
    bool m_open = false;
    bool m_triggerShown = true;
};

}  // namespace Korrin::Platform
