/*
 * Holds the wire form of records against the classes that Protocol Buffers generates, and against
 * bytes written out by hand. Sample mirrors Official::Sample, so its table and the generated class
 * have to change together. Tree contains itself and has no plain values, which makes it the one
 * for malformed and deeply nested input. Bytes go through FromBytes where a fault has to raise,
 * and through Decode where an early end answers -1.
 */
#include <gtest/gtest.h>

#include "Base/records/Codec.h"
#include "Base/records/RecordTable.h"
#include "Base/records/Sample.pb.h"
#include "Base/records/TestMessages.h"

namespace Korrin::Records {

enum class Kind : std::int32_t { None = 0, Hero = 1, Boost = 20, Broken = -3 };
enum class Reason { Progress = 1, Repair = 4 };
// Its presence beside Reason makes ReadValue raise FormatError for other numbers, 3 for example;
// Kind has no such function and keeps 77.
bool IsKnown(Reason reason) { return reason == Reason::Progress || reason == Reason::Repair; }

struct Place {
    std::int32_t x{}, y{};
    Extra extra{};
};
KORRIN_RECORD(Place);
KORRIN_TABLE(Place, FIELD(1, x), FIELD(2, y))

struct Sample {
    std::int64_t id{};
    bool ready{};
    Kind kind{};
    Text name{};
    Text secret{};
    double exact{};  // its number is the highest: it is written last
    std::optional<std::uint32_t> count{};
    std::optional<ZigZag> priority{};
    std::optional<Place> home{};
    // ONE_OF counts the types behind monostate: the text has number 9, float 10, Place 11 and the
    // uint32 12.
    std::variant<std::monostate, std::string, float, Place, std::uint32_t> value{};
    std::vector<Place> places{};
    std::vector<std::int64_t> times{};
    std::vector<std::string> skills{};
    std::vector<Entry<Place>> known{};
    std::uint64_t total{};
    int power{};
    Extra extra{};
};
KORRIN_RECORD(Sample);
KORRIN_TABLE(Sample, FIELD(1, id), FIELD(2, ready), FIELD(3, kind), FIELD(4, name), FIELD(5, secret),
             FIELD(300000, exact), FIELD(6, count), FIELD(7, priority), FIELD(8, home), ONE_OF(value, 9, 10, 11, 12),
             FIELD(15, places), FIELD(16, times), FIELD(17, skills), FIELD(18, known), FIELD(2000, total),
             DERIVED(power))

struct Tree {
    // A vector may have the enclosing, still incomplete type as its element; an optional could
    // not.
    std::vector<Tree> branches{};
    std::optional<Reason> reason{};
};
KORRIN_RECORD(Tree);
KORRIN_TABLE(Tree, FIELD(1, branches), FIELD(2, reason))

namespace {

// ---- beside the official classes ----

TEST(Record, IsWrittenAsTheOfficialClassesWriteIt) {
    Chance chance(1);
    for (int i = 0; i != 3000; ++i) {
        Official::Sample official;
        chance.Fill(official);
        const std::string bytes = official.SerializeAsString();
        const auto ours = FromBytes<Sample>(bytes);
        ASSERT_EQ(Hex(ToBytes(ours)), Hex(bytes)) << official.DebugString();
        // Equal bytes are not enough: a field that the table lacked would be written back from
        // extra, and if it was the last one, at the same place.
        ASSERT_EQ(ours.extra.View(), "");
    }
}

// ---- what is written ----

TEST(Record, WritesPlainValuesAlwaysAndOthersWhenPresent) {
    // In home, x is -1 widened to 64 bits and takes ten bytes, so the length is 1 + 10 + 2 = 13,
    // or 0d. Zig-zag turns the same -1 into 1, a single byte.
    const std::vector<std::pair<Sample, std::string>> cases{
        {{}, ""},
        {{.name = "", .count = 0}, "22 00 30 00 "},
        {{.priority = ZigZag{-1}}, "38 01 "},
        {{.value = 0u}, "60 00 "},
        {{.home = Place{.x = -1}}, "42 0d 08 ff ff ff ff ff ff ff ff ff 01 10 00 "},
        {{.power = 7}, ""},
    };
    // id, ready and kind stand in front of each case, total and exact behind it, since 2000 and
    // 300000 are the highest numbers.
    for (const auto& [sample, bytes] : cases)
        EXPECT_EQ(Hex(ToBytes(sample)), "08 00 10 00 18 00 " + bytes + "80 7d 00 81 be 92 01 00 00 00 00 00 00 00 00");
}

TEST(Record, FitsItsWindowExactlyOrNotAtAll) {
    const Sample sample{.name = "Rambo", .places = {{1, 2}, {3, 4}}};
    const std::string bytes = ToBytes(sample);
    std::vector<std::uint8_t> window(bytes.size() + 3, 0xee);
    for (std::size_t size = 0; size != window.size(); ++size) {
        const auto written = Encode(sample, std::span(window).first(size));
        EXPECT_EQ(written, size < bytes.size() ? -1 : static_cast<std::int64_t>(bytes.size()));
        EXPECT_TRUE(written == -1 || ByteView(window).Text().starts_with(bytes));
        // The sizes grow, so no earlier round had this byte in its window either.
        EXPECT_EQ(window[size], 0xee) << "written past the window";
    }
    EXPECT_EQ(Encode(sample, {}), -1);
    // An empty Tree takes no bytes, which fits even here: 0 is a success, -1 is not.
    EXPECT_EQ(Encode(Tree{}, {}), 0);
}

// ---- what is read ----

TEST(Record, CompletesWhatIsThere) {
    Sample sample{.id = 7, .name = "Rambo", .home = Place{.x = 1, .y = 2}, .value = Place{.x = 5}, .times = {1}};
    // kind 20, home with y 9, place with y 6, times 2 and, packed, 3 and 4
    const std::string bytes = Unhex("18 14 42 02 10 09 5a 02 10 06 80 01 02 82 01 02 03 04");
    EXPECT_EQ(Decode(sample, bytes), static_cast<std::int64_t>(bytes.size()));
    EXPECT_EQ(sample.id, 7);
    EXPECT_EQ(sample.kind, Kind::Boost);
    EXPECT_EQ(sample.name, "Rambo");
    // Only y came: x keeps its 1, and 1 + 9 is 10. A Place made anew would give 9.
    EXPECT_EQ(sample.home->x + sample.home->y, 10);
    EXPECT_EQ(std::get<Place>(sample.value).x + std::get<Place>(sample.value).y, 11);
    EXPECT_EQ(sample.times, (std::vector<std::int64_t>{1, 2, 3, 4}));

    Decode(sample, Unhex("60 05"));  // another one of several
    EXPECT_EQ(std::get<std::uint32_t>(sample.value), 5u);
}

TEST(Record, KeepsWhatItDoesNotKnow) {
    // 99 as a number; x as a text; a group; then y
    const std::string bytes = Unhex("98 06 05 0a 01 41 1b 08 01 1c 10 02");
    // 0a is number 1 like x, but as a counted field. The wire type is part of the key, so no row
    // fits and the text goes to extra.
    const auto place = FromBytes<Place>(bytes);
    EXPECT_EQ(place.y, 2);
    EXPECT_EQ(Hex(ToBytes(place)), "08 00 10 02 98 06 05 0a 01 41 1b 08 01 1c");
    EXPECT_EQ(static_cast<int>(FromBytes<Sample>(Unhex("18 4d")).kind), 77);
}

// A message that was cut answers -1, unless it was cut between two fields.
TEST(Record, EndsEarly) {
    Chance chance(2);
    for (int i = 0; i != 5; ++i) {
        Official::Sample official;
        chance.Fill(official);
        const std::string bytes = official.SerializeAsString();
        std::size_t whole = 0;
        for (std::size_t size = 0; size <= bytes.size(); ++size) {
            Sample sample;
            const auto read = Decode(sample, std::string_view(bytes).substr(0, size));
            if (read == -1) continue;
            EXPECT_EQ(read, static_cast<std::int64_t>(size));
            // A cut can lose required fields, which the partial parse lets pass.
            EXPECT_TRUE(Official::Sample().ParsePartialFromString(bytes.substr(0, size)));
            ++whole;
        }
        EXPECT_GT(whole, 6u);  // the plain values alone are six fields
    }
}

TEST(Record, RefusesWhatIsMalformed) {
    // In the first case a branch of two bytes holds one that claims five. Its end is set by the
    // outer length, so more bytes could not help, and that raises FormatError instead of answering
    // -1.
    const std::vector<std::pair<std::string, std::string>> cases{
        {"0a 02 0a 05", "field runs past the end of its record"},
        {"0a 06 0a ff ff ff ff 0f", "field runs past the end of its record"},
        {"10 ff ff ff ff ff ff ff ff ff ff 01", "number of more than ten bytes"},
        {"10 03", "unknown enumeration number"},
        {"1c", "end of a group that did not begin"},
        {"1b 24", "end of a group that did not begin"},
        {"1e", "unknown wire type"},
        {"00 00", "impossible field number"},
        {"80 80 80 80 80 01 00", "impossible field number"},
        {"1b 00 00 1c", "impossible field number"},
    };
    for (const auto& [bytes, failure] : cases)
        EXPECT_THAT([&] { FromBytes<Tree>(Unhex(bytes)); }, testing::ThrowsMessage<FormatError>(failure)) << bytes;
}

TEST(Record, LimitsLengthAndDepth) {
    Tree tree;
    EXPECT_EQ(Decode(tree, Unhex("0a ff ff ff ff ff ff ff ff 7f")), -1);  // a length of 2^63 - 1

    for (int i = 0; i != 150; ++i) tree = {.branches = {tree}};
    const auto tooDeep = testing::ThrowsMessage<FormatError>("records nested too deep");
    EXPECT_THAT([&] { FromBytes<Tree>(ToBytes(tree)); }, tooDeep);
    // 1b opens a group that no row of Tree knows, so the depth has to be limited in skipping as
    // well.
    EXPECT_THAT([&] { FromBytes<Tree>(std::string(1'000'000, '\x1b')); }, tooDeep);  // groups
}

// Whatever stands in a message, it is read or refused. The sanitizers watch.
TEST(Record, SurvivesDamage) {
    Chance chance(3);
    int refused = 0;
    for (int i = 0; i != 5000; ++i) {
        Official::Sample official;
        chance.Fill(official);
        std::string bytes = official.SerializeAsString();
        for (int n = 0; n != 3; ++n) bytes[chance.Below(bytes.size())] = static_cast<char>(chance.Below(256));
        try {
            Sample sample;
            if (Decode(sample, bytes) == -1)
                ++refused;
            else
                FromBytes<Sample>(ToBytes(sample));
        } catch (const FormatError&) {
            ++refused;
        }
    }
    // Shows that the damage does reach the refusals: more than one message in ten.
    EXPECT_GT(refused, 500);
}

}  // namespace
}  // namespace Korrin::Records
