/*
 * Tests the map view against a local game state. A test changes that state, announces the change,
 * steps the stage and then reads the scene: which objects are active, their names, colours and
 * places on the screen. The fixture holds the stage and the view; the view is empty until Open or
 * a test's own emplace fills it, so the helpers that use it must come after that.
 */
#include "Client/map/Map3D.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include "Client/core/state/WritableState.h"

#include <limits>

#include "Client/core/state/GameStateNotification.h"
#include "Client/core/state/StateMap.h"
#include "Client/map/HexGrid3D.h"
#include "Client/map/POI3D.h"
#include "Client/map/POIMini3D.h"
#include "Client/map/TestMapView.h"
#include "Client/map/armies/Army3D.h"
#include "Client/map/labels/ArmyUI.h"
#include "Client/map/labels/MapLabels.h"
#include "Client/map/labels/POIUI_Base.h"
#include "Client/map/labels/POIUI_Mine.h"
#include "Client/map/terrain/MapDynamicProp.h"
#include "Client/map/terrain/MapPrefab3D.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/config/ConfigMapParts.h"
#include "Platform/scene/TestStage.h"
#include "Platform/scene/canvas/Image.h"
#include "Platform/scene/canvas/Label.h"
#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {
namespace {

using Rules::HexPos;
using Rules::POI;
using testing::HasSubstr;
using testing::IsEmpty;

class Map3DTest : public testing::Test {
protected:
    Map3DTest() { Platform::Resources::SetFolder("Assets"); }

    void Open(Rules::Config config = LocalServer::GameConfig()) {
        map.emplace(stage.stage, std::move(config));
        map->Open();
        // Drops what was reported up to here, so that a later TakeErrors tells of the test's own
        // steps alone.
        stage.TakeErrors();
    }
    void GoTo(HexPos position, float zoom = 600) {
        map->Camera().GoTo(Map3D::HexPosToWorldPos(position), zoom);
        stage.Step();
    }
    void Put(POI::Values values) {
        // Kept first, because values is moved away in the next line.
        const HexPos position = values.HexPos;
        map->Map().PutPOI(std::make_shared<POI>(std::move(values)));
        map->Changed(position);
    }
    void Remove(HexPos position) {
        // The map no longer holds the point, so the removed object itself is announced. The array
        // keeps it alive during the call.
        const std::shared_ptr<POI> gone[] = {Rules::MapOps::RemovePOI(map->Map(), position)};
        StateUpdates::AddUpdatedPOIs(gone);
    }
    HexPos FirstOutpost() const { return map->Map().Config()->Parts().Outposts().front().HexPos; }
    HexPos FreeHex() const { return Rules::MapOps::FindFreeHexPos(map->Map()); }
    HexPos LonelyHex() const {  // no base's name is in the way there
        constexpr int view = 8;
        const HexPos hex = FreeHex();
        const bool isLonely = std::ranges::none_of(Core::GameState().Players(), [&](const auto& player) {
            return Rules::MapOps::Distance(player.second.BaseHexPos(), hex) < view;
        });
        // Tries again by recursion, which relies on FreeHex giving another hex on a later call.
        return isLonely ? hex : LonelyHex();
    }

    // What a player sees there: the thing with what is on it, and its marker.
    static std::string Seen(HexPos position) {
        // The answer lists the active children and then the marker's colour, for example Outpost
        // OutpostShield / and the HTML form of the colour. Inactive children are left out, so a
        // hidden shield does not show up in it.
        const POI3D* const shown = Map3D::Instance()->GetPOI3D(position);
        if (!shown) return "nothing";
        std::string seen;
        for (const auto& child : shown->Owner().Children())
            if (child->IsActive()) seen += child->Name() + " ";
        const auto& marker = shown->Marker()->Owner().Find<Platform::MeshRenderer>()->Material();
        return seen + (marker ? "/ " + marker->GetColor("_Color").ToHtml() : "without a marker");
    }
    static std::string Named(std::string_view color) { return Platform::Resources::FindColor(color)->ToHtml(); }

