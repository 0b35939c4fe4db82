#include "Client/base/screens/BaseScreen.h"

#include <algorithm>
#include <functional>
#include <vector>

#include "Client/base/Base3D.h"
#include "Client/base/BaseCameraControl.h"
#include "Client/base/BaseSlot.h"
#include "Client/base/BaseStructure.h"
#include "Client/base/screens/StructureButtons.h"
#include "Client/base/screens/StructureUI.h"
#include "Client/screens/SurveyPopup.h"
#include "Engine/Core/player/Structure.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/world/Collider.h"
#include "Platform/services/Services.h"
#include "Utils/BLWMathUtils.h"
#include "Utils/sound/AudioWrapper.h"

namespace Korrin::Client {

using Brellow::Utils::AudioWrapper::PostEvent;

void BaseScreen::Describe(Description<BaseScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_structureButtonsPrefab", &BaseScreen::m_structureButtonsPrefab);
    is.Field("m_structureUIPrefab", &BaseScreen::m_structureUIPrefab);
    is.Field("m_structureUIRoot", &BaseScreen::m_structureUIRoot);
    is.Field("m_safeAreaTop", &BaseScreen::m_safeAreaTop);
    is.Field("m_safeAreaBottom", &BaseScreen::m_safeAreaBottom);
    is.Field("m_safeAreaLeft", &BaseScreen::m_safeAreaLeft);
    is.Field("m_safeAreaRight", &BaseScreen::m_safeAreaRight);
}

BaseScreen* BaseScreen::Opened() {
    return dynamic_cast<BaseScreen*>(BLWScreenManager::GetOpenScreen(ScreenID::BaseScreen));
}

void BaseScreen::Show() {
    if (const auto& panel = Platform::Services::Current().debugPanel) panel->ShowTrigger(false);
    HideStructureButtons();
    UpdateStructureUIs();
}

void BaseScreen::OnEnable() {
    const auto audio = Brellow::Utils::AudioWrapper::Instance();
    if (!audio) return;
    audio->PostEvent("amb_base", &Owner());
    audio->SetState("music_state_group", "base");
}

// ---- taps ----

void BaseScreen::BaseClicked(Vector2 position) { ClickedStructure(position); }

bool BaseScreen::ClickedStructure(Vector2 position) {
    BaseStructure* const building = FindClicked(position);
    if (!building) {
        HideStructureButtons();
        return false;
    }
    if (building->Structure().Level() <= 0 && !building->CanBeUpgraded()) {
        HideStructureButtons();
        building->InfoClicked();
        PostEvent("gameplay_base_building_select");
        return false;
    }
    if (building->StructureClicked()) {
        ShowStructureButtons(*building);
        MoveStructureToView(*building);
    }
    return true;
}

BaseStructure* BaseScreen::FindClicked(Vector2 position) const {
    const auto* const base = Base3D::Instance();
    if (!base) return nullptr;
    const Platform::Ray ray = base->CameraManager().TargetCamera().ScreenPointToRay(position);
    const Platform::Collider* const hit = Platform::Collider::FirstAlong(ray);
    const BaseSlot* const slot = hit ? hit->Owner().Find<BaseSlot>() : nullptr;
    if (!slot) return nullptr;
    for (const auto& [id, view] : Base3D::BaseStructures())
        if (view && view->Structure().StructureSlot() == slot->SlotNumber()) return view.Get();
    return nullptr;
}

// ---- overlays ----

void BaseScreen::UpdateStructureUIs() {
    for (const auto& [id, ui] : m_structureUIs) {
        if (Base3D::Find(id)) continue;
        if (ui) ui->Owner().Destroy();
        m_structureUIs.Remove(id);
    }
    std::vector<BaseStructure*> views;
    for (const auto& [id, view] : Base3D::BaseStructures())
        if (view) views.push_back(view.Get());
    // What is told of a building in front lies over the level of the one behind.
    std::ranges::stable_sort(views, std::greater(),
                             [](const BaseStructure* view) { return view->Owner().Position().y; });
    for (BaseStructure* const view : views) {
        const Guid id = view->Structure().Id();
        const Ref<StructureUI>* const known = m_structureUIs.Find(id);
        StructureUI* ui = known ? known->Get() : nullptr;
        if (!ui) {
            ui = Object::Create<StructureUI>(m_structureUIPrefab, m_structureUIRoot.Get());
            if (!ui) return;
            m_structureUIs.Set(id, ui);
        }
        ui->Owner().MoveToLast();
        ui->Init(*view);
    }
    if (m_structureButtons) m_structureButtons->Owner().MoveToLast();  // over all overlays
}

// ---- the selected building ----

void BaseScreen::ShowStructureButtons(BaseStructure& bs) {
    PostEvent("gameplay_base_building_select");
    Deselect();
    if (!m_structureButtons)
        m_structureButtons = Object::Create<StructureButtons>(m_structureButtonsPrefab, m_structureUIRoot.Get());
    if (!m_structureButtons) return;
    m_structureButtons->Owner().SetActive(true);
    if (const auto* ui = m_structureUIs.Find(bs.Structure().Id()); ui && *ui) (*ui)->Owner().SetActive(false);
    m_structureButtons->Init(bs);  // which hides them again where something waits to be collected
}

void BaseScreen::HideStructureButtons() {
    Deselect();
    if (const auto* const base = Base3D::Instance()) base->CameraManager().SeekBack();
}

void BaseScreen::Deselect() {
    if (m_structureButtons) m_structureButtons->Owner().SetActive(false);
    for (const auto& [id, ui] : m_structureUIs)
        if (ui) ui->Owner().SetActive(true);
}

bool BaseScreen::StructureButtonsActive() const { return m_structureButtons && m_structureButtons->Owner().IsActive(); }

// Softly, and only as far as it has to go.
void BaseScreen::MoveStructureToView(const BaseStructure& bs) {
    BaseCameraControl& camera = Base3D::Instance()->CameraManager();
    const Vector2 screen = Platform::Stage::Current().ScreenSize();
    const auto at = [&](float x, float y) {
        return Brellow::Utils::BLWMathUtils::ScreenPointToXYPlane(camera.TargetCamera(), {x, y});
    };
    const float top = at(screen.x / 2, screen.y * (1 - m_safeAreaTop)).y;
    const float bottom = at(screen.x / 2, screen.y * m_safeAreaBottom).y;
    const float right = at(screen.x * (1 - m_safeAreaRight), screen.y / 2).x;
    const float left = at(screen.x * m_safeAreaLeft, screen.y / 2).x;
    const auto beyond = [](float place, float least, float most) {
        return std::max(place - most, 0.0f) + std::min(place - least, 0.0f);
    };
    const Vector3 building = bs.Owner().Position();
    camera.SeekTo(camera.X() + beyond(building.x, left, right), camera.Y() + beyond(building.y, bottom, top));
}

void BaseScreen::FocusOnStructure(const Rules::Structure& structure, bool showButtons) {
    BaseStructure* const view = Base3D::Find(structure.Id());
    if (!view || !Base3D::Instance()) return;
    if (view->IsUpgradeFinished()) view->CollectBuilding();
    if (showButtons) ShowStructureButtons(*view);
    Base3D::Instance()->CameraManager().GoTo(view->Owner().Position().x, view->Owner().Position().y);
}

// ---- the survey ----

void BaseScreen::OpenSurveyPopup() { StartRoutine(OpenSurveyPopupCoroutine()); }

// It stays away while another screen is open: what says more, as a message that demands a reload, would be closed.
Platform::Routine BaseScreen::OpenSurveyPopupCoroutine() {
    co_await Platform::Seconds(2);
    if (BLWScreenManager::TopmostScreen() == this) SurveyPopup::Open();
}

}  // namespace Korrin::Client
