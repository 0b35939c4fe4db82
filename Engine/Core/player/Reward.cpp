/*
 * Builds rewards, copies them and marks them claimed; an assertion lets a claim through once.
 */
#include "Engine/Core/player/Reward.h"

#include "Base/Clock.h"
#include "Base/Text.h"
#include "Engine/Core/values/KUtil.h"
#include "Engine/Core/values/TimeExt.h"

namespace Korrin::Engine::Core {

// The body assigns m_items because naming it in the initializer list would replace its default
// initializer, which passes this.
Reward::Reward(Values values, const ImmutableItemCollection& items) : m_values(std::move(values)) { m_items = items; }

std::shared_ptr<Reward> Reward::DeepClone() const {
    Values values = m_values;
    values.DonationId.reset();
    values.ClaimedAt.reset();
    return std::make_shared<Reward>(std::move(values), m_items);
}

void Reward::Claim(TimePoint time) {
    // Comes before the write, so a second claim cannot overwrite the first time.
    KUtil::Assert(!IsClaimed(), FormatText("reward:{0} already claimed", Id()), 42, "Engine/Core/Reward");
    SetField(m_values.ClaimedAt, time);
}
void Reward::Claim() { Claim(TimeExt::ToUnixTimePoint(Clock::Current().Now())); }

}  // namespace Korrin::Engine::Core
