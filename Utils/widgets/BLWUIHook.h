// A name by which a screen finds a part of a template.
#pragma once
#include <string>

#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWUIHook : public Component {
public:
    static void Describe(Description<BLWUIHook>& is) { is.Field("m_id", &BLWUIHook::m_id); }

    const std::string& ID() const { return m_id; }

private:
    std::string m_id;
};

}  // namespace Brellow::Utils
