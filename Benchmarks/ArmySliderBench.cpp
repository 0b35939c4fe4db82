#include "Benchmarks/Bench.h"
#include "Client/core/TestState.h"
#include "Client/core/state/WritableState.h"
#include "Client/map/Components.h"
#include "Client/map/screens/ArmyCompositionScreen.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Platform/scene/TestStage.h"
#include "Utils/widgets/BLWSlider.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Client;
using POIType = Rules::POI::POIType;

// A million units at home, of which only a few may march at a time.
struct Composition {
    static constexpr int AtHome = 1'000'000;
    static constexpr Rules::HexPos Mine{10, 10};

    Composition() {
        AddMapComponents();
        BLWScreenManager::Init(*stage.CreateCanvas()->Rect(), "Screens");
        Platform::Resources::SetFolder("Assets");
        Core::ReloadComplete();
        state.AddPOI({.Type = POIType::MiningSpot, .ConfigID = "m_rss_a.1", .HexPos = Mine});
        Rules::PlayerArmy& home = Core::Writable::Player().Armies().Add(Rules::PlayerArmy::NewBase(TestState::Self));
        home.Units().Emplace(Core::Config().GetArmyUnit("u_test.1"), AtHome);
        home.Heroes().Emplace(Core::Config().GetHero("u_rambo.1"));
        const auto army = Rules::ArmyOps::CreateMostPowerfulArmy(Core::Config(), Core::Player());
        ArmyCompositionScreen::Open(Mine, army.Units, army.Heroes, false);
        row = BLWScreenManager::GetOpenScreen(ScreenID::ArmyCompositionScreen)
                  ->Owner()
                  .FindBelow<ArmyCompositionSlider>(Platform::Among::All);
        slider = row->Owner().FindBelow<BLWSlider>(Platform::Among::All);
    }
    ~Composition() { Core::StartReload(); }
    int Move() {
        slider->SetValue(static_cast<float>(AtHome - ++moves % 1000));
        if (row->Value() <= 0) throw InvalidOperation("Nobody may go");
        return row->Value();
    }

    Platform::TestStage stage;
    TestState state;
    ArmyCompositionSlider* row = nullptr;
    BLWSlider* slider = nullptr;
    int moves = 0;
};

const Bench moving("army: a slider moved over 1,000,000 units", "",
                   [] { return Sides([screen = std::make_shared<Composition>()] { return screen->Move(); }); });

}  // namespace
}  // namespace Korrin::Benchmarks
