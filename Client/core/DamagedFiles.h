// What the player reads when the game's files are so damaged that not even the popup can be shown which would say what
// is wrong. It needs no file itself, lies over all else and leaves the rest to be played.
#pragma once

namespace Korrin::Client::DamagedFiles {

void Tell();

}  // namespace Korrin::Client::DamagedFiles
