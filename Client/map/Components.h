// The components of this room and of those below it, by the names that templates use.
#pragma once

namespace Korrin::Client {

void AddMapComponents();

}  // namespace Korrin::Client
