#include "Engine/Transport/contracts/Timestamp.h"

#include "Base/DateTime.h"

namespace Korrin::Protobuf {

Timestamp Timestamp::Of(DateTime time) {
    Timestamp stamp;
    if (time.UnixSeconds() != 0) stamp.seconds = time.UnixSeconds();
    if (time.Nanoseconds() != 0) stamp.nanos = time.Nanoseconds();
    return stamp;
}

DateTime Timestamp::Time() const { return DateTime::FromUnix(seconds.value_or(0), nanos.value_or(0)); }

}  // namespace Korrin::Protobuf
