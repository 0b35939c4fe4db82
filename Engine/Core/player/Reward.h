// Items that were granted to a player and wait to be claimed. Whoever claims a reward hands out its items.
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "Base/Enum.h"
#include "Base/Guid.h"
#include "Base/Version.h"
#include "Engine/Core/values/ItemCollection.h"
#include "Engine/Core/values/TimePoint.h"
#include "ObjectModel/Entity.h"

namespace Korrin::Engine::Core {

class Reward final : public ObjectModel::EntityOf<Reward> {
public:
    KORRIN_MEMBER_ENUM(Kind, Donation, Reward, IAP)

    struct Values {
        Guid Id{};
        std::optional<std::string> DonationId{};  // of the donation that it comes from
        Version ConfigVersion{};                  // of the configuration under which it was granted
        TimePoint GrantedAt{};
        std::optional<TimePoint> ClaimedAt{};
        Kind Type{};
    };

    Reward(Values values, const ImmutableItemCollection& items);
    // The same goods, unclaimed and from no donation.
    std::shared_ptr<Reward> DeepClone() const;

    const Guid& Id() const { return m_values.Id; }
    const std::optional<std::string>& DonationId() const { return m_values.DonationId; }
    const Version& ConfigVersion() const { return m_values.ConfigVersion; }
    TimePoint GrantedAt() const { return m_values.GrantedAt; }
    std::optional<TimePoint> ClaimedAt() const { return m_values.ClaimedAt; }
    Kind Type() const { return m_values.Type; }
    const ImmutableItemCollection& Items() const { return m_items; }

    bool IsClaimed() const { return m_values.ClaimedAt.has_value(); }
    // Ends the process when the reward is claimed already: ask IsClaimed() first.
    void Claim(TimePoint time);
    void Claim();  // now

    // A reward is its id.
    friend bool operator==(const Reward& a, const Reward& b) { return a.Id() == b.Id(); }

private:
    Values m_values;
    ImmutableItemCollection m_items{this};
};

}  // namespace Korrin::Engine::Core
