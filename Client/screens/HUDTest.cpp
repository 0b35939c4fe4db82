#include "Client/screens/HUD.h"

#include "Client/core/GamePicture.h"
#include "Client/core/GameStateNotification.h"
#include "Client/screens/Components.h"
#include "Client/screens/PlayerArmy.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Transport/contracts/ChatMessages.h"

namespace Korrin::Client {
namespace {

using namespace std::chrono_literals;
using Rules::Duration;
using Rules::OutArmy;
using Rules::OutArmyType;
using Rules::TimePoint;
using testing::IsEmpty;

struct HUDTest : TestGame {
    HUDTest() : TestGame(AddScreenComponents) {}

    static TimePoint Now() { return TimePoint::FromVal(Core::Now()); }
    // On its way to the player's base, or out from there.
    static OutArmy& AddArmy(std::int64_t owner, OutArmyType type, const char* hero = nullptr,
                            std::int64_t seconds = 134) {
        auto values = OutArmy::SettingOut(type, Now(), Duration::FromVal(seconds));
        if (owner != Core::Player().Id()) values.TargetHexPos = Core::Player().BaseHexPos();
        const auto army = std::make_shared<OutArmy>(Guid::Random(), owner, values);
        if (hero) army->Heroes().Emplace(Core::Config().GetHero(hero));
        return Core::GameState().Armies().Add(army->Id(), army);
    }
    static std::int64_t AddStranger() {
        const auto stranger = std::make_shared<Rules::Player>(std::int64_t{77}, Rules::Player::Values{.GuildId = 99});
        return Core::GameState().Players().Add(77, stranger).Id();
    }
    static void Tell() { GameStateNotification::Notify(NotificationType::PlayerArmy); }
    bool IsSeen(std::string_view path) const {
        const Object* object = &hud.Owner();
        for (const std::string_view name : Split(path, '/')) object = object->Child(name);
        return object->IsActiveInHierarchy();
    }

    HUD& hud = *Object::Create<HUD>(Platform::Resources::LoadTemplate("Main/HUD"));
};

TEST_F(HUDTest, Looks) {
    BLWScreenManager::OnScreenChanged();
    AddArmy(Core::Player().Id(), OutArmyType::Traveling, "u_rambo.1");
    AddArmy(Core::Player().Id(), OutArmyType::Scout, nullptr, 2467);
    AddArmy(AddStranger(), OutArmyType::Traveling);
    Tell();
    hud.Owner().FindBelow<PlayerArmy>(Platform::Among::All);
    for (const std::string text : {"Who comes with me to the old mine?", "I do, in ten minutes.",
                                   "Bring carts, there is a lot of copper in it."})
        ServerCmds::OnChatMessage.Raise(
            {.author = Transport::TilloUser::Of(Transport::TilloUserType::Player, 7), .text = text});
    HUD::ShowFeatureNotImplemented();
    TakePicture(stage, "Hud");
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client
