#include "Client/base/screens/RequirementsUI.h"

#include "Client/base/screens/RequirementRow.h"
#include "Platform/scene/canvas/ScrollArea.h"
#include "Utils/widgets/BLWCollection.h"

namespace Korrin::Client {

void RequirementsUI::Describe(Description<RequirementsUI>& is) {
    is.Field("m_requirementRows", &RequirementsUI::m_requirementRows);
    is.Field("m_scrollRect", &RequirementsUI::m_scrollRect);
}

void RequirementsUI::Init(Requirements requirements, std::string_view layout) {
    m_requirements = std::move(requirements);
    const auto count = static_cast<int>(m_requirements.Reqs.size());
    if (m_requirementRows->GetCount() != count) m_requirementRows->Create(count);
    for (int i = 0; i < count; ++i)
        m_requirementRows->GetItem<RequirementRow>(i)->Init(m_requirements.Reqs[static_cast<std::size_t>(i)], layout);
}

void RequirementsUI::Reset() { m_scrollRect->SetVerticalPosition(1); }

}  // namespace Korrin::Client
