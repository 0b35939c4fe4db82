#include "Client/base/screens/RequirementsUI.h"

#include "Client/base/screens/RequirementRow.h"
#include "Platform/scene/canvas/ScrollArea.h"
#include "Utils/widgets/BLWCollection.h"

namespace Korrin::Client {

void RequirementsUI::Describe(Description<RequirementsUI>& is) {
    is.Field("m_requirementRows", &RequirementsUI::m_requirementRows);
    is.Field("m_scrollRect", &RequirementsUI::m_scrollRect);
}

void RequirementsUI::Init(const Requirements& requirements, std::string_view layout) {
    const auto rows = m_requirementRows->Resize<RequirementRow>(requirements.Reqs.size());
    for (std::size_t i = 0; i < rows.size(); ++i) rows[i]->Init(requirements.Reqs[i], layout);
}

void RequirementsUI::Reset() { m_scrollRect->SetVerticalPosition(1); }

}  // namespace Korrin::Client
