/*
 * Runs the item rules against a ready-made world, mostly with tables of cases and the status or
 * the list of ids each should give. The tests set the stock, the controller of a territory, a
 * fight or the end of some work, and then ask again to see the answer change. Edges are tested
 * from both sides: the last affordable piece and the next one, work that ends now and work that
 * ends a second later.
 */
#include "Engine/Core/economy/ItemOps.h"

#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/values/CoreError.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {
namespace {

using Ids = std::vector<std::string>;

// Each test gets a world of its own, so stock, guild or controller set in one do not reach the
// next.
struct ItemOpsTest : testing::Test {
    TestWorld world;
};

TEST_F(ItemOpsTest, AnItemIsUsedFromTheStockOrBought) {
    // Named so that the rows say "purchase" where they would otherwise say true.
    constexpr bool purchase = true;
    // In the rows without a purchase the stock decides, in the others the price. The row with two
    // billion pieces costs 80 billion, more than 32 bits hold, and makes sure that such a price
    // does not wrap into one the player can pay.
    const struct {
        const char* item;
        std::int32_t amount;
        bool purchase;
        Status expected;
    } cases[] = {
        {"t_boost_mining_speed", 2, false, Status::OK},
        {"t_boost_mining_speed", 3, false, Status::ITEM_CANNOT_BE_USED},
        {"t_boost_mining_speed", 0, false, Status::ITEM_CANNOT_BE_USED},
        {"t_boost_mining_speed", -5, false, Status::ITEM_CANNOT_BE_USED},
        {"t_boost_army_speed", 1, false, Status::ITEM_CANNOT_BE_USED},  // none there
        {"t_set_name", 1, false, Status::ITEM_CANNOT_BE_USED},          // there is a command for it
        {"t_army_speedup_50", 1, purchase, Status::ITEM_CANNOT_BE_USED},

        {"t_recall_instant", 1, purchase, Status::OK},
        {"t_teleport_neutral", 1, purchase, Status::OK},
        {"t_time_skip", 1, purchase, Status::OK},
        {"t_rss_token_a", 1, false, Status::OK},
        {"t_boost_mining_speed", 3, purchase, Status::OK},  // at 40 each
        {"t_boost_mining_speed", 4, purchase, Status::CANT_AFFORD_ITEMS},
        {"t_boost_mining_speed", 2'000'000'000, purchase, Status::CANT_AFFORD_ITEMS},
        {"t_boost_mining_speed", -5, purchase, Status::ITEM_CANNOT_BE_USED},
        {"t_boost_army_speed", 1, purchase, Status::CANT_AFFORD_ITEMS},  // not for sale
    };
    // The 159 is chosen to fall just short: three boosts cost 120, four cost 160. Nine of
    // "t_set_name" are in stock so that its refusal can only come from its type.
    world.Ann.Inventory().SetTo(ItemCollection("(t_hc=159,t_boost_mining_speed=2,t_set_name=9,t_rss_token_a=1)"));
    for (const auto& [item, amount, isPurchase, expected] : cases)
        EXPECT_EQ(ItemOps::TestUseItem(world.Config, world.Ann, item, amount, isPurchase), expected)
            << item << " " << amount << " " << isPurchase;
    // An unknown item is an error in the caller's data and not a status for the player.
    EXPECT_THROW(ItemOps::TestUseItem(world.Config, world.Ann, "t_nothing", 1, false), CoreError);
}

TEST_F(ItemOpsTest, OnlyWhatTheShopSellsCanBeBought) {
    // With 250 in hand two of "t_set_name" can be paid and three cannot, which holds for prices
    // from 84 to 125. Not sold and too dear share one status.
    const struct {
        const char* item;
        std::int32_t amount;
        ConfigShopType shop;
        Status expected;
    } cases[] = {
        {"t_set_name", 2, ConfigShopType::ItemShop, Status::OK},
        {"t_set_name", 3, ConfigShopType::ItemShop, Status::CANT_AFFORD_ITEMS},
        {"t_set_name", -1, ConfigShopType::ItemShop, Status::CANT_AFFORD_ITEMS},
        {"t_hc", 1'000'000, ConfigShopType::ItemShop, Status::CANT_AFFORD_ITEMS},
        {"si_offer", 1, ConfigShopType::SpecificItem, Status::OK},
        {"si_nothing", 1, ConfigShopType::SpecificItem, Status::CANT_AFFORD_ITEMS},
    };
    // In the shop for specific items the id of the offer is asked for, not the item inside. Its
    // price takes the whole 250, so paying with exactly enough is covered too.
    PutRecord(world.Config.ShopItems,
              {.ID = "si_offer", .ShopType = ConfigShopType::SpecificItem, .Cost = "250", .Items = "(t_rss_a=1)"});
    world.Ann.Inventory().SetTo(ItemCollection("(t_hc=250)"));
    for (const auto& [item, amount, shop, expected] : cases)
        EXPECT_EQ(ItemOps::TestBuyItem(world.Config, world.Ann, item, amount, shop), expected) << item << " " << amount;
}

TEST_F(ItemOpsTest, ATeleportNeedsTheRightTerritory) {
    constexpr HexPos land{0, 6}, wild{12, 0};
    // In the table 0 stands for no controller; the loop turns it into an empty optional.
    constexpr std::int64_t none = 0, ours = TestWorld::FirstGuild, theirs = TestWorld::SecondGuild;
    // Friendly needs one's own guild in control, neutral also takes land without a controller, and
    // universal goes anywhere.
    const struct {
        HexPos target;
        std::int64_t controller;
        Ids offered;
    } cases[] = {
        {wild, none, {"t_teleport_neutral", "t_teleport_universal"}},
        {land, none, {"t_teleport_neutral", "t_teleport_universal"}},
        {land, ours, {"t_teleport_friendly", "t_teleport_neutral", "t_teleport_universal"}},
        {land, theirs, {"t_teleport_universal"}},
    };
    for (const auto& [target, controller, offered] : cases) {
        SCOPED_TRACE(FormatText("{0} {1}", target, controller));
        // Set anew in each round, also to nothing, because the rounds share one map and would
        // otherwise inherit the last controller.
        world.Map.SetTerritoryController(0, controller ? std::optional(controller) : std::nullopt);
        EXPECT_EQ(ItemOps::GetItemsForTeleportTarget(target, ours, world.Map), offered);
        for (const char* item : {"t_teleport_friendly", "t_teleport_neutral", "t_teleport_universal"}) {
            // The expected status is derived from the offered list, so the list and
            // TestUseTeleportItem are held to the same answer. That works because Ann belongs to
            // the guild passed as `ours`.
            const bool fits = std::ranges::count(offered, item) > 0;
            EXPECT_EQ(ItemOps::TestUseTeleportItem(world.State, world.Config, world.Ann, item, target),
                      fits ? Status::OK : Status::CANT_USE_TELEPORT_FOR_TERRITORY)
                << item;
        }
        // This is no teleport, so it must be refused even on land that is open to everyone.
        EXPECT_FALSE(ItemOps::CanUseTeleportItem("t_hc", ours, world.Map, target));
        EXPECT_FALSE(ItemOps::CanUseTeleportItem("", ours, world.Map, target));
    }

    // Without a guild, land that nobody controls is as good as one's own.
    world.Ann.SetGuildId({});
    // As a member of a guild Ann was refused this item on the same hex above.
    EXPECT_EQ(ItemOps::TestUseTeleportItem(world.State, world.Config, world.Ann, "t_teleport_friendly", wild),
              Status::OK);
    EXPECT_THROW(ItemOps::TestUseTeleportItem(world.State, world.Config, world.Ann, "t_nothing", wild), CoreError);
}

TEST_F(ItemOpsTest, AFightCostsMoreToLeave) {
    const Ids peaceful{"t_recall_retreat_free", "t_recall_instant"};
    const auto army = OutArmy::NewTraveling(TestWorld::AnnId, TestWorld::Now, Duration(10));
    // The army has a fight but the mine has none yet, so leaving is still free.
    army->SetCombatId(Guid({1}));
    EXPECT_EQ(ItemOps::GetItemsForWithdraw(world.Mine, army.get()), peaceful);

    // Now both name the same fight, and only that makes the retreat cost more.
    world.Mine.SetCombat(Guid({1}));
    EXPECT_EQ(ItemOps::GetItemsForWithdraw(world.Mine, army.get()),
              (Ids{"t_recall_retreat", "t_recall_retreat_instant"}));
    EXPECT_EQ(ItemOps::GetItemsForWithdraw(world.Mine, nullptr), peaceful);
    // A fight at the mine that is not the army's own does not count.
    army->SetCombatId(Guid({2}));
    EXPECT_EQ(ItemOps::GetItemsForWithdraw(world.Mine, army.get()), peaceful);
}

TEST_F(ItemOpsTest, TimeSkipsSuitTheWorkUnderWay) {
    constexpr std::int64_t now = TestWorld::NowSeconds;
    Structure& hospital = *world.Ann.GetStructureWithGuid(world.Ann.GetFirstStructureWithRootId("b_hospital")->Id());
    // Asks again on each call, so the changes made to army and hospital in between show up.
    const auto offered = [&] { return ItemOps::GetItemsForTimeSkip(world.Ann, hospital, now); };
    EXPECT_EQ(offered(), (Ids{"t_time_skip"}));

    // The army has no end of work yet, so being there is not enough for an item of its own.
    PlayerArmy& army = world.Ann.Armies().Add(PlayerArmy::NewHealed(TestWorld::AnnId));
    EXPECT_EQ(offered(), (Ids{"t_time_skip"}));
    // The army's work ends right now and counts as done, while the upgrade has one second left and
    // brings its item.
    army.SetEffortEnded(TimePoint(now));
    hospital.SetUpgradeFinishedAt(now + 1);
    EXPECT_EQ(offered(), (Ids{"t_time_skip", "t_time_skip_structure_upgrade"}));
    // One second more and healing has its item too, listed after the one for the upgrade.
    army.SetEffortEnded(TimePoint(now + 1));
    EXPECT_EQ(offered(), (Ids{"t_time_skip", "t_time_skip_structure_upgrade", "t_time_skip_heal_units"}));

    const Structure& barracks = *world.Ann.GetFirstStructureWithRootId("b_barracks_unit1");
    // The healed army was found for the hospital without this; for the barracks the army has to
    // name the structure.
    army.SetStructureId(barracks.Id());
    for (const auto& [type, item] : {std::pair(PlayerArmyType::Built, "t_time_skip_build_units"),
                                     std::pair(PlayerArmyType::Promoted, "t_time_skip_promote_units")}) {
        // The end of the work stays at `now` + 1, so only the type decides which special item
        // follows the general one.
        army.SetType(type);
        EXPECT_EQ(ItemOps::GetItemsForTimeSkip(world.Ann, barracks, now), (Ids{"t_time_skip", item}));
    }
}

TEST_F(ItemOpsTest, KindsOfItems) {
    // The bare numbers pin the range of the enum that IsTimeSkip relies on. The loop goes past
    // both ends, so a type that slips in or out of 50 to 56 is noticed.
    for (std::int32_t type = 45; type < 62; ++type)
        EXPECT_EQ(ItemOps::IsTimeSkip(static_cast<ItemType>(type)), type >= 50 && type <= 56) << type;

    EXPECT_EQ(ItemOps::GetItemsForArmySpeedup(world.Config), (Ids{"t_army_speedup_20", "t_army_speedup_50"}));
    EXPECT_TRUE(ItemOps::IsValidArmySpeedup(world.Config, "t_army_speedup_20"));
    EXPECT_FALSE(ItemOps::IsValidArmySpeedup(world.Config, "t_time_skip"));
    // An unknown id is simply not valid here and raises no error.
    EXPECT_FALSE(ItemOps::IsValidArmySpeedup(world.Config, "t_nothing"));
}

}  // namespace
}  // namespace Korrin::Engine::Core
