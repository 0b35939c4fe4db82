/*
 * Tests how a claim changes a reward's state, what a copy keeps and drops, and that a list removes
 * rewards by id.
 */
#include "Engine/Core/player/Reward.h"

#include "ObjectModel/EntityList.h"

namespace Korrin::Engine::Core {
namespace {

std::shared_ptr<Reward> Donation(std::uint8_t id, std::string_view items) {
    return std::make_shared<Reward>(
        Reward::Values{
            .Id = Guid({id}), .DonationId = "d1", .ConfigVersion = Version::Parse("1.2.3"), .GrantedAt = TimePoint(10)},
        ImmutableItemCollection(items));
}

TEST(RewardTest, AClaimIsAChangeOfItsOwner) {
    const auto reward = Donation(1, "(t_hc=10)");
    // Start from a clean state, so that Modified below is the work of Claim.
    reward->SetClean();
    EXPECT_FALSE(reward->IsClaimed());

    reward->Claim(TimePoint(20));
    EXPECT_EQ(reward->ClaimedAt(), TimePoint(20));
    EXPECT_EQ(reward->State(), ObjectModel::EntityState::Modified);
    // The overload without a time ends in the same assertion. Guid({1}) puts 1 in the first byte,
    // hence 01000000 in the text.
    EXPECT_DEATH(reward->Claim(), "reward:01000000-0000-0000-0000-000000000000 already claimed");
}

TEST(RewardTest, ACopyIsUnclaimedAndNoDonation) {
    const auto reward = Donation(1, "(t_hc=10)");
    reward->Claim();
    const auto copy = reward->DeepClone();
    EXPECT_FALSE(copy->IsClaimed());
    EXPECT_EQ(copy->DonationId(), std::nullopt);
    EXPECT_EQ(copy->GrantedAt(), TimePoint(10));
    EXPECT_EQ(copy->Items(), ImmutableItemCollection("(t_hc=10)"));
    EXPECT_EQ(*copy, *reward);
}

TEST(RewardTest, IsItsId) {
    ObjectModel::ChildEntityList<Reward> rewards;
    rewards.Add(Donation(1, "(t_hc=10)"));
    rewards.Add(Donation(2, "(t_hc=20)"));
    // The argument is a new object with no items, yet it matches the stored reward with id 2. Id 3
    // has the same items as reward 1 and matches nothing.
    EXPECT_TRUE(rewards.Remove(*Donation(2, "")));
    EXPECT_FALSE(rewards.Remove(*Donation(3, "(t_hc=10)")));
    EXPECT_EQ(rewards.Count(), 1);
    EXPECT_EQ(rewards[0].Id(), Guid({1}));
}

}  // namespace
}  // namespace Korrin::Engine::Core