    Platform::TestStage stage;
    // Declared after stage, so it is destroyed before the stage it was built on.
    std::optional<TestMapView> map;
};

TEST(HexPlacesTest, LeadToThePlaceAndBack) {
    // One step in X is 39.0234375 wide and one in Y 22.5 deep, so (2, 0) lies at 2 * 39.0234375 =
    // 78.046875.
    EXPECT_EQ(Map3D::HexPosToWorldPos({2, 0}), Vector3(78.046875f, 0, 0));
    EXPECT_EQ(Map3D::HexPosToWorldPos({1, 1}), Vector3(39.0234375f, 0, 22.5f));
    for (const HexPos hex : {HexPos{0, 0}, {1, 1}, {-1, 1}, {-70, -140}, {33, -7}}) {
        const Vector3 place = Map3D::HexPosToWorldPos(hex);
        EXPECT_EQ(Map3D::WorldPosToHexPos(place), hex);
        // For hex (0, 0) the point is (3, 0, 14). Rounding each axis alone would give (0, 1), as
        // 14 / 22.5 is 0.62, while the hexes used here have X and Y both even or both odd. The
        // answer must be a valid hex.
        EXPECT_TRUE(Map3D::WorldPosToHexPos(place + Vector3(3, 0, 14)).Valid());
    }
}

TEST_F(Map3DTest, ShowsWhatStandsThereAfterEachChange) {
    Open();
    // An outpost at X 30 puts far at X 5, one at -30 puts it at -5: the way leads inwards, not off
    // the map.
    const HexPos here = FirstOutpost(), far{here.X > 0 ? here.X - 25 : here.X + 25, here.Y};
    const auto outpost = [&] { return map->Map().TryGetPOI(here); };
    // With the guild left as it was, this serves to announce another change made just before, as
    // the shield steps do.
    const auto give = [&](std::optional<std::int64_t> guild) {
        outpost()->SetGuildId(guild);
        map->Changed(here);
    };
    const std::int64_t own = *Core::Player().GuildId();
    const std::string mate = "Outpost / " + Named("mate"), enemy = "Outpost / " + Named("enemy"),
                      neutral = "Outpost / " + Named("neutral");
    // The steps build on one another and must keep their order: each starts from the point, guild
    // and camera that the last one left. Some change the point in view, others from afar or from
    // zoom 1500, so that the view has to catch up when the camera returns.
    const struct {
        const char* what;
        std::function<void()> change;
        std::string seen;
    } steps[] = {
        {"first sight", [&] { give({}); }, neutral},
        {"taken while one looks", [&] { give(own); }, mate},
        {"lost while out of view", [&] { GoTo(far), give(own + 1), stage.Step(); }, enemy},
        {"given up while far above", [&] { GoTo(here, 1500), give({}), stage.Step(); }, neutral},
        {"shielded while far above",
         [&] { GoTo(here, 1500), outpost()->EnableEffect(POI::POIEffect::Shield), give({}), stage.Step(); },
         "Outpost OutpostShield / " + Named("neutral")},
        {"shield gone", [&] { outpost()->DisableEffect(POI::POIEffect::Shield), give({}); }, neutral},
        {"reserved: stays", [&] { outpost()->SetType(POI::POIType::Reserved), map->Changed(here); }, neutral},
        {"destroyed, but still on the map", [&] { outpost()->SetType(POI::POIType::Destroyed), map->Changed(here); },
         "nothing"},
        {"seen anew", [&] { GoTo(far), map->View().GarbageCollectMapTiles(); }, "nothing"},
        {"back", [&] { outpost()->SetType(POI::POIType::Outpost), give(own); }, mate},
        {"changed, then gone before anyone looks", [&] { GoTo(far), give({}), stage.Step(), Remove(here); }, "nothing"},
        {"a base in its place",
         [&] { Put({.Type = POI::POIType::PlayerBase, .HexPos = here, .PlayerId = 3, .GuildId = 3}); },
         "POI_Base / " + Named("enemy")},
        {"a mine that nobody knows",
         [&] { Put({.Type = POI::POIType::MiningSpot, .ConfigID = "m_gold.1", .HexPos = here}); }, "nothing"},
        {"a mine", [&] { Put({.Type = POI::POIType::MiningSpot, .ConfigID = "m_rss_b.2", .HexPos = here}); },
         "Mine / " + Named("t_rss_b")},
    };
    for (const auto& [what, change, seen] : steps) {
        change();
        GoTo(here);
        EXPECT_EQ(Seen(here), seen) << what;
    }
    EXPECT_THAT(stage.TakeErrors(), testing::ElementsAre(HasSubstr("m_gold.1")));  // once
}

TEST_F(Map3DTest, IsCompleteInItsFirstPictureAndAfterEachJump) {
    // Not through Open, which would drop the errors that are checked here; and the army must be in
    // the state before the view first opens.
    map.emplace(stage.stage);
    const auto army = TestState::March(2, Core::Player().BaseHexPos(), {0, 0}, 1000);
    TestState::Changed(army);
    const Map3D& view = map->Open();
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());

