// A row of a list: a kind of unit, and a slider or a typed number that says how many of them.
//
//     for (const Rules::ArmyUnits& stack : units)
//         m_sliders->GetNewObject<ArmyCompositionSlider>()->Init(this, stack, 0);
#pragma once
#include <memory>

#include "Client/core/Names.h"

namespace Brellow::Utils {
class BLWKeyboardEditable;
}
namespace Korrin::Engine::Core {
class ArmyUnits;
}

namespace Korrin::Client {

class ArmyCompositionSlider : public Component {
public:
    // The screen that shows the rows.
    class IArmyCompositionSlider {
    public:
        virtual ~IArmyCompositionSlider() = default;
        // How many of this unit may be chosen when the player wants `newAmount`. It is never more.
        virtual int AdjustUnitAmount(const Rules::ArmyUnits& unitToAdjust, int newAmount) = 0;
        virtual void UpdateArmyTotals() = 0;  // a row has another value
    };

    static void Describe(Description<ArmyCompositionSlider>& is);

    // `unit` says which one, and how many there are at most. The row keeps it, so it may leave its army.
    void Init(IArmyCompositionSlider* ui, const Rules::ArmyUnits& unit, int count);
    const Rules::ArmyUnits& Units() const { return *m_units; }

    int Value() const;
    void SetValue(int count);  // within the range, whatever the screen allows

private:
    void Connect();
    void UpdateQuantityLabel(bool validate);  // and tells of it

    Ref<BLWButton> m_unitButton;
    Ref<BLWText> m_unitNameLabel;
    Ref<BLWText> m_unitsQuantityLabel;
    Ref<Brellow::Utils::BLWKeyboardEditable> m_keyboard;
    Ref<IArmyCompositionSlider> m_ui;
    Ref<BLWSlider> m_slider;
    std::shared_ptr<const Rules::ArmyUnits> m_units;
};

}  // namespace Korrin::Client
