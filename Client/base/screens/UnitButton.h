// A unit that can be tapped. What there will be to know about it then is still to come.
#pragma once
#include "Client/core/Names.h"
#include "Client/screens/HUD.h"

namespace Korrin::Client {

class UnitButton : public Component {
public:
    static void Describe(Description<UnitButton>& is) { is.Operation("OnClick", &UnitButton::OnClick); }

    void OnClick() { HUD::ShowFeatureNotImplemented(); }
};

}  // namespace Korrin::Client
