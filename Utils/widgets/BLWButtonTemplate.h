// The look of a button: the component on the root of a tree with its texts, icons and, beside it, the BLWLayout of the
// button's states. One whose layouts are about its content ("cost", "timer") shrinks a little under the finger.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "Utils/widgets/BLWButtonIcon.h"
#include "Utils/widgets/BLWText.h"

namespace Brellow::Utils {

class BLWButtonTemplate : public Component {
public:
    void SetLabel(const std::string& label, BLWText::BLWTextFieldID fieldID);
    void SetColor(const Color& color, BLWText::BLWTextFieldID fieldID);
    void SetIcon(const std::shared_ptr<const Korrin::Platform::Sprite>& sprite, int iconNumber);
    void SetPressed(bool pressed);

private:
    void Collect();  // once: what is added below later does not count

    bool m_collected = false;
    std::vector<Ref<BLWText>> m_labels;
    std::vector<Ref<BLWButtonIcon>> m_icons;
    std::optional<Vector3> m_scaleAtRest;  // while it is pressed
};

}  // namespace Brellow::Utils
