// A word with the neighbours.
#include "Client/play/MapJourney.h"
#include "Client/screens/ChatScreen.h"
#include "Platform/input/Input.h"

namespace Korrin::Client {
namespace {

TEST_F(MapJourney, AnswersInTheChat) {
    Start();
    Rules::Player& ben = AddNeighbour("Ben", 0);
    const std::string question = ToText(ben.PlayerName()) + ": Who is new here?";
    World().Say(ben, "Who is new here?");
    Until([&] { return hand.Sees(question); });

    ChatScreen::Open({.type = Transport::TilloChannelType::Map});
    hand.Tap("Line");
    Platform::Stage::Current().Inputs().Type("I am!");
    See("Writes");
    hand.Tap("Send");
    Until([&] { return hand.Sees(FormatText("{0}\n{1}: I am!", question, ToText(Me().PlayerName()))); });
    See("Chat");
}

}  // namespace
}  // namespace Korrin::Client
