// The components of the whole application, by the names that templates use.
#pragma once

namespace Korrin::Client {

void AddClientComponents();

}  // namespace Korrin::Client
