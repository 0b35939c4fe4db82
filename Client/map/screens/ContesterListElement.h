// A row of the guilds that contest an outpost: how far each one is.
#pragma once
#include "Client/core/Names.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Platform {
class Image;
}

namespace Korrin::Client {

class ContesterListElement : public Component {
public:
    static void Describe(Description<ContesterListElement>& is);

    void SetInfo(const Rules::POI& poi, const Rules::POI::ContestStatus& contest);
    void UpdateContent(const Rules::POI& poi, const Rules::POI::ContestStatus& contest);  // while it counts down

private:
    Ref<BLWText> m_guildNameText;
    Ref<Platform::Image> m_guildIcon;
    Ref<BLWText> m_timeText;
    Ref<Platform::Image> m_contestProgress;
};

}  // namespace Korrin::Client
