// One of the items that UseItemPopup offers: to be used, or to be bought for that.
#pragma once
#include <string>

#include "Client/core/Names.h"
#include "Client/screens/ItemIcon.h"

namespace Korrin::Client {

class UseItemRow : public Component {
public:
    static void Describe(Description<UseItemRow>& is);

    // `amount` is how many are of use at once. `showBubble`: a button of its own offers that.
    void Init(const std::string& item, Rules::HexPos hexPos, int amount, bool showBubble);

    void Clicked();          // use one
    void MultiUseClicked();  // use as many as the bubble says
    void OnDisableClicked();

private:
    void InitFreeRetreat();
    Rules::Status StatusOf(const Rules::ConfigItem& item, Rules::HexPos hexPos) const;

    Ref<BLWText> m_name, m_description;
    Ref<ItemIcon> m_icon;
    Ref<BLWLayout> m_layout;  // "Use" and "Buy and use", with a button each
    Ref<BLWButton> m_purchaseButton, m_purchaseButton2;
    Ref<BLWButton> m_amountBubble;
    Ref<Object> m_bubble;

    int m_amount = 0;
    std::string m_item;  // empty for the retreat that needs none
    bool m_purchase = false;
    Rules::Status m_status{};  // why it can't be used
};

}  // namespace Korrin::Client
