// The keyboard that the device shows for one text. On a machine with keys it is these: typed text arrives here while
// one is open, Return or a touch confirms and Escape cancels. The first figure typed takes the place of a former
// number. Whoever opens one shows what is written. One is open at a time; opening another takes the focus from it.
#pragma once
#include <memory>
#include <string>

#include "Base/Enum.h"

namespace Korrin::Platform {

class Input;

KORRIN_ENUM(KeyboardKind, Text, NumberPad)
KORRIN_ENUM(KeyboardStatus, Visible, Done, Cancelled, LostFocus)

struct KeyboardOptions {
    KeyboardKind kind = KeyboardKind::Text;
    bool autocorrection = false, multiLine = false, secure = false, alert = false;
};

class TouchKeyboard {
public:
    static std::shared_ptr<TouchKeyboard> Open(std::string text, const KeyboardOptions& options = {});
    // The open one, or none.
    static std::shared_ptr<TouchKeyboard> Current();

    bool IsOpen() const { return m_status == KeyboardStatus::Visible; }
    KeyboardStatus Status() const { return m_status; }
    const std::string& Text() const { return m_text; }  // UTF-8
    void Close();                                       // loses the focus

private:
    friend class Stage;
    static void Take(Input& input);  // once a frame
    void Write(char c);
    void RemoveLastCharacter();

    std::string m_text;
    bool m_isReplaced = false;  // by the next character
    KeyboardOptions m_options;
    KeyboardStatus m_status = KeyboardStatus::Visible;
};

}  // namespace Korrin::Platform
