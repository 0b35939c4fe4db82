/*
 * Checks the situation of a hex together with the real menu asset, since a layout name is only
 * useful if the menu shows the right buttons for it. The fixture owns a stage with the menu and a
 * small world, and its helpers place points, armies and contests there. The first test runs a
 * table of arrangements through At() and compares layout, name, buttons and the reinforcing flag.
 * The second follows one list of scout reports while the point at the hex changes.
 */
#include "Client/map/screens/POISituation.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Client/map/Components.h"
#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/ScoutReportInfo.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Core/world/POIOps.h"
#include "Platform/scene/TestStage.h"
#include "Utils/widgets/BLWLayout.h"

namespace Korrin::Client {
namespace {

using Rules::HexPos;
using Rules::POI;
using Rules::TestWorld;
using Rules::TimePoint;
using POIType = POI::POIType;

// Whatever a menu can tell of. The player is Ann of the first guild; Ben and Cleo are of the second one.
struct POISituationTest : testing::Test {
    // Put() forces its points onto this hex and Arrive() uses it by default, so the arrangements
    // needn't name it.
    static constexpr HexPos Place{12, 4};

    POISituationTest() {
        // Comes before the menu is created, as the menu is made of these components.
        AddMapComponents();
        Object* const canvas = stage.CreateCanvas();
        Platform::Resources::SetFolder("Assets");
        menu = stage.Create("MapUI/POIMenu", canvas);
    }

    POI& Put(POI::Values values) {
        // Overwrites any position in the values, so the point is sure to be where the tests ask.
        values.HexPos = Place;
        return world.Map.PutPOI(std::make_shared<POI>(std::move(values)));
    }
    // A base, a mine or a headquarters of somebody. `whose`: of Ann, her guild, another guild, or nobody.
    POI& Put(POIType type, char whose) {
        POI::Values values{.Type = type, .ConfigID = type == POIType::MiningSpot ? "m_rss_a.1" : ""};
        // 'a' and 'g' both give Ann's guild and differ only in the player: Ann herself, or 99 as a
        // guild mate. 'e' gives Ben and the second guild. A headquarters gets a guild but no
        // player.
        if (whose != '-') values.GuildId = whose == 'e' ? TestWorld::SecondGuild : TestWorld::FirstGuild;
        if (whose != '-' && type != POIType::HQ)
            values.PlayerId = whose == 'a' ? TestWorld::AnnId : whose == 'e' ? TestWorld::BenId : 99;
        return Put(std::move(values));
    }
    void Arrive(HexPos at = Place, std::int64_t player = TestWorld::AnnId) {
        // Sets out at 1 for a duration of 1, which fits the arrival at 2 below. The army is marked
        // as arrived because the cases need one that stands at the point, not one on its way.
        auto army = Rules::OutArmy::NewTraveling(player, TimePoint(1), Rules::Duration(1));
        army->SetTargetHexPos(at);
        army->SetArrived(TimePoint(2));
        army->SetHasArrivedAtPoi(true);
        world.State.Armies().Add(army->Id(), army);
    }
    // The contesting guild is 2, so an outpost of guild 1 stays friendly to Ann while contested.
    // That is how a case gets both "h" and "s".
    void Contest(POI& outpost) { Rules::POIOps::StartContesting(outpost, 2, TestWorld::Now, Rules::Duration(60)); }

    // The buttons that the menu shows: those of its layout, then those that the situation adds.
    std::string Buttons(const POISituation& now) {
        // Must come first, because the loop below reads which buttons this layout has left active.
        menu->Find<BLWLayout>()->ActivateLayout(now.layout);
        std::string shown;
        // The order here and in the second table fixes the order of letters in the expected
        // strings. A contested outpost of Ann's guild gives "G" from the layout, then "h" and "s"
        // from the flags: "Ghs".
        const std::pair<const char*, const char*> ofLayout[] = {
            {"Defences", "D"}, {"Retreat", "R"}, {"CallBack", "C"}, {"Guilds", "G"}, {"Back", "X"}};
        for (const auto& [name, letter] : ofLayout)
            if (menu->Child("Buttons")->Child(name)->IsActive()) shown += letter;
        // One flag has two letters: a march to a friendly place reads "h" for help, any other
        // reads "m".
        const std::pair<bool, const char*> added[] = {{now.offersMarch, now.isFriendly ? "h" : "m"},
                                                      {now.offersScout, "s"},
                                                      {now.offersCombat, "v"},
                                                      {now.offersDefences, "d"},
                                                      {now.offersCallBack, "c"},
                                                      {now.offersScoutReport, "?"},
                                                      {now.offersLastCombat, "!"}};
        for (const auto& [isOffered, letter] : added)
            if (isOffered) shown += letter;
        // The same button can appear in both cases: "C" means that the layout brings the call
        // back, "c" that the situation adds it.
        return shown;
    }

