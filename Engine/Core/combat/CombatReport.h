// A combat as it is kept and sent once it has ended.
#pragma once
#include <memory>

namespace Korrin::Engine::Core {

class CombatInput;
class CombatResult;

struct CombatReport {
    // What a server sends may lack either.
    std::shared_ptr<const CombatInput> Input{};
    std::shared_ptr<const CombatResult> Result{};
};

}  // namespace Korrin::Engine::Core
