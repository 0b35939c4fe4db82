// Numbers and times as the player reads them. The words in them are the localisation's, and nothing stands between a
// number and its unit: "2h 15m".
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "Base/DateTime.h"
#include "Base/Numbers.h"

namespace Brellow::Utils::BLWFormattingUtils {

using Korrin::RoundToRounder;

std::string NumberToString(std::int64_t value);    // 1234567
std::string FormatLargeValue(std::int64_t value);  // 1,234,567
// With more than `maximumDigits` + 1 digits a value is shortened to about so many: with 4, 99999 is 99,999 and 1234567
// is 1.234M.
std::string FormatValueWithPostfix(std::int64_t value, int maximumDigits);

// The two greatest units of days, hours, minutes and seconds, three when asked for. `noLastZero` leaves out the last
// unit when there is none of it, `noSecs` the seconds below an hour. From 30 days on there are always two.
std::string TimerToString(int secs, bool useThreeFields, bool noLastZero, bool noSecs);
std::string DurationToString(int secs);  // 120 is "2m"

// A negative time counts as none.
std::string TimeToHoursMinsSecs(int secs);  // 3725 is 1:02:05
std::string TimeToMinsSecs(int secs);       // 65 is 01:05; from an hour on as above

std::string DeltaAsString(int secs);  // how long ago something was; empty when it is still to come
std::string DateToString(const std::optional<Korrin::DateTime>& date);  // as the device's region writes it

}  // namespace Brellow::Utils::BLWFormattingUtils
