/*
 * Plays taps, double taps, pinches and camera journeys on a real map scene and checks which menu
 * is open afterwards. The fixture fills the game state, loads the scene and shows the screen; Tap
 * turns a hex into a place on the screen through the current camera, and Open sums up the
 * selection in one word. Time passes through the stage's steps, which matters because several
 * menus open after a delay or at the end of a camera journey.
 */
#include "Client/map/screens/MapScreen.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Base/TestClock.h"
#include "Client/core/TestState.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Components.h"
#include "Client/map/Map3D.h"
#include "Client/map/MapSelection.h"
#include "Client/map/TestPools.h"
#include "Client/map/armies/Army3D.h"
#include "Client/map/armies/MapArmies.h"
#include "Platform/scene/TestStage.h"

namespace Korrin::Client {
namespace {

using Rules::HexPos;
using POIType = Rules::POI::POIType;

// Starts each test at zoom 600 over the world's origin, with nothing selected.
class MapScreenTest : public testing::Test {
protected:
    // FillMap puts a mining spot on Mine and a reserved POI on Taken; Free stays empty.
    static constexpr HexPos Mine{2, 2}, Free{-3, 1}, Taken{0, 4};

    MapScreenTest() {
        AddMapComponents();
        BLWScreenManager::Init(*stage.CreateCanvas()->Rect(), "Screens");
        Platform::Resources::SetFolder("Assets");
        // The map has its config and points before the scene that shows them is loaded.
        FillMap();
        CreatePools();
        stage.stage.Scenes().Load("Map", Platform::LoadMode::Add);
        screen = BLWScreenManager::Show<MapScreen>(ScreenID::MapScreen);
        Map().CameraManager().SetBounds({-1000, -1000}, {1000, 1000}, 2500);
        Map().CameraManager().GoTo({}, 600);
        stage.Step();
    }
    void FillMap() {
        Core::Writable::GameState().Map()->SetConfig(Core::Config().GetMap("map_0"));
        state.AddPOI({.Type = POIType::MiningSpot, .ConfigID = "m_rss_a.1", .HexPos = Mine});
        state.AddPOI({.Type = POIType::Reserved, .HexPos = Taken});
    }
    static Map3D& Map() { return *Map3D::Instance(); }
    Vector2 PlaceOf(HexPos hex) {
        return Map().CameraManager().TargetCamera().WorldToScreen(Map3D::HexPosToWorldPos(hex)).XY();
    }
    void Tap(HexPos hex) {
        // A finger going down comes before the click, in the order in which MapTouchListener
        // passes them on. The first call can already close a menu, so leaving it out would change
        // the outcome.
        screen->OnPointerDown(PlaceOf(hex));
        screen->MapClicked(PlaceOf(hex));
    }
    // What is open now.
    std::string Open() const {
        // The order matters: a free hex is recognised by a visible menu with neither army nor
        // point selected.
        if (screen->SelectedArmy()) return "army";
        if (screen->SelectedPOIHexPos() != HexPos::Bad) return "point";
        return screen->IsPOIMenuVisible() ? "free hex" : "";
    }
    Army3D& ArmyAt(HexPos hex) {
        // Origin and destination are the same hex, so the army stands there.
        const auto army = state.March(TestState::Self, hex, hex);
        TestState::Changed(army);
        // Called by hand so that the figure exists for the next line without a step of the stage.
        Map().Owner().Find<MapArmies>()->Update();
        Army3D& figure = *Map().GetArmy3D(army->Id());
        figure.Owner().SetActive(true);
        return figure;
    }

