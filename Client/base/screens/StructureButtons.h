// What can be done with the selected building: a name, a level, and a button for each.
#pragma once
#include "Base/Event.h"
#include "Client/core/Names.h"
#include "Platform/scene/values/Curve.h"

namespace Korrin::Client {

class BaseStructure;

class StructureButtons : public Component {
public:
    static void Describe(Description<StructureButtons>& is);

    void Init(BaseStructure& bs);
    void SetLayout();

    void OnInfoClicked();
    void OnUpgradeInfoClicked() { OnInfoClicked(); }
    void OnUpgradeClicked();
    void OnActionClicked();
    void OnAction2Clicked();
    void OnSpeedupClicked();         // of its work
    void OnUpgradeSpeedupClicked();  // of its upgrade

    void OnEnable() override;
    void OnDisable() override { m_changes.End(); }
    void OnLateFrame() override { Refresh(); }

private:
    void Refresh();
    void Hide() const;
    void SkipWorkTime(const std::string& item, bool purchase, int amount);
    void SkipUpgradeTime(const std::string& item, bool purchase, int amount);

    Ref<BLWText> m_name, m_level;
    Ref<BLWLayout> m_layout;  // "upgrading", "producing", "idle", "idle action later", "idle no action", "not built"
    Ref<BLWButton> m_buttonAction;
    Platform::Curve m_size;  // by the camera's zoom factor
    Ref<BaseStructure> m_bs;
    Subscription m_changes;
};

}  // namespace Korrin::Client
