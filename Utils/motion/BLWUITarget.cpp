#include "Utils/motion/BLWUITarget.h"

#include <map>

#include "Base/Log.h"

namespace Brellow::Utils {

namespace {
auto& Targets() {
    static std::map<std::string, Ref<BLWUITarget>, std::less<>> targets;
    return targets;
}
}  // namespace

BLWUITarget* BLWUITarget::GetTarget(std::string_view name) {
    const auto found = Targets().find(name);
    return found == Targets().end() ? nullptr : found->second.Get();
}

void BLWUITarget::OnEnable() {
    if (GetTarget(m_targetId))
        Korrin::Log(Korrin::LogLevel::Error, "BLWUITarget already defined: {name}", m_targetId);
    else
        Targets()[m_targetId] = this;
}

void BLWUITarget::OnDisable() { Targets().erase(m_targetId); }

}  // namespace Brellow::Utils