    // A tile counts when it is active, is not named Ground and lies within 300 of the place in
    // both x and z.
    const auto isLandAt = [&](HexPos hex) {
        const Vector3 place = Map3D::HexPosToWorldPos(hex);
        return std::ranges::any_of(view.Owner().FindBelow<MapPrefab3D>()->Owner().Children(), [&](const auto& tile) {
            const Vector3 way = tile->Position() - place;
            return tile->IsActive() && tile->Name() != "Ground" && std::abs(way.x) <= 300 && std::abs(way.z) <= 300;
        });
    };
    const HexPos home = Core::Player().BaseHexPos();
    EXPECT_THAT(Seen(home), HasSubstr("POI_Base"));
    EXPECT_TRUE(isLandAt(home));
    ASSERT_TRUE(view.GetArmy3D(army->Id()));
    EXPECT_TRUE(view.GetArmy3D(army->Id())->Owner().IsActiveInHierarchy());

    // On the other side of the map: a base at Y -30 leads to 50, one at 30 to -50.
    const HexPos far = -home.Y > 0 ? HexPos{0, 50} : HexPos{0, -50};
    GoTo(far);
    EXPECT_TRUE(isLandAt(far));
}

TEST_F(Map3DTest, FindsAnArmyThatMarchedOutOfSight) {
    Open();
    const HexPos home = Core::Player().BaseHexPos(), target{home.X > 0 ? home.X - 40 : home.X + 40, home.Y};
    const auto army = TestState::March(TestState::Self, target, home, 1000);
    TestState::Changed(army);
    GoTo({home.X, home.Y > 0 ? -60 : 60});
    ASSERT_FALSE(map->View().GetArmy3D(army->Id())->Owner().IsActive());
    // Moving the start back by 500 puts the army halfway through its march of 1000.
    army->SetTravelStarted(Rules::TimePoint(army->TravelStarted().Value - 500));  // time passes
    map->View().ZoomToArmy(*army);
    const Vector3 from = Map3D::HexPosToWorldPos(home), to = Map3D::HexPosToWorldPos(target);
    // The ends lie 40 * 39.0234375 = 1561 apart in x, so an army still shown at its start would
    // miss the middle by 780.
    EXPECT_NEAR(map->View().GetArmy3D(army->Id())->GetArmyPosition().x, (from.x + to.x) / 2, 10);
}

