#include "Client/map/screens/POIDefencesPopup.h"

#include "Client/core/TestGame.h"
#include "Client/core/TestPicture.h"
#include "Client/map/Components.h"
#include "Client/map/screens/PlayerRow.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Client {
namespace {

using POIType = Rules::POI::POIType;

struct POIDefencesPopupTest : TestGame {
    POIDefencesPopupTest() : TestGame(AddMapComponents) {}

    static POIDefencesPopup& Open(const Rules::POI& poi) {
        POIDefencesPopup::Open(poi);
        return dynamic_cast<POIDefencesPopup&>(*BLWScreenManager::GetOpenScreen(ScreenID::POIDefencesPopup));
    }
    static const Rules::POI& Any(POIType type) {
        for (const auto [position, poi] : Core::GameState().Map()->POIs())
            if (poi.Type() == type) return poi;
        throw Failure("There is none");
    }
    static const Rules::POI& Home() { return Core::GameState().Map()->POIs().At(Core::Player().BaseHexPos()); }
    static std::size_t CountRows(const BLWScreen& popup) { return popup.Owner().FindAllBelow<PlayerRow>().size(); }
};

TEST_F(POIDefencesPopupTest, ShowsWhoDefendsThePlace) {
    const POIDefencesPopup& popup = Open(Home());
    const std::string me = ToText(Core::Player().PlayerName());
    EXPECT_TRUE(Until([&] { return CountRows(popup) == 1; }));
    EXPECT_TRUE(hand.Sees(LS::Format("ui.poidefences.player_base", me)));
    EXPECT_TRUE(hand.Sees(me));
    ShowPicture(stage, "Defences");

    // Nothing is left of it at the next place, also when that is asked for before the first answer.
    Open(Home());
    Open(Any(POIType::Outpost));
    EXPECT_TRUE(Until([&] { return hand.Sees("Nobody of your guild is here."); }));
    EXPECT_TRUE(hand.Sees("Your guild's armies"));  // whoever attacks is among them
    EXPECT_EQ(CountRows(popup), 0u);
    ShowPicture(stage, "DefencesOfNobody");
    Open(Any(POIType::MiningSpot));
    EXPECT_TRUE(hand.Sees("Defenders of the mine"));
    EXPECT_FALSE(hand.Sees("Nobody of your guild is here."));
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client
