// The picture of an item, with how many there are. A time skip also says how much time it skips.
#pragma once
#include "Client/core/Names.h"
#include "Platform/scene/canvas/Image.h"

namespace Korrin::Engine::Core {
struct ConfigItem;
}

namespace Korrin::Client {

class ItemIcon : public Component {
public:
    static void Describe(Description<ItemIcon>& is);

    void Init(const Rules::ConfigItem& item, int amount);

private:
    Ref<Platform::Image> m_background, m_icon;
    Ref<BLWText> m_amount;
    Ref<Object> m_stat;
    Ref<BLWText> m_statDuration;
};

}  // namespace Korrin::Client
