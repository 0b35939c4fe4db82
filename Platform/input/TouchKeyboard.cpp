#include "Platform/input/TouchKeyboard.h"

#include <algorithm>
#include <utility>

#include "Platform/input/Input.h"

namespace Korrin::Platform {

namespace {
std::weak_ptr<TouchKeyboard> s_open;
}  // namespace

std::shared_ptr<TouchKeyboard> TouchKeyboard::Open(std::string text, const KeyboardOptions& options) {
    if (const auto former = Current()) former->Close();
    auto keyboard = std::make_shared<TouchKeyboard>();
    keyboard->m_text = std::move(text);
    keyboard->m_options = options;
    keyboard->m_isReplaced = options.kind == KeyboardKind::NumberPad;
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

void TouchKeyboard::Write(char c) {
    if (std::exchange(m_isReplaced, false)) m_text.clear();
    m_text += c;
}

void TouchKeyboard::RemoveLastCharacter() {
    m_isReplaced = false;
    while (!m_text.empty()) {
        const char last = m_text.back();
        m_text.pop_back();
        if ((last & 0xC0) != 0x80) return;
    }
}

void TouchKeyboard::Take(Input& input) {
    const auto open = Current();
    if (!open) return;
    for (const char c : input.TypedText())
        if (c == '\b')
            open->RemoveLastCharacter();
        else if (open->m_options.kind == KeyboardKind::Text || (c >= '0' && c <= '9') || c == '-')
            open->Write(c);
    if (input.Take(Key::Escape))  // the back key closes the keyboard, and nothing else
        open->m_status = KeyboardStatus::Cancelled;
    else if (std::ranges::any_of(input.Touches(), &Touch::began) ||
             (input.WentDown(Key::Return) && !open->m_options.multiLine))
        open->m_status = KeyboardStatus::Done;
}

}  // namespace Korrin::Platform
