// The list of what an order needs: whether it is there, and the way to what is missing.
#pragma once
#include <string_view>

#include "Client/base/screens/Requirements.h"

namespace Korrin::Platform {
class ScrollArea;
}

namespace Korrin::Client {

class RequirementsUI : public Component {
public:
    static void Describe(Description<RequirementsUI>& is);

    // `layout` is one of the rows'. What was scrolled stays where it is.
    void Init(const Requirements& requirements, std::string_view layout);
    void Reset();  // scrolls to the top

private:
    Ref<BLWCollection> m_requirementRows;
    Ref<Platform::ScrollArea> m_scrollRect;
};

}  // namespace Korrin::Client