    Platform::TestStage stage;
    TestWorld world;
    Object* menu = nullptr;
};

TEST_F(POISituationTest, TellsWhatStandsThereAndWhatCanBeDone) {
    const Guid combat = Guid::Random();
    const auto fights = [&](POI& poi) { Rules::POIOps::StartCombat(poi, combat); };
    // Takes only a guild, never a player, since the cases tell outposts apart by guild. An empty
    // optional gives an outpost that nobody holds.
    const auto outpost = [&](std::optional<std::int64_t> guild) -> POI& {
        return Put({.Type = POIType::Outpost, .ConfigID = "op_a", .GuildId = guild});
    };
    // The loop below unpacks the fields by position, so a new field must be added there too.
    // `arrange` is a function because it may run only after the world was cleared for its case.
    const struct {
        std::function<void()> arrange;
        const char* layout;
        const char* name;
        const char* buttons;  // those that the situation adds in small letters
        bool isReinforcing = false;
        bool isGuildListOpen = false;
    } cases[] = {
        {[&] { Put(POIType::Reserved, '-'); }, "Empty Map Tile", "[12,4]", ""},
        {[&] {}, "Empty Map Tile", "poi.empty_tile", ""},

        {[&] { Put(POIType::PlayerBase, 'a'); }, "Player Own Base", "poi.my_base", "D"},
        {[&] { fights(Put(POIType::PlayerBase, 'a')); }, "Player Own Base", "poi.my_base", "Dv"},
        {[&] { Put(POIType::PlayerBase, 'g'); }, "Guild Ally Base", "poi.friendly_base", "Dh"},
        {[&] { Put(POIType::PlayerBase, 'g'), Arrive(); }, "Guild Ally Base Reinforced", "poi.friendly_base", "DC"},
        {[&] { fights(Put(POIType::PlayerBase, 'g')), Arrive(); }, "Guild Ally Base Taking Part", "poi.friendly_base",
         "DRv"},
        {[&] { fights(Put(POIType::PlayerBase, 'g')); }, "Guild Ally Base Combat Not Taking Part", "poi.friendly_base",
         "Dhv", true},
        {[&] { Put(POIType::PlayerBase, 'e'); }, "Enemy Base", "poi.enemy_base", "ms"},
        {[&] { fights(Put(POIType::PlayerBase, 'e')), Arrive(); }, "Enemy Base Combat Taking Part", "poi.enemy_base",
         "Rv"},
        {[&] { fights(Put(POIType::PlayerBase, 'e')); }, "Enemy Base Combat Not Taking Part", "poi.enemy_base", "msv"},

        {[&] { Put(POIType::MiningSpot, '-'); }, "Unoccupied Mine", "poi.unoccupied_mine", "m"},
        {[&] { Put(POIType::MiningSpot, 'a'), Arrive(); }, "Player Own Occupied Mine", "poi.own_occupied_mine", "Dc",
         true},
        {[&] { fights(Put(POIType::MiningSpot, 'a')), Arrive(); }, "Player Own Occupied Mine", "poi.own_occupied_mine",
         "Dvc", true},
        {[&] { Put(POIType::MiningSpot, 'g'); }, "Friendly Occupied Mine", "poi.friendly_mine", "Dh", true},
        {[&] { Put(POIType::MiningSpot, 'g'), Arrive(); }, "Friendly Occupied Mine", "poi.friendly_mine", "Dc", true},
        {[&] { Put(POIType::MiningSpot, 'e'); }, "Enemy Occupied Mine", "poi.enemy_mine", "ms"},
        {[&] { Put(POIType::MiningSpot, 'e'), Arrive(); }, "Enemy Occupied Mine", "poi.enemy_mine", "c"},
        {[&] { Put(POIType::GroupMiningSpot, '-'); }, "Unoccupied Mine", "poi.unoccupied_mine", ""},

        {[&] { Put(POIType::HQ, 'g'); }, "Guild Ally Base", "poi.friendly_hq", "D", true},
        {[&] { Put(POIType::HQ, 'e'); }, "Enemy Base", "poi.enemy_hq", ""},

        {[&] { outpost({}); }, "Outpost Open", "cont.outpost.sample", "m"},
        {[&] { outpost(2); }, "Outpost Open", "cont.outpost.sample", "ms"},
        {[&] { fights(outpost(2)); }, "Outpost Open", "cont.outpost.sample", "msv"},
        {[&] { outpost(1), Arrive(); }, "Outpost Open", "cont.outpost.sample", "dc"},
        {[&] { outpost(2).SetShieldEndTime(TestWorld::Now); }, "Outpost Shielded", "cont.outpost.sample", ""},
        {[&] { outpost(2).SetShieldEndTime(TestWorld::Now), Arrive(); }, "Outpost Shielded PlayerArmy",
         "cont.outpost.sample", "DC"},
        {[&] { Contest(outpost(1)); }, "Outpost Contested", "cont.outpost.sample", "Ghs"},
        {[&] { Contest(outpost(1)), Arrive(); }, "Outpost Contested PlayerArmy", "cont.outpost.sample", "DCG"},
        {[&] { Contest(outpost(1)); }, "Outpost Contested GuildsList", "cont.outpost.sample", "X", false, true},

        {[&] {
             // Starting and stopping a combat leaves a previous one but none that goes on, hence
             // "!" without "v". Neither the base nor the report has a creation time, so the report
             // is matched through the age of the owner.
             POI& base = Put(POIType::PlayerBase, 'e');
             fights(base);
             Rules::POIOps::StopCombat(base);
             world.Ann.ScoutReportInfos().Add(
                 {.Created = TestWorld::Now, .Position = Place, .POIType = POIType::PlayerBase});
         },
         "Enemy Base", "poi.enemy_base", "ms?!"},
    };
    for (const auto& [arrange, layout, name, buttons, isReinforcing, isGuildListOpen] : cases) {
        // Clears what an arrangement may have left, so that the cases don't depend on their order.
        // An army of an earlier case, for one, would take away the march.
        world.Map.POIs().Remove(Place);
        world.State.Armies().Clear();
        world.Ann.ScoutReportInfos().Clear();
        arrange();
        const POISituation now = POISituation::At(world.State, world.Ann, Place, isGuildListOpen);
        EXPECT_EQ(now.layout, layout) << name;
        EXPECT_EQ(now.name, name) << layout;
        EXPECT_EQ(Buttons(now), buttons) << layout;
        EXPECT_EQ(now.isReinforcing, isReinforcing) << layout;
    }
    // No point stands there and the hex isn't a valid one, so only the name is filled, with the
    // hex as text.
    const POISituation outside = POISituation::At(world.State, world.Ann, {1000, 0}, false);
    EXPECT_EQ(outside.layout, "");
    EXPECT_EQ(outside.name, "[1000,0]");
    // Taken after the loop, so it covers the layouts activated in all the cases.
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

TEST_F(POISituationTest, OffersTheNewestReportOfWhatStandsThereNow) {
    // The id marks a report so that the expectations can name it. `created` is the age of the
    // report, `poiCreated` that of the point it describes.
    const auto add = [&](std::uint8_t id, std::uint64_t created, HexPos at, POIType type, std::uint64_t poiCreated) {
        world.Ann.ScoutReportInfos().Add({.Id = Guid({id}),
                                          .Created = TimePoint(created),
                                          .Position = at,
                                          .POIType = type,
                                          .POICreated = TimePoint(poiCreated)});
    };
    // Also checks on each call that At() offers a report exactly when one is found. An empty Guid
    // stands for none.
    const auto newestOf = [&](const POI& poi) {
        const auto* const report = POISituation::NewestScoutReport(world.State, world.Ann, poi);
        EXPECT_EQ(POISituation::At(world.State, world.Ann, Place, false).offersScoutReport, report != nullptr);
        return report ? report->Id : Guid();
    };
    POI& mine = Put(POIType::MiningSpot, 'e');
    mine.SetCreationTime(TimePoint(100));
    // Report 1 has the right hex, but its mine dates from 50 and not 100. Report 2 has the right
    // date, but lies one hex away.
    add(1, 90, Place, POIType::MiningSpot, 50);
    add(2, 300, {13, 4}, POIType::MiningSpot, 100);
    EXPECT_EQ(newestOf(mine), Guid());
    // All three match. The one from 130 is neither first nor last in the list, so the time must
    // decide and not the place in the list.
    add(3, 110, Place, POIType::MiningSpot, 100);
    add(4, 130, Place, POIType::MiningSpot, 100);
    add(5, 120, Place, POIType::MiningSpot, 100);
    EXPECT_EQ(newestOf(mine), Guid({4}));

    constexpr std::int64_t joined = 1000;
    // The owner has to be among the players, or any report on a base at this hex would pass.
    world.State.Players().Add(
        50, std::make_shared<Rules::Player>(50, Rules::Player::Values{.GuildId = 2, .CreationTime = joined}));
    POI& base = Put({.Type = POIType::PlayerBase, .PlayerId = 50, .GuildId = 2});  // of unknown age
    // Reports 3 to 5 are still in the list, but they tell of a mine, so the type rules them out.
    EXPECT_EQ(newestOf(base), Guid());
    // Written at 999, before the owner existed, so it can't be about this base.
    add(6, joined - 1, Place, POIType::PlayerBase, 10);
    EXPECT_EQ(newestOf(base), Guid());
    add(7, joined + 1, Place, POIType::PlayerBase, joined);
    EXPECT_EQ(newestOf(base), Guid({7}));
    // Now the age is known to be 1005 and must match exactly. Report 7 names 1000 and drops out,
    // though it passed by the owner's age before.
    base.SetCreationTime(TimePoint(joined + 5));  // the owner moved there, and the report is about a neighbour
    EXPECT_EQ(newestOf(base), Guid());
    add(8, joined + 9, Place, POIType::PlayerBase, joined + 5);
    EXPECT_EQ(newestOf(base), Guid({8}));
}

}  // namespace
}  // namespace Korrin::Client
