#include "Client/base/screens/RequirementRow.h"

#include "Client/base/Base3D.h"
#include "Client/base/BaseStructure.h"
#include "Client/base/screens/BaseScreen.h"
#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Client/core/LS.h"
#include "Client/screens/HUD.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWButton.h"
#include "Utils/widgets/BLWLayout.h"

namespace Korrin::Client {

using namespace Brellow::Utils::BLWFormattingUtils;
namespace Strings = Rules::Strings;

void RequirementRow::Describe(Description<RequirementRow>& is) {
    is.Field("m_layout", &RequirementRow::m_layout);
    is.Field("m_icon", &RequirementRow::m_icon);
    is.Field("m_name", &RequirementRow::m_name);
    is.Field("m_count", &RequirementRow::m_count);
    is.Field("m_button", &RequirementRow::m_button);
    is.Field("m_checkmark", &RequirementRow::m_checkmark);
    is.Field("m_colorHave", &RequirementRow::m_colorHave);
    is.Field("m_colorHaveCredits", &RequirementRow::m_colorHaveCredits);
    is.Field("m_colorDontHave", &RequirementRow::m_colorDontHave);
    is.Field("m_buildingIcon", &RequirementRow::m_buildingIcon);
    is.Field("m_workInProgressIcon", &RequirementRow::m_workInProgressIcon);
    is.Field("m_skillIcon", &RequirementRow::m_skillIcon);
    is.Field("m_armyUnitSkillIcon", &RequirementRow::m_armyUnitSkillIcon);
    is.Operation("OnButtonClicked", &RequirementRow::OnButtonClicked);
}

void RequirementRow::Init(const Requirement& req, std::string_view layout) {
    m_req = req;
    m_layout->ActivateLayout(layout);
    Fill();
}

void RequirementRow::OnFrame() {
    if (Core::Ready() && m_req.UpgradableInProgress) Fill();
}

// ---- what it shows ----

void RequirementRow::Fill() {
    switch (m_req.Type) {
        case RequirementType::Item:
            return FillItem();
        case RequirementType::Prereq:
            return FillPrereq();
        case RequirementType::UpgradableInProgress:
            return FillUpgradableInProgress();
        case RequirementType::WorkInProgress:
            return FillWorkInProgress();
    }
}

void RequirementRow::FillItem() {
    const auto& stock = Core::Player().Inventory();
    const std::string_view token = Rules::ConfigItem::ResourceToToken(m_req.Item);
    const int have = stock.Num(m_req.Item), tokens = token == m_req.Item ? 0 : stock.Num(token);
    Show(AssetCache::GetSmallResourceIcon(m_req.Item), LS::Get(Rules::ConfigItem{.ID = m_req.Item}.GetNameKey()),
         FormatLargeValue(have) + " / " + FormatLargeValue(m_req.Amount));
    if (have >= m_req.Amount) return ShowMet();
    if (tokens >= m_req.Amount) return ShowMissing(m_colorHaveCredits, "ui.requirements.get");
    ShowMissing(m_colorDontHave, "ui.requirements.buy");
}

namespace {

std::string NameOf(const Rules::UpgradableRecord& record) {
    return std::visit([](const auto& config) { return config ? config->Name : std::string(); }, record);
}

}  // namespace

void RequirementRow::FillPrereq() {
    const std::string& id = m_req.Prereq;
    const bool isStructure = id.starts_with(Strings::CONFIG_STRUCTURE_PREFIX);
    const bool isSkill = id.starts_with(Strings::CONFIG_SKILL_PREFIX);
    const auto* const reached = Rules::UpgradeOps::GetUpgradable(Core::Player(), id);
    const int have = reached ? reached->Level() : 0, need = Rules::ConfigUtils::GetLevel(id);
    Show(isStructure ? m_buildingIcon
         : isSkill   ? m_skillIcon
                     : m_armyUnitSkillIcon,
         LS::Get(NameOfPrereq(id)), LS::Format("ui.requirements.level", have, need));
    if (have >= need) return ShowMet();
    ShowMissing(m_colorDontHave, "ui.requirements.go");
}

void RequirementRow::FillUpgradableInProgress() {
    const Rules::IUpgradable& upgradable = *m_req.UpgradableInProgress;
    const SpritePtr* const icons[] = {&m_buildingIcon, &m_skillIcon, &m_armyUnitSkillIcon};  // as UpgradableKind
    const std::int64_t left = Rules::UpgradeOps::UpgradeTimeLeft(upgradable, Core::Now());
    Show(*icons[static_cast<std::size_t>(upgradable.Kind())], LS::Get(NameOf(upgradable.Record())),
         left > 0 ? TimerToString(ClampToInt32(left), false, false, false)
                  : LS::Get(m_req.IsInTheWay ? "ui.requirements.unclaimed" : "ui.requirements.ready"));
    ShowMissing(m_req.IsInTheWay ? m_colorDontHave : m_colorHave, "ui.requirements.go");
}

namespace {

BaseStructure* ViewOf(const Requirement& req) {
    const auto* const structure = dynamic_cast<const Rules::Structure*>(req.UpgradableInProgress.get());
    return structure ? Base3D::Find(structure->Id()) : nullptr;
}

}  // namespace

void RequirementRow::FillWorkInProgress() {
    const BaseStructure* const view = ViewOf(m_req);
    if (!view) return;
    Show(m_workInProgressIcon, LS::Get(view->GetWorkingName()),
         view->CanCollectWork() ? LS::Get("ui.requirements.unclaimed") : view->GetWorkTimer());
    ShowMissing(m_colorDontHave, "ui.requirements.go");
}

void RequirementRow::Show(const SpritePtr& icon, std::string name, std::string count) {
    m_icon->SetSprite(icon);
    m_icon->SetEnabled(icon != nullptr);
    m_name->SetLabel(std::move(name));
    m_count->SetLabel(std::move(count));
}
void RequirementRow::ShowMet() {
    m_count->SetColor(m_colorHave);
    m_button->Owner().SetActive(false);
    m_checkmark->SetActive(true);
}
void RequirementRow::ShowMissing(const Color& color, std::string_view button) {
    m_count->SetColor(color);
    m_button->Owner().SetActive(true);
    m_button->SetLabel(LS::Get(button));
    m_checkmark->SetActive(false);
}

// ---- where its button leads ----

void RequirementRow::OnButtonClicked() {
    const Requirement req = m_req;  // the base screen closes the one with this row
    BLWScreenManager::Show(ScreenID::BaseScreen);
    BaseScreen* const base = BaseScreen::Opened();
    if (!base) return;
    if (req.Type == RequirementType::WorkInProgress) {
        if (BaseStructure* const view = ViewOf(req))
            view->CanCollectWork() ? view->CollectWork() : view->ActionClicked();
        return;
    }
    const Rules::IUpgradable* const missing = req.Type == RequirementType::Prereq
                                                  ? Rules::UpgradeOps::GetUpgradable(Core::Player(), req.Prereq)
                                                  : req.UpgradableInProgress.get();
    if (const auto* const structure = dynamic_cast<const Rules::Structure*>(missing))
        base->FocusOnStructure(*structure, true);
    else if (!req.Prereq.starts_with(Strings::CONFIG_STRUCTURE_PREFIX))  // there is nothing to go to yet
        HUD::ShowFeatureNotImplemented();
}

}  // namespace Korrin::Client
