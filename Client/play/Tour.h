// The game plays by itself, as a new player, and shows what there is: for machines without a display.
#pragma once

namespace Korrin::Client {

class PlayedGame;

// A line and a picture for each step. Raises Failure when a step can't be done.
void GiveTour(PlayedGame& game);

}  // namespace Korrin::Client
