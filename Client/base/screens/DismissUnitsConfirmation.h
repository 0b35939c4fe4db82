// Asks whether these units shall really go.
#pragma once
#include <functional>
#include <string_view>

#include "Client/core/Names.h"
#include "Engine/Core/army/UnitList.h"

namespace Korrin::Client {

class DismissUnitsConfirmation : public BLWScreen {
public:
    // Title and description are keys. Stacks without units are left out.
    static void Open(std::string_view title, std::string_view description, const Rules::UnitList& selectedUnits,
                     std::function<void()> dismissConfirmed);
    static void Describe(Description<DismissUnitsConfirmation>& is);

    void OnDimissClicked();

private:
    Ref<BLWText> m_title, m_label;
    Ref<BLWCollection> m_units;
    std::function<void()> m_callback;
};

}  // namespace Korrin::Client
