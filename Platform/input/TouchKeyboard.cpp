#include "Platform/input/TouchKeyboard.h"

#include <algorithm>

#include "Platform/input/Input.h"

namespace Korrin::Platform {

namespace {
std::weak_ptr<TouchKeyboard> s_open;

void RemoveLastCharacter(std::string& utf8) {
    while (!utf8.empty()) {
        const char last = utf8.back();
        utf8.pop_back();
        if ((last & 0xC0) != 0x80) return;
    }
}
}  // namespace

std::shared_ptr<TouchKeyboard> TouchKeyboard::Open(std::string text, const KeyboardOptions& options) {
    if (const auto former = Current()) former->Close();
    auto keyboard = std::make_shared<TouchKeyboard>();
    keyboard->m_text = std::move(text);
    keyboard->m_options = options;
    s_open = keyboard;
    return keyboard;
}

std::shared_ptr<TouchKeyboard> TouchKeyboard::Current() {
    const auto open = s_open.lock();
    return open && open->IsOpen() ? open : nullptr;
}

void TouchKeyboard::Close() {
    if (IsOpen()) m_status = KeyboardStatus::LostFocus;
}

void TouchKeyboard::Take(Input& input) {
    const auto open = Current();
    if (!open) return;
    for (const char c : input.TypedText())
        if (open->m_options.kind == KeyboardKind::Text || (c >= '0' && c <= '9') || c == '-') open->m_text += c;
    if (input.WentDown(Key::Backspace)) RemoveLastCharacter(open->m_text);
    if (input.Take(Key::Escape))  // the back key closes the keyboard, and nothing else
        open->m_status = KeyboardStatus::Cancelled;
    else if (std::ranges::any_of(input.Touches(), &Touch::began) ||
             (input.WentDown(Key::Return) && !open->m_options.multiLine))
        open->m_status = KeyboardStatus::Done;
}

}  // namespace Korrin::Platform
