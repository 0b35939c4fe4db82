/*
 * Checks the bounds of TimePoint and Duration, then the conversions of TimeExt. Plain operators
 * must raise when a result leaves the range, DeltaOrZero and TryDecrement must stop at zero, and
 * texts must survive a round trip. Where the message matters too, TextOf turns the raised error
 * into a string to compare.
 */
#include "Engine/Core/values/TimeExt.h"

#include "Engine/Core/values/GameTime.h"

namespace Korrin::Engine::Core {

// Catches only the named kind, so another exception escapes and fails the test. When nothing is
// raised, the returned sentence matches no expected message.
template <class Error, class Work>
static std::string TextOf(Work work) {
    try {
        work();
    } catch (const Error& error) {
        return error.what();
    }
    return "nothing was raised";
}

TEST(TimePointTest, NeverLeavesItsRange) {
    using P = TimePoint;
    using D = Duration;
    EXPECT_EQ(P(5) - P(5), D::Zero);
    EXPECT_EQ(P(7) - D(5), P(2));
    // The last instant can still take a span of zero; one second more would wrap past 2^64 - 1 and
    // has to raise.
    EXPECT_EQ(P::EndOfTime + D::Zero, P::EndOfTime);
    EXPECT_EQ(TextOf<ArithmeticOverflow>([] { P::EndOfTime + D(1); }), "Arithmetic operation resulted in an overflow.");
    EXPECT_EQ(TextOf<InvalidTimeException>([] { P(5) - P(6); }), "Can't result in negative duration.");
    EXPECT_EQ(TextOf<InvalidTimeException>([] { P(5) - D(6); }), "Duration larger than timepoint.");
    EXPECT_EQ(TextOf<InvalidTimeException>([] { D(5) - D(6); }), "Can't produce negative Duration.");
    EXPECT_EQ(TextOf<InvalidTimeException>([] { P::FromVal(-1); }), "Negative duration");
    // Raises in FromVal, before the factor of 3600 is applied.
    EXPECT_EQ(TextOf<InvalidTimeException>([] { TimeExt::Hours(std::int64_t{-1}); }), "Negative duration");
}

TEST(TimePointTest, ZeroMeansNoneOnlyToTryFromVal) {
    EXPECT_EQ(TimePoint::FromVal(0), TimePoint::BeginingOfTime);
    EXPECT_EQ(TimePoint::TryFromVal(0), std::nullopt);
    EXPECT_EQ(Duration::TryFromVal(std::int64_t{-3}), std::nullopt);
    EXPECT_EQ(Duration::TryFromVal(std::uint64_t{3}), Duration(3));
}

TEST(TimeExtTest, DifferencesCanStopAtZero) {
    EXPECT_EQ(TimeExt::DeltaOrZero(TimePoint(5), TimePoint(6)), Duration::Zero);
    EXPECT_EQ(TimeExt::DeltaOrZero(std::nullopt, TimePoint(6)), Duration::Zero);
    EXPECT_EQ(TimeExt::DeltaOrZero(TimePoint(8), TimePoint(6)), Duration(2));
    EXPECT_EQ(TimeExt::TryDecrement(Duration(5), Duration(6)), Duration::Zero);
    EXPECT_EQ(TimeExt::TryDecrement(TimePoint(5), Duration(6)), TimePoint::BeginingOfTime);
    EXPECT_EQ(TimeExt::TryDecrement(TimePoint(5), Duration(3)), TimePoint(2));
}

TEST(TimeExtTest, TextsReadBack) {
    EXPECT_EQ(ToText(TimePoint::EndOfTime), "18446744073709551615.epoch");
    EXPECT_EQ(TimeExt::ParseTimePoint(ToText(TimePoint::EndOfTime)), TimePoint::EndOfTime);
    EXPECT_EQ(ToText(Duration(30)), "30.s");
    EXPECT_EQ(TimeExt::ParseDuration(" 30.s "), Duration(30));
    // The number ends at the first point and the postfix is matched at the end, so the x between
    // them is ignored.
    EXPECT_EQ(TimeExt::ParseTimePoint("7.x.epoch"), TimePoint(7));

    // The first three and "epoch" have no point, "30.s" has the postfix of a duration, ".epoch"
    // has no number, and the last is 2^64, one above the largest value.
    for (const char* malformed : {"", " ", "30", "30.s", "epoch", ".epoch", "-1.epoch", "18446744073709551616.epoch"})
        EXPECT_EQ(TextOf<InvalidTimeException>([=] { TimeExt::ParseTimePoint(malformed); }),
                  "Malformed time string: " + std::string(malformed) + ".");
}

TEST(TimeExtTest, ConvertsToThePlatformsKinds) {
    using Span = DateTime::Span;
    // 3725 = 1 * 3600 + 2 * 60 + 5.
    EXPECT_EQ(TimeExt::ToUnits(Duration(3725)), (TimeExt::Units{1, 2, 5}));
    // A span counts ticks of 100 ns, so this one is 1.9 s.
    EXPECT_EQ(TimeExt::ToDuration(Span(19'000'000)), Duration(1));
    EXPECT_THROW(TimeExt::ToDuration(Span(-1)), InvalidTimeException);
    // The largest count of ticks, 2^63 - 1, holds 922,337,203,685 whole seconds.
    EXPECT_EQ(TimeExt::ToTimeSpan(Duration(922'337'203'685)), std::chrono::seconds(922'337'203'685));
    EXPECT_THROW(TimeExt::ToTimeSpan(Duration(922'337'203'686)), ArithmeticOverflow);

    // The fraction must be dropped, not rounded up to the next second.
    const DateTime lateInASecond = DateTime::FromUnix(1'700'000'000, 999'999'900);
    EXPECT_EQ(TimeExt::ToUnixTimePoint(lateInASecond), TimePoint(1'700'000'000));
    EXPECT_EQ(TimeExt::ToUnixDateTime(TimePoint(1'700'000'000)), DateTime::FromUnix(1'700'000'000));
    EXPECT_EQ(TimeExt::ToUnixTimePoint(GameTime::Epoch), TimePoint::BeginingOfTime);
    EXPECT_THROW(TimeExt::ToUnixTimePoint(GameTime::Epoch - Span(1)), InvalidTimeException);
}

}  // namespace Korrin::Engine::Core
