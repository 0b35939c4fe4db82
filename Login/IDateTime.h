// The time as the choice of an environment reads it: the real one, or one set by hand.
#pragma once
#include "Base/Clock.h"

namespace Korrin::EnvSelector::Common {

class IDateTime {
public:
    virtual ~IDateTime() = default;
    virtual DateTime Now() const = 0;
};

class UTCDateTime : public IDateTime {
public:
    DateTime Now() const override { return Clock::Current().Now(); }
};

class ManualDateTime : public IDateTime {
public:
    explicit ManualDateTime(DateTime now) : m_now(now) {}
    DateTime Now() const override { return m_now; }
    void SetNow(DateTime now) { m_now = now; }

private:
    DateTime m_now;
};

}  // namespace Korrin::EnvSelector::Common
