#include "Base/Output.h"

#include <csignal>

namespace Korrin {

void OutliveReaders() { std::signal(SIGPIPE, SIG_IGN); }

}  // namespace Korrin
