#pragma once
#include "Engine/Transport/contracts/Contract.h"

namespace Korrin {
class DateTime;
}

namespace Korrin::Protobuf {

// A moment in the form that Protocol Buffers give it everywhere. A member that would be 0 is absent.
struct Timestamp {
    std::optional<std::int64_t> seconds{};  // since 1970-01-01 UTC
    std::optional<std::int32_t> nanos{};
    Records::Extra extra{};

    static Timestamp Of(DateTime time);
    DateTime Time() const;
};
KORRIN_RECORD(Timestamp);

}  // namespace Korrin::Protobuf
