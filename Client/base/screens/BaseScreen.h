// Lies over the base: an overlay at each building, and the buttons of the one that is selected.
#pragma once
#include "Base/Guid.h"
#include "Base/OrderedMap.h"
#include "Client/core/Names.h"
#include "Platform/scene/Routine.h"

namespace Korrin::Client {

class BaseStructure;
class StructureButtons;
class StructureUI;

class BaseScreen : public BLWScreen {
public:
    static void Describe(Description<BaseScreen>& is);
    static BaseScreen* Opened();

    void Show() override;
    void OnEnable() override;

    // ---- the buildings ----
    void BaseClicked(Vector2 position);       // a tap on the base, in pixels
    bool ClickedStructure(Vector2 position);  // true: a building was hit
    // Selects a building from afar, as the button of a requirement does.
    void FocusOnStructure(const Rules::Structure& structure, bool showButtons);

    // ---- their overlays ----
    void UpdateStructureUIs();  // as many as Base3D has views
    const OrderedMap<Guid, Ref<StructureUI>>& StructureUIs() const { return m_structureUIs; }

    // ---- the buttons of the selected one ----
    void ShowStructureButtons(BaseStructure& bs);
    void HideStructureButtons();  // the camera goes back to where the player looked from
    bool StructureButtonsActive() const;

    void OpenSurveyPopup();  // in two seconds

private:
    BaseStructure* FindClicked(Vector2 position) const;
    void Deselect();
    void MoveStructureToView(const BaseStructure& bs);
    Platform::Routine OpenSurveyPopupCoroutine();

    std::shared_ptr<const Template> m_structureButtonsPrefab;
    std::shared_ptr<const Template> m_structureUIPrefab;
    Ref<Object> m_structureUIRoot;
    // Parts of the screen's height and width. A selected building moves into what they leave.
    float m_safeAreaTop = 0.35f, m_safeAreaBottom = 0.4f;
    float m_safeAreaLeft = 0.4f, m_safeAreaRight = 0.4f;

    OrderedMap<Guid, Ref<StructureUI>> m_structureUIs;
    Ref<StructureButtons> m_structureButtons;
};

}  // namespace Korrin::Client
