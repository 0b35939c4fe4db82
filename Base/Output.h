// What a program prints.
#pragma once

namespace Korrin {

// For main(): the program goes on when whoever reads its output has gone, as with a terminal that was closed.
void OutliveReaders();

}  // namespace Korrin