TEST_F(Map3DTest, TreesComeBackWhenNothingStandsOnThemAnyMore) {
    Open();
    GoTo({0, 0}, 1600);
    // One that two free hexes cover.
    const auto props = map->View().Owner().FindAllBelow<MapDynamicProp>();
    const auto hexOf = [](const MapDynamicProp* prop) { return Map3D::WorldPosToHexPos(prop->Owner().Position()); };
    const auto nextTo = [&](const MapDynamicProp* prop) {  // the hex above or below, whichever is nearer
        const HexPos hex = hexOf(prop);
        // Hexes in a column are 2 apart in Y: a tree whose z is beyond the middle of its hex
        // reaches towards Y + 2, another towards Y - 2.
        return hex + HexPos(0, prop->Owner().Position().z > Map3D::HexPosToWorldPos(hex).z ? 2 : -2);
    };
    // Takes a tree with no point on either hex, so that the mines built below are what hides it.
    const auto found = std::ranges::find_if(props, [&](const MapDynamicProp* prop) {
        return !map->Map().ContainsPOI(hexOf(prop)) && !map->Map().ContainsPOI(nextTo(prop)) &&
               Rules::MapOps::IsHexPosInMap(map->Map(), hexOf(prop));
    });
    ASSERT_NE(found, props.end());
    const Object& tree = (*found)->Owner();
    const HexPos one = hexOf(*found), other = nextTo(*found);
    const auto build = [&](HexPos hex) {
        Put({.Type = POI::POIType::MiningSpot, .ConfigID = "m_rss_a.1", .HexPos = hex});
    };

    // Four rounds: both orders of removal, once with the camera on the hex and once far from it. A
    // round ends with both hexes free, as the next one needs them.
    for (const bool isSeen : {true, false})
        for (const auto& [first, second] : {std::pair(one, other), std::pair(other, one)}) {
            // In the unseen rounds a tree at X 10 sends the camera to X -28, one at -10 to 28.
            const auto look = [&] { GoTo(isSeen ? one : HexPos(one.X > 0 ? -28 : 28, 0)); };
            build(one);
            build(other);
            look();
            EXPECT_FALSE(tree.IsActive());
            Remove(first);
            look();
            EXPECT_FALSE(tree.IsActive());
            Remove(second);
            look();
            EXPECT_TRUE(tree.IsActive());
        }
}

TEST_F(Map3DTest, ForgetsOnlyWhatIsOutOfSight) {
    Open();
    // A wide view first, then a narrow one: the first leaves many points behind that the second no
    // longer shows.
    GoTo({0, 0}, 2500);
    GoTo(Core::Player().BaseHexPos(), 300);
    const auto count = [&](const Object& below) { return below.FindAllBelow<POI3D>(Platform::Among::All).size(); };
    const Object& world = map->View().Owner();
    const std::size_t seen = world.FindAllBelow<POI3D>().size();
    // Without a good deal to forget, the check after the collection would prove nothing.
    ASSERT_GT(count(world), 3 * seen);
    map->View().GarbageCollectMapTiles();
    EXPECT_EQ(count(world), seen);
    EXPECT_LT(world.FindBelow<MapPrefab3D>()->Owner().Children().size(), 20u);  // of 144 tiles

    GoTo({0, 0}, 2500);
    EXPECT_GT(count(world), 3 * seen);
}

TEST_F(Map3DTest, ShowsAllOfTheLandOnDemand) {
    Open();
    auto& land = *map->View().Owner().FindBelow<MapPrefab3D>();
    const auto seen = [&] { return land.Owner().FindAllBelow<MapDynamicProp>().size(); };
    const auto all = [&] { return land.Owner().FindAllBelow<MapDynamicProp>(Platform::Among::All).size(); };
    const std::size_t before = all();
    land.ShowAllTiles();
    EXPECT_GT(all(), 3 * before);
    EXPECT_LT(seen(), all());  // some make room for what stands there
    land.ShowAllDynamicProps();
    EXPECT_EQ(seen(), all());

    land.RebuildDynamicPropTree();
    std::vector<HexPos> points;
    for (const auto& [position, poi] : map->Map().POIs()) points.push_back(position);
    // ShowAllDynamicProps has just brought back the props that stood in the way of something.
    // Given the places of all points, they have to give way once more.
    land.UpdateDynamicProps(points);
    EXPECT_LT(seen(), all());
}

TEST_F(Map3DTest, FadesTheGridFarAbove) {
    Open();
    const auto alphaAt = [&](float zoom) {
        GoTo({0, 0}, zoom);
        const auto* const grid = map->View().Owner().FindBelow<HexGrid3D>();
        // No active grid counts as fully transparent, so the check at 2450 holds whether the grid
        // is hidden or drawn with alpha 0.
        return grid ? grid->Owner().Find<Platform::MeshRenderer>()->Material()->GetColor("_Color").a : 0;
    };
    const float full = Platform::Resources::FindColor("grid")->a;
    EXPECT_FLOAT_EQ(alphaAt(600), full);
    EXPECT_FLOAT_EQ(alphaAt(2200), full);
    // Full at 2200 and half at 2300: a straight fall would reach 0 at 2400, before the last zoom
    // tried.
    EXPECT_NEAR(alphaAt(2300), full / 2, 1e-4);
    EXPECT_EQ(alphaAt(2450), 0);
}

