// A place on the screen that others find by name: the counter to which collected items fly.
#pragma once
#include <string>
#include <string_view>

#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWUITarget : public Component {
public:
    static void Describe(Description<BLWUITarget>& is) { is.Field("m_targetId", &BLWUITarget::m_targetId); }

    static BLWUITarget* GetTarget(std::string_view name);  // none when no enabled one has the name

    // A second one of a name is refused; when it is disabled, the name belongs to nobody.
    void OnEnable() override;
    void OnDisable() override;

private:
    std::string m_targetId;
};

}  // namespace Brellow::Utils
