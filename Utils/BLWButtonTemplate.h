// The look of a button: the component on the root of a tree with its texts, icons and, beside it, the BLWLayout of the
// button's states.
#pragma once
#include <string>
#include <vector>

#include "Utils/BLWButtonIcon.h"
#include "Utils/BLWText.h"

namespace Brellow::Utils {

class BLWButtonTemplate : public Component {
public:
    void SetLabel(const std::string& label, BLWText::BLWTextFieldID fieldID);
    void SetColor(const Color& color, BLWText::BLWTextFieldID fieldID);
    void SetIcon(const std::shared_ptr<const Korrin::Platform::Sprite>& sprite, int iconNumber);

private:
    void Collect();  // once: what is added below later does not count

    bool m_collected = false;
    std::vector<Ref<BLWText>> m_labels;
    std::vector<Ref<BLWButtonIcon>> m_icons;
};

}  // namespace Brellow::Utils
