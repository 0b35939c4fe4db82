#include "Client/map/screens/ContesterListElement.h"

#include "Client/map/Contest.h"
#include "Client/map/screens/GuildSign.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

void ContesterListElement::Describe(Description<ContesterListElement>& is) {
    is.Field("m_guildNameText", &ContesterListElement::m_guildNameText);
    is.Field("m_guildIcon", &ContesterListElement::m_guildIcon);
    is.Field("m_timeText", &ContesterListElement::m_timeText);
    is.Field("m_contestProgress", &ContesterListElement::m_contestProgress);
}

void ContesterListElement::SetInfo(const Rules::POI& poi, const Rules::POI::ContestStatus& contest) {
    const GuildSign guild = GuildSign::Of(contest.GuildId());
    m_guildNameText->SetLabel(guild.tag);
    m_guildIcon->SetTint(guild.color);
    UpdateContent(poi, contest);
}

void ContesterListElement::UpdateContent(const Rules::POI& poi, const Rules::POI::ContestStatus& contest) {
    m_timeText->SetLabel(Brellow::Utils::BLWFormattingUtils::TimeToMinsSecs(Contest::SecondsLeft(contest)));
    m_contestProgress->SetFillAmount(Contest::Progress(poi, contest));
}

}  // namespace Korrin::Client
