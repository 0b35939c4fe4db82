// A popup is heard when it comes and when it goes. It stands on the root of the popup's template.
#pragma once
#include "Utils/Engine.h"
#include "Utils/sound/AudioWrapper.h"

namespace Brellow::Utils {

class PopupSound : public Component {
public:
    void OnEnable() override { AudioWrapper::PostEvent("ui_popup_open"); }
    void OnDisable() override { AudioWrapper::PostEvent("ui_popup_close"); }
};

}  // namespace Brellow::Utils
