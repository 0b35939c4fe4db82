#include "Engine/Core/economy/StructureOps.h"

#include "Engine/Core/economy/TestEconomy.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core {
namespace {

constexpr std::int64_t Day = 86400;

// Producers make 100 an hour, and 100 more with a boost, up to 1000.
class StructureOpsTest : public testing::Test {
protected:
    StructureOpsTest() {
        PutRecord(world.Config.Structures,
                  {.ID = "b_resource_a.[$x=0-9]", .ProducedType = "t_rss_a", .RootID = "b_resource_a"});
        PutRecord(world.Config.Structures, {.ID = "b_resource_b.[$x=0-9]", .ProducedType = "t_rss_b"});
        PutRecord(world.Config.Structures, {.ID = "b_barracks_unit1.[$x=0-9]", .ProducedType = "AntiArmor"});
        world.SetCapability(CapabilityEffect::ProductionSpeed, "[100+100*$BOOSTS]");
        world.SetCapability(CapabilityEffect::ProductionLimit, "1000");
    }

    TestEconomy world;
    const Config& config = world.Config;
    Player& player = world.Player;
};

TEST_F(StructureOpsTest, ProductionIsCountedInWholeUnits) {
    struct {
        const char* what;
        Structure::Values before;
        std::int64_t now;
        std::int32_t produced;
        std::int64_t collectedAt;
    } const cases[] = {
        {"two and a half", {}, 90, 2, 72},
        {"the half counts later", {.Produced = 2, .CollectedAt = 72}, 108, 3, 108},
        {"beyond the limit units are lost", {.Produced = 999}, 360, 1000, 360},
        {"a limit that fell", {.Produced = 5000}, 36, 1000, 36},
        {"during an upgrade", {.Times = {.UpgradeFinishedAt = 9999}, .Produced = 5}, 360, 5, 0},
        {"a clock that was put back", {.Produced = 5, .CollectedAt = 3600}, 0, 5, 3600},
        {"a year at most", {.CollectedAt = 1000}, 1000 + 400 * Day, 1000, 1000 + 365 * Day},
    };
    for (const auto& [what, before, now, produced, collectedAt] : cases) {
        Structure& producer = world.AddStructure("b_resource_a.1", before);
        StructureOps::UpdateStructureProduction(config, player, producer, now);
        EXPECT_EQ(producer.Produced(), produced) << what;
        EXPECT_EQ(producer.CollectedAt(), collectedAt) << what;
    }

    for (const auto effect : {CapabilityEffect::ProductionSpeed, CapabilityEffect::ProductionLimit}) {
        world.SetCapability(effect, "0");
        Structure& idle = world.AddStructure("b_resource_a.1", {.Produced = 5});
        StructureOps::UpdateStructureProduction(config, player, idle, 3600);
        EXPECT_EQ(idle.Produced(), 5);
        EXPECT_EQ(idle.CollectedAt(), 3600);
        world.SetCapability(effect, "100");
    }
}

TEST_F(StructureOpsTest, HowOftenSomebodyAsksChangesNextToNothing) {
    struct {
        std::int32_t speed;
        int asksInASecond;
        std::int32_t least, most;  // after an hour
    } const cases[] = {
        {4800, 60, 4800, 4800}, {1200, 1, 1200, 1200}, {100, 1, 100, 100},
        {116, 1, 111, 116},     {4801, 1, 4740, 4801}, {7, 1, 6, 7},
    };
    world.SetCapability(CapabilityEffect::ProductionLimit, "100000");
    for (const auto& [speed, asksInASecond, least, most] : cases) {
        world.SetCapability(CapabilityEffect::ProductionSpeed, std::to_string(speed));
        Structure& producer = world.AddStructure("b_resource_a.1");
        for (std::int64_t second = 1; second <= 3600; ++second)
            for (int i = 0; i < asksInASecond; ++i)
                StructureOps::UpdateStructureProduction(config, player, producer, second);
        EXPECT_GE(producer.Produced(), least) << speed;
        EXPECT_LE(producer.Produced(), most) << speed;
    }
}

TEST_F(StructureOpsTest, CollectingEmptiesTheProducers) {
    world.AddStructure("b_resource_a.1");
    world.AddStructure("b_resource_a.2", {.Produced = 7});
    const Structure& other = world.AddStructure("b_resource_b.1");
    world.AddStructure("b_resource_b.0", {.Produced = 50});  // not built
    const Structure& barracks = world.AddStructure("b_barracks_unit1.1", {.Produced = 50});

    StructureOps::UpdateProduction(config, player, "AntiArmor", 3600);  // what it trains is no resource
    EXPECT_EQ(barracks.Produced(), 50);
    StructureOps::UpdateProduction(config, player, "t_rss_a", 3600);
    EXPECT_EQ(StructureOps::GetTotalProduction(player).ToString(), "(t_rss_a=207)");
    EXPECT_EQ(other.CollectedAt(), 0);
    StructureOps::UpdateProduction(config, player, "", 3600);
    EXPECT_EQ(StructureOps::CollectTotalProduction(player, "t_rss_b").ToString(), "(t_rss_b=100)");
    EXPECT_EQ(StructureOps::CollectTotalProduction(player).ToString(), "(t_rss_a=207)");
    EXPECT_EQ(StructureOps::GetTotalProduction(player).Length(), 0);
}

TEST_F(StructureOpsTest, WhenAProducerIsFull) {
    const Structure& producer = world.AddStructure("b_resource_a.1", {.Produced = 400, .CollectedAt = 9990});
    const auto isFull = [&] { return StructureOps::ProductionAtLimitTime(config, player, producer, 10'000) - 9990; };
    EXPECT_EQ(isFull(), 21'600);
    world.AddBoost(CapabilityEffect::ProductionSpeed, 0, 5000);  // has ended
    EXPECT_EQ(isFull(), 21'600);
    world.AddBoost(CapabilityEffect::ProductionSpeed, 9000, 13'600);  // 200 units in an hour
    EXPECT_EQ(isFull(), 18'000);

    world.AddStructure("b_resource_b.1", {.Produced = 1000, .CollectedAt = 50'000});
    world.AddStructure("b_resource_b.0", {.CollectedAt = 90'000});
    EXPECT_EQ(StructureOps::ProductionAtLimitTime(config, player, 10'000), 50'000);
    EXPECT_EQ(StructureOps::ProductionAtLimitTime(config, Player(8), 10'000), 0);

    world.SetCapability(CapabilityEffect::ProductionSpeed, "0");
    player.Boosts().Clear();
    EXPECT_EQ(isFull(), 1);
}

TEST_F(StructureOpsTest, LootIsTakenFromEachInProportion) {
    struct {
        std::vector<std::int32_t> held;
        std::int32_t need;
        std::vector<std::int32_t> left;
    } const cases[] = {
        {{30, 10}, 10, {22, 8}},  // 7 and 2, then 1
        {{30, 10}, 40, {0, 0}},
        {{0, 1, 1, 1}, 2, {0, 0, 0, 1}},
        {{3, 9}, -5, {3, 9}},
        {{16'777'219, 1}, 16'777'219, {0, 1}},  // a float rounds it up
        {{2'000'000'000, 2'000'000'000}, 2'000'000'000, {1'000'000'000, 1'000'000'000}},
    };
    for (const auto& [held, need, left] : cases) {
        player.Structures().Clear();
        for (const std::int32_t amount : held) world.AddStructure("b_resource_a.1", {.Produced = amount});
        world.AddStructure("b_resource_b.1", {.Produced = 1000});
        StructureOps::TakeLootFromProduction(player, "t_rss_a", need);
        for (std::size_t i = 0; i != left.size(); ++i)
            EXPECT_EQ(player.Structures()[static_cast<std::int32_t>(i)].Produced(), left[i])
                << need << " from " << held[0];
    }

    EXPECT_THROW(StructureOps::TakeLootFromProduction(player, "t_rss_b", 1001), CoreError);
    EXPECT_EQ(StructureOps::GetTotalProduction(player).Num("t_rss_b"), 1000);
}

TEST_F(StructureOpsTest, CapabilitiesOfOneStructure) {
    using enum CapabilityEffect;
    for (const auto effect : {ProductionSpeed, ProductionLimit, UnitBuildLimit, UnitBuildSpeed, HospitalLimit})
        world.SetCapability(effect, "[$STRUCTURE+" + std::to_string(static_cast<int>(effect)) + "]", "b_resource_a");
    world.SetCapability(VaultLimitC, "[$STRUCTURE+32]", "b_resource_a");
    const Structure& structure = world.AddStructure("b_resource_a.1");
    for (const std::optional<std::int32_t> level : {std::optional<std::int32_t>(), {900}}) {
        const std::int32_t contributes = level.value_or(1);
        EXPECT_EQ(StructureOps::ProductionSpeed(config, player, structure, level), 34 + contributes);
        EXPECT_EQ(StructureOps::GetProductionLimit(config, player, structure, level), 35 + contributes);
        EXPECT_EQ(StructureOps::GetUnitBuildLimit(config, player, structure, level), 48 + contributes);
        EXPECT_EQ(StructureOps::GetUnitBuildSpeed(config, player, structure, level), 42 + contributes);
        EXPECT_EQ(StructureOps::GetHospitalLimit(config, player, structure, level), 41 + contributes);
        EXPECT_EQ(StructureOps::GetVaultLimit(config, player, VaultLimitC, level), 32 + contributes);
    }
    EXPECT_THAT(StructureOps::GetEffectsAffectedByStructure(config, "b_resource_a"),
                testing::ElementsAre(VaultLimitC, ProductionSpeed, ProductionLimit, HospitalLimit, UnitBuildSpeed,
                                     UnitBuildLimit));
}

TEST_F(StructureOpsTest, Families) {
    for (const auto& [id, rootId, works] : {std::tuple("b_resource_b.1", "b_resource_b", false),
                                            {"b_resource_a2.1", "b_resource_a", false},
                                            {"b_hospital.0", "b_hospital", true},
                                            {"b_barracks_unit4.1", "b_barracks_unit4.1", true},
                                            {"b_town_hall.1", "b_town_hall.1", false}}) {
        EXPECT_EQ(StructureOps::GetRootId(id), rootId);
        EXPECT_EQ(StructureOps::DoesStructureProvideWork(id), works) << id;
    }
}

}  // namespace
}  // namespace Korrin::Engine::Core