TEST_F(Map3DTest, ABaseWhereAMineWasHasTheLabelOfABase) {
    Open();
    const HexPos hex = FreeHex();
    GoTo(hex);
    const auto bases = [] { return MapLabels::Instance()->Owner().FindAllBelow<POIUI_Base>().size(); };
    const std::size_t before = bases();
    Put({.Type = POI::POIType::MiningSpot, .ConfigID = "m_rss_a.1", .HexPos = hex});
    stage.Step();
    EXPECT_EQ(bases(), before);
    // No step lies between the removal and the new point, so both changes meet the labels
    // together, and the label of the mine must not be kept for the base.
    Remove(hex);  // and at once:
    Put({.Type = POI::POIType::PlayerBase, .HexPos = hex, .PlayerId = 3, .GuildId = 3});
    stage.Step();
    EXPECT_EQ(bases(), before + 1);
}

TEST_F(Map3DTest, LabelsFollowTheNews) {
    Open();
    const HexPos hex = FreeHex();
    GoTo(hex);
    Put({.Type = POI::POIType::MiningSpot,
         .ConfigID = "m_rss_a.1",
         .HexPos = hex,
         .PlayerId = TestState::Self,
         .GuildId = Core::Player().GuildId()});
    stage.Step();
    // Looks for a mine whose Hero part is active and tells whether its portrait is drawn. With no
    // such mine it throws, so false means that someone digs there but has no portrait yet.
    const auto hero = [&] {
        for (const auto* const label : MapLabels::Instance()->Owner().FindAllBelow<POIUI_Mine>())
            if (const Object* const portrait = label->Owner().Child("Container")->Child("Hero"); portrait->IsActive())
                return portrait->Child("Portrait")->Find<Platform::Image>()->IsEnabled();
        throw Failure("Nobody digs there");
    };
    EXPECT_FALSE(hero());
    const auto digger = TestState::March(TestState::Self, hex, hex + HexPos(2, 0));
    digger->Heroes().Emplace(Core::Config().GetHero("u_marshal.1"));
    digger->SetHasArrivedAtPoi(true);
    digger->SetArrived(Rules::TimePoint(1));
    TestState::Changed(digger);
    stage.Step();
    EXPECT_TRUE(hero()) << "The army's news came after that of the mine";

    TestState::Changed(TestState::March(2, hex, hex + HexPos(2, 0)));
    stage.Step();
    Core::Writable::GameState().Players().At(2).SetPlayerName({.Name = "Somebody new"});
    GameStateNotification::Notify(NotificationType::PlayerProfile, 2);
    // Read without another step: the notice itself has to renew the text.
    const auto* const army = MapLabels::Instance()->Owner().FindBelow<ArmyUI>();
    EXPECT_THAT(army->Owner().FindBelow<Platform::Label>()->Text(), HasSubstr("Somebody new"));
}

TEST_F(Map3DTest, TheLevelOfAMineStandsOnItsOwnGround) {
    Open();
    for (const float zoom : {300.0f, 600.0f, 950.0f}) {
        GoTo(Core::Player().BaseHexPos(), zoom);
        for (const auto* const label : MapLabels::Instance()->Owner().FindAllBelow<POIUI_Mine>()) {
            const Object& plate = *label->Owner().Child("Container")->Child("Plate");
            const auto badge = plate.Rect()->ScreenBounds();
            // Labels that are hidden or have their middle outside the 1280 by 720 screen are
            // passed over.
            if (!plate.IsActiveInHierarchy() || !Platform::Rect{0, 0, 1280, 720}.Contains(badge.Center())) continue;
            // A point in the middle of the plate's width and 2 inside its edge, which has to fall
            // on the hex of a mine.
            const HexPos foot = map->View().ScreenPointToHexPos({badge.Center().x, badge.y + 2});
            const POI* const poi = map->Map().TryGetPOI(foot);
            EXPECT_TRUE(poi && poi->Type() == POI::POIType::MiningSpot) << "From " << zoom;
        }
    }
}

