// What the land gives, for whoever collects it.
#include "Client/play/Journey.h"
#include "Engine/Core/config/Strings.h"
#include "Utils/BLWFormattingUtils.h"

namespace Korrin::Client {
namespace {

TEST_F(Journey, CollectsAHarvest) {
    Start();
    const auto copper = [&] { return Me().Inventory().Num(Rules::Strings::ITEM_RSSA); };
    const int before = copper();
    Tap("b_resource_a");
    Step(15);
    See("Flies");
    Until([&] { return copper() > before; });
    Until([&] { return hand.Sees(Brellow::Utils::BLWFormattingUtils::FormatLargeValue(copper())); });

    Tap("b_resource_a");  // there is nothing more to collect
    EXPECT_TRUE(hand.Sees("Copper foundry"));
    See("Selected");
}

}  // namespace
}  // namespace Korrin::Client
