// The whole game in one thread, with a player who has a finger and eyes: for the journeys, and for the tour that the
// game gives by itself.
//
//     PlayedGame game("build/pictures/First");
//     game.Start();
//     game.hand.Tap("Map");
//     game.See("Map");         // build/pictures/First/1-Map.png
//     game.Pass(10min);
//
// What can't be done raises a Failure. It says what can be tapped instead.
#pragma once
#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "Base/SteppedClock.h"
#include "Client/core/Names.h"
#include "Engine/Core/values/HexPos.h"
#include "Engine/Core/world/POI.h"
#include "LocalServer/GameServer.h"
#include "Platform/device/FakeDevice.h"
#include "Platform/draw/TestScreen.h"
#include "Utils/screens/Hand.h"

namespace Korrin::Client {

class PlayedGame {
public:
    explicit PlayedGame(std::string pictures, const LocalServer::GameServer::Settings& settings = {});
    ~PlayedGame();

    // Opens the game, until the base can be touched. Once more: the next start on the same device.
    void Start();
    void Open(std::string_view scene = "Boot");  // without waiting for anything
    void UntilInBase();
    void Close();  // the player ends it
    bool IsOpen() const { return m_screen.has_value(); }

    void Step(int frames = 1);  // for everybody
    void Until(const std::function<bool()>& condition, std::chrono::seconds patience = std::chrono::seconds(20));
    void Pass(std::chrono::seconds span);                    // a second of the day with each frame
    void PassUntil(const std::function<bool()>& condition);  // likewise, for an hour at most
    std::string See(const std::string& name);                // keeps a picture, and says where

    // A finger on the map or in the base, which is pulled there first.
    void Tap(Rules::HexPos position);
    void Tap(const Rules::Structure& structure);
    void Tap(std::string_view building);  // the first of its kind: "b_embassy"
    void March(Rules::HexPos target);     // with the army that the popup proposes; until it is on its way

    // What the server thinks.
    LocalServer::World& World() { return server->World(); }
    Rules::Player& Me();
    int ArmiesOut();   // of the player, scouts too
    void UntilHome();  // all of them, and the player has heard of it
    // To the player's base, and not held by the player's guild. Raises Failure when there is none.
    Rules::HexPos Nearest(Rules::POI::POIType type);

    FrameClock frameClock;
    SteppedClock clock{frameClock};
    ClockReplacement replaced{clock};
    Platform::TestDevice device;
    std::optional<LocalServer::GameServer> server;  // none: it has gone, or was killed
    std::function<void()> between;                  // with each frame: a network between the two, say
    Brellow::Utils::Hand hand{[this] { Step(); }};

private:
    void UntilAnswered();
    void TapWorld(const Vector3& place);

    const std::string m_pictures;
    int m_pictureCount = 0;
    std::optional<Platform::TestScreen> m_screen;  // last: its end still needs the others
};

}  // namespace Korrin::Client
