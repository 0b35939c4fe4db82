// One of the numbered places in which an army can be remembered.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class ArmyPresetButton : public Component {
public:
    static void Describe(Description<ArmyPresetButton>& is) { is.Operation("Clicked", &ArmyPresetButton::Clicked); }

    void Init(int index) { m_index = index; }
    void Clicked();

private:
    int m_index = 0;
};

}  // namespace Korrin::Client