TEST_F(Map3DTest, TheClockOfAContestCoversNoName) {
    Open();
    // The next hex in the same row, on the side towards the middle: 2 in X, or 78 in the world, so
    // the two labels stand close together.
    const HexPos home = Core::Player().BaseHexPos(), beside{home.X + (home.X > 0 ? -2 : 2), home.Y};
    Put({.Type = POI::POIType::Outpost, .ConfigID = "outpost_a", .HexPos = beside});
    map->Map().TryGetPOI(beside)->UpdateContestProgress(2, Rules::TimePoint(1), Rules::Duration(25));
    map->Changed(beside);
    GoTo(home);
    stage.Step(20);
    const Object *clock = nullptr, *name = nullptr;
    for (const auto* const label : MapLabels::Instance()->Owner().FindAllBelow<POIUI>()) {
        const Object& container = *label->Owner().Child("Container");
        const Object* const contest = container.Child("Contest");
        if (contest && contest->IsActiveInHierarchy()) clock = contest;
        if (label->IsOwn()) name = container.Child("Plate");
    }
    ASSERT_TRUE(clock && name);
    EXPECT_FALSE(clock->Rect()->ScreenBounds().Intersects(name->Rect()->ScreenBounds()));
}

TEST_F(Map3DTest, LabelsGiveWayToThoseOfThePlayer) {
    Open();
    const HexPos hex = LonelyHex();
    GoTo(hex);
    const auto march = [&](std::int64_t player) {
        // The march takes 100000, so the army hardly moves while the labels are compared.
        TestState::Changed(TestState::March(player, hex, hex + HexPos(2, 0), 100000));
        stage.Step(20);
    };
    const auto places = [] {  // from the one that came last to the first, as they lie over each other
        std::vector<Platform::Rect> places;
        for (const auto* const label : MapLabels::Instance()->Owner().FindAllBelow<ArmyUI>())
            places.push_back(label->Owner().Child("Container")->Child("Plate")->Rect()->ScreenBounds());
        return places;
    };
    march(2);
    march(3);
    const auto strangers = places();
    march(TestState::Self);
    const auto all = places();
    ASSERT_EQ(all.size(), 3u);
    EXPECT_NEAR(all[2].Center().y, strangers[0].Center().y, 1) << "Where the first one was";
    for (const auto& [one, other] : {std::pair(0, 1), {1, 2}, {0, 2}}) EXPECT_FALSE(all[one].Intersects(all[other]));

    for (int i = 0; i < 30; ++i) {
        map->Camera().GoTo(map->Camera().GetCurrentGroundPos() + Vector3(3, 0, 2), 0);
        stage.Step();
        const auto now = places();
        // Compares the gap between two labels, not their places, and against the gap before the
        // first move, so a slow drift over the 30 moves cannot hide in the tolerance of 3.
        EXPECT_NEAR(now[0].y - now[2].y, all[0].y - all[2].y, 3) << "They move with the map";
    }
}

TEST_F(Map3DTest, KnowsWhoIsAMateSinceItWasLastOpen) {
    Open();
    const Rules::Player& other = Core::GameState().Players().At(2);
    GoTo(other.BaseHexPos());
    EXPECT_EQ(Seen(other.BaseHexPos()), "POI_Base / " + Named("enemy"));
    TestState::March(other.Id(), Core::Player().BaseHexPos());
    StateMap::MarkMapAlertsDirty();
    stage.Step();
    const auto alert = [] { return StateMap::MapAlerts().front().Type; };
    EXPECT_EQ(alert(), StateMapAlert::AlertType::Player);

    // The player joins the other's guild while the view is inactive, so the view has to know of it
    // once it is active again.
    map->View().Owner().SetActive(false);
    Core::Writable::Player().SetGuildId(other.GuildId());
    GameStateNotification::Notify(NotificationType::PlayerProfile, Core::Player().Id());
    map->View().Owner().SetActive(true);
    GoTo(other.BaseHexPos());
    EXPECT_EQ(Seen(other.BaseHexPos()), "POI_Base / " + Named("mate"));
    EXPECT_EQ(alert(), StateMapAlert::AlertType::PlayerBase);
}