    // The order of these members counts: the clock is replaced before stage and state are built,
    // and put back after they are destroyed.
    TestClock clock;
    ClockReplacement replaced{clock};
    Platform::TestStage stage;
    TestState state;
    MapScreen* screen;
};

TEST_F(MapScreenTest, OpensTheMenuOfWhatIsTapped) {
    const struct {
        HexPos hex;
        const char* opens;
    } taps[] = {{Mine, "point"}, {TestState::Home, "point"}, {Free, "free hex"}, {Taken, ""}, {{100, 0}, ""}};
    for (const auto& [hex, opens] : taps) {
        screen->DeselectAll();
        Tap(hex);
        EXPECT_EQ(Open(), opens) << ToText(hex);
        // With a menu open, this tap closes it and opens nothing: after Free the answer is "".
        // After Taken nothing was open, so the same tap opens the mine.
        Tap(Mine);
        EXPECT_EQ(Open(), *opens ? "" : "point") << "The finger closes what is open";
    }
}

TEST_F(MapScreenTest, AMenuGoesWithWhatItTellsOf) {
    Tap(Free);
    // A free hex has no POI that could vanish, so the update must leave its menu open.
    screen->UpdatePOIMenu();
    EXPECT_EQ(Open(), "free hex") << "There is no point to look after";
    screen->DeselectAll();
    Tap(Mine);
    screen->UpdatePOIMenu();
    EXPECT_EQ(Open(), "point");
    Core::Writable::GameState().Map()->POIs().Remove(Mine);
    screen->UpdatePOIMenu();
    EXPECT_EQ(Open(), "") << "Nobody can march to a mine that has gone";
}

TEST_F(MapScreenTest, TapsTakeTurnsBetweenAnArmyAndThePointBelow) {
    ArmyAt(Mine);
    // Each pause is counted from the tap before. Army, closed, point, closed, army, closed: the
    // turns go on while the taps follow quickly. After the last closing it would be the point's
    // turn, but four seconds of waiting start the round anew with the army.
    const struct {
        float after;
        const char* opens;
    } taps[] = {{0, "army"}, {0.5f, ""}, {0.5f, "point"}, {0, ""}, {0.5f, "army"}, {0, ""}, {4, "army"}};
    for (const auto& [after, opens] : taps) {
        stage.StepSeconds(after);
        Tap(Mine);
        EXPECT_EQ(Open(), opens);
    }
}

TEST_F(MapScreenTest, FarAboveOnlyADoubleTapOpensAMenu) {
    Map().CameraManager().GoTo({}, 1500);
    Tap(Mine);
    EXPECT_EQ(Open(), "");
    // The double tap sends the camera down to the default zoom, and the menu is looked for after
    // three seconds, when it has arrived.
    screen->MapDoubleClicked(PlaceOf(Mine));
    stage.StepSeconds(3);
    EXPECT_EQ(Open(), "point");
    EXPECT_NEAR(Map().CameraManager().Zoom(), Map().DefaultZoom(), Map().DefaultZoom() * 0.05f);

    screen->DeselectAll();
    Map().CameraManager().GoTo({}, 1500);
    screen->MapDoubleClicked(PlaceOf(Taken));
    stage.StepSeconds(3);
    EXPECT_EQ(MapSelection::Hex(), HexPos::Bad) << "There is nothing to mark on what belongs to the headquarters";

    Map().CameraManager().GoTo({}, 1500);
    screen->MapDoubleClicked(PlaceOf(Mine));
    // Two steps leave the journey unfinished. The GoTo that follows replaces it, and the menu
    // waiting at its end must be dropped with it.
    stage.Step(2);
    Map().CameraManager().GoTo({}, 1500);
    stage.StepSeconds(3);
    EXPECT_EQ(Open(), "") << "The player wanted to go elsewhere";
}

TEST_F(MapScreenTest, AJourneyToAnArmyEndsWithWhatThePlayerDoesNext) {
    const Army3D& army = ArmyAt(TestState::Home);
    // Leaves the camera two steps into a journey to the army, with its menu still to come.
    const auto setOut = [&] {
        screen->DeselectAll();
        Map().CameraManager().GoTo({}, 1500);
        Map().ZoomToArmy(*army.Army());
        stage.Step(2);
    };
    setOut();
    // A new journey takes the place of the old one, so the mine is selected at the end and not the
    // army.
    Map().ZoomToPOI(Mine, Map().DefaultZoom(), true);
    stage.StepSeconds(3);
    EXPECT_EQ(Open(), "point");

    setOut();
    // Another screen on top also ends the wish: the army's menu must not open behind it or push it
    // away.
    BLWScreenManager::Show(ScreenID::Settings);
    stage.StepSeconds(3);
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::Settings);
    EXPECT_EQ(Open(), "");
}

TEST_F(MapScreenTest, ButtonsOutOfSightCostNoTap) {
    ArmyAt(TestState::Home);
    Tap(TestState::Home);
    ASSERT_EQ(Open(), "army");
    // Following has to stop first, or the camera would be drawn back to the army instead of
    // staying at the new place.
    Map().CameraManager().StopFollowingTransform();
    Map().CameraManager().GoTo(Map3D::HexPosToWorldPos(Mine) + Vector3(900, 0, 0), 600);
    const HexPos near = Mine + HexPos(22, 0);
    state.AddPOI({.Type = POIType::MiningSpot, .ConfigID = "m_rss_a.1", .HexPos = near});
    stage.Step(2);
    // Elsewhere a tap with a menu open merely closes it. Here the army's menu lies out of view, so
    // one tap is enough to open the point.
    Tap(near);
    EXPECT_EQ(Open(), "point");
}

TEST_F(MapScreenTest, IsBackWithinItsLimitsSoonAfterAPinch) {
    const CameraManager& camera = Map().CameraManager();
    // The fingers start 600 pixels apart and end 2 apart, which pushes the zoom more than 5
    // percent beyond its maximum. Once both are lifted it has to spring back.
    stage.Press(0, {340, 360});
    stage.Press(1, {940, 360});
    stage.stage.Inputs().Move(0, {639, 360});
    stage.Move(1, {641, 360});
    EXPECT_GT(camera.Zoom(), camera.ZoomMax() * 1.05f);
    stage.Release(0);
    stage.Release(1);
    stage.StepSeconds(1.5f);
    EXPECT_NEAR(camera.Zoom(), camera.ZoomMax(), 1);
}

TEST_F(MapScreenTest, BringsWhatLiesAtTheEdgeIntoView) {
    const Vector3 before = Map().CameraManager().GetCurrentGroundPos();
    screen->MoveWorldposToView(Map3D::HexPosToWorldPos(Mine));
    // The mine is in view already, so the camera must not move at all.
    EXPECT_EQ(Map().CameraManager().GetCurrentGroundPos(), before);
    for (const HexPos far : {HexPos(20, 0), HexPos(-14, -14)}) {
        screen->MoveWorldposToView(Map3D::HexPosToWorldPos(far));
        stage.StepSeconds(3);
        // Both coordinates are divided by 1280, so the limits mean x from 192 to 1088 pixels and y
        // from about 102 to 614.
        const Vector2 part = PlaceOf(far) / 1280;
        EXPECT_TRUE(part.x > 0.15f && part.x < 0.85f && part.y > 0.08f && part.y < 0.48f) << ToText(far);
    }
}

TEST_F(MapScreenTest, AFreeHexWaitsWhetherASecondTapFollows) {
    Rules::Config config = Rules::Config::TestConfig();
    config.Consts.EnableOneFingerZoom = true;
    // The changed config needs a new game, and that one needs its map and points set again.
    Core::BeginGame(std::move(config));
    Core::Writable::GameState().SetMap(std::make_shared<Rules::Map>(1));
    FillMap();
    Tap(Free);
    EXPECT_EQ(Open(), "");
    stage.StepSeconds(0.5f);
    EXPECT_EQ(Open(), "free hex");

    screen->DeselectAll();
    Tap(Free);
    // The mine is tapped while the free hex still waits. When that wait is over, it must not
    // replace the point.
    stage.StepSeconds(0.1f);
    Tap(Mine);
    stage.StepSeconds(0.5f);
    EXPECT_EQ(Open(), "point") << "What was opened meanwhile stays";
}

TEST_F(MapScreenTest, GoesToAnArmyAndStaysWithIt) {
    const Army3D& army = ArmyAt(Mine);
    MapScreen::ShowArmyOrPOIMenu(*army.Army());
    EXPECT_EQ(screen->SelectedArmy(), &army);
    screen->DeselectAll();
    EXPECT_EQ(Open(), "");

    // The journey has to work both with the map on top and from another screen, where the map is
    // shown after the request.
    for (const ScreenID from : {ScreenID::MapScreen, ScreenID::Settings}) {
        screen->DeselectAll();
        BLWScreenManager::Show(from);
        MapScreen::GoToArmy(*army.Army());
        if (from != ScreenID::MapScreen) BLWScreenManager::Show(ScreenID::MapScreen);  // as the HUD does
        stage.StepSeconds(1);
        EXPECT_EQ(screen->SelectedArmy(), &army) << ToText(from);
        EXPECT_EQ(Map().CameraManager().Mode(), CameraMode::Following) << ToText(from);
    }

    screen->DeselectAll();
    // Showing the screen again must not repeat the earlier request to go to the army.
    BLWScreenManager::Show(ScreenID::MapScreen);
    stage.Step(2);
    EXPECT_EQ(Open(), "") << "That was done already";
}

}  // namespace
}  // namespace Korrin::Client
