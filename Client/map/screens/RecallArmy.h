// Asks whether an army shall come home from where it is. The question goes away when the army leaves by itself.
#pragma once
#include <functional>
#include <string_view>

#include "Base/Guid.h"
#include "Client/core/Names.h"

namespace Korrin::Client {

class RecallArmy : public BLWScreen {
public:
    // Title and message are keys, or texts that stand for themselves. The callback comes after the popup has closed.
    static void Open(std::string_view title, std::string_view message, const Rules::OutArmy& army,
                     std::function<void()> callback);
    static void Describe(Description<RecallArmy>& is);

    void Confirmed();

    void OnLateFrame() override;

private:
    void InitConfirmation(std::string_view title, std::string_view message, const Rules::OutArmy& army,
                          std::function<void()> callback);

    Ref<BLWText> m_title, m_label;
    Ref<BLWLayout> m_layout;
    Ref<BLWButton> m_mainButton, m_secondButton;
    std::function<void()> m_callback;
    Guid m_army{};
};

}  // namespace Korrin::Client