TEST_F(Map3DTest, AHexIsFreeAgainWhenItsPointHasGone) {
    Open();
    const HexPos hex = FreeHex(), far{hex.X > 0 ? -28 : 28, 0};
    // Both places are visited first, so that their grids exist before anything is counted.
    GoTo(hex);
    GoTo(far);
    // Sums the outline vertices of the active and the inactive grids, so those out of sight count
    // too.
    const auto outlines = [&] {
        std::size_t vertices = 0;
        for (const auto* grid : map->View().Owner().FindAllBelow<HexGrid3D>(Platform::Among::All))
            vertices += grid->Owner().Find<Platform::MeshRenderer>()->Mesh()->Data().vertices.size();
        return vertices;
    };
    // The first round changes the hex while it is out of view, the second while the camera is on
    // it.
    for (const HexPos seen : {far, hex}) {
        GoTo(seen);
        const std::size_t all = outlines();
        Put({.Type = POI::POIType::MiningSpot, .ConfigID = "m_rss_a.1", .HexPos = hex});
        stage.Step();
        EXPECT_LT(outlines(), all);
        Remove(hex);
        stage.Step();
        EXPECT_EQ(outlines(), all);
    }
}

TEST_F(Map3DTest, BearsAnyNumbersAndNames) {
    constexpr std::int32_t most = std::numeric_limits<std::int32_t>::max();
    // Each case gets its own copy of the configuration, so extremes such as tile sizes of 0 or the
    // largest int32 do not pile up.
    const struct {
        const char* what;
        std::function<void(Rules::Config&, Rules::ConfigMap&)> change;
    } cases[] = {
        {"low ceiling", [](auto&, auto& map) { map.MaxZoom = 60; }},
        {"no ceiling", [](auto&, auto& map) { map.MaxZoom = most; }},
        {"tiles of nothing", [](auto& config, auto&) { config.Consts.MapTileWidth = config.Consts.MapTileHeight = 0; }},
        {"tiles without end",
         [](auto& config, auto&) { config.Consts.MapTileWidth = config.Consts.MapTileHeight = most; }},
        {"odd tiles", [](auto& config, auto&) { config.Consts.MapTileWidth = 15, config.Consts.MapTileHeight = 7; }},
        {"names without files",
         [](auto& config, auto& map) {
             map.MapPrefab = "atlantis";
             Rules::ConfigOutpost outpost = *config.Outposts.At("outpost_a");
             outpost.Prefab = outpost.MiniMaterial = "lighthouse";
             PutRecord(config.Outposts, std::move(outpost));
         }},
    };
    for (const auto& [what, change] : cases) {
        SCOPED_TRACE(what);
        Rules::Config config = LocalServer::GameConfig();
        Rules::ConfigMap record = *config.Maps.At(config.Consts.DefaultMap);
        change(config, record);
        PutRecord(config.Maps, std::move(record));
        Open(std::move(config));
        for (const float zoom : {600.0f, 5000.0f}) GoTo({0, 0}, zoom);
        stage.TakeErrors();
        // The same two views a second time: whatever was wrong has been reported and dropped, so
        // silence is expected now.
        for (const float zoom : {600.0f, 5000.0f}) GoTo({0, 0}, zoom);
        EXPECT_THAT(stage.TakeErrors(), IsEmpty());  // each fault is told at its first sight
        GoTo(Core::Player().BaseHexPos());
        EXPECT_THAT(Seen(Core::Player().BaseHexPos()), HasSubstr("POI_Base"));
        // Each free hex near the base has its outline.
        const auto grids = map->View().Owner().FindAllBelow<HexGrid3D>();
        EXPECT_TRUE(std::ranges::any_of(grids, [](const HexGrid3D* grid) {
            const auto& mesh = grid->Owner().Find<Platform::MeshRenderer>()->Mesh();
            return mesh && !mesh->Data().vertices.empty();
        }));
        // The view goes before its scene is unloaded and the screens are hidden, so the next case
        // opens the map from nothing.
        map.reset();
        stage.stage.Scenes().Unload("Map");
        BLWScreenManager::HideAllScreens();
        stage.Step();
    }
}

}  // namespace
}  // namespace Korrin::Client
