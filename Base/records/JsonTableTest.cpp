/*
 * Takes records through their JSON tables, from text to record and from record to text. A World
 * holds Tiles and Units, so that reading one text passes through lists, maps, nested records and a
 * type with a form of its own. UnitText is the shared sample of a Unit: it holds the stored rows
 * in the table's order, and a change to that table has to be made there as well.
 */
#include "Base/records/JsonTable.h"

#include <gtest/gtest.h>

#include "Base/records/Codec.h"

namespace Korrin::Records {

enum class UnitClass { Assault, AntiArmor, Cargo = 3 };

// Stands in its own way in JSON: as one text.
struct Position {
    int x{}, y{};
};
// HasJsonForm finds this and FromJson by argument-dependent lookup, hence their place in the
// namespace of Position.
Json ToJson(const Position& position) { return NumberToText(position.x) + "," + NumberToText(position.y); }
void FromJson(const Json& json, Position& position) {
    const auto parts = Split(json.Text(), ',');
    const auto x = ParseNumber<int>(parts.front()), y = ParseNumber<int>(parts.back());
    // With one part, front and back are the same: "7" would pass as 7,7 and "1,2,3" as 1,3 if the
    // count were not checked.
    if (parts.size() != 2 || !x || !y) json.Fail("expected \"x,y\"");
    position = {*x, *y};
}

struct Tile {
    Position at{};
    std::string name{};
    int area{};
};
KORRIN_JSON_RECORD(Tile);
KORRIN_JSON_TABLE(Tile, NAMED(at), NAMED(name), DERIVED(area))

struct Unit {
    std::string ID{};
    UnitClass Class{};
    float Speed{1.7f};
    Text Skills{};
    std::string PowerFormula{};
    int Power{};
    std::uint64_t Duration{};
    bool Visible{};
};
KORRIN_RECORD(Unit);
KORRIN_JSON_RECORD(Unit);
// JSON follows the order of the rows, the wire their numbers: Visible comes last in JSON, but
// between Class and _Power in the bytes.
KORRIN_TABLE(Unit, FIELD(1, ID), FIELD(2, Class), FIELD(6, Speed), FIELD(12, Skills),
             FIELD_AS(4, "_Power", PowerFormula), DERIVED(Power), FIELD(5, Duration), FIELD(3, Visible))
KORRIN_JSON_FORM(Unit)

struct World {
    std::vector<Tile> tiles{};
    OrderedMap<std::string, Unit> units{};
    OrderedMap<std::string, std::vector<int>> neighbours{};
};
KORRIN_JSON_RECORD(World);
KORRIN_JSON_TABLE(World, NAMED(tiles), NAMED(units), NAMED(neighbours))

namespace {

constexpr std::string_view UnitText =
    R"({"ID":"u_a.1","Class":3,"Speed":0.3,"Skills":null,"_Power":"[$x]","Duration":18446744073709551615,"Visible":true})";

template <class R>
R Read(std::string_view text) {
    R record;
    FromJson(Json::Parse(text), record);
    return record;
}

TEST(JsonTable, WritesEachRowInTheTablesOrder) {
    Unit unit{.ID = "u_a.1", .Class = UnitClass::Cargo, .Speed = 0.3f, .PowerFormula = "[$x]", .Visible = true};
    // Power is derived and has to stay out of the text.
    unit.Power = 5;
    unit.Duration = ~std::uint64_t{0};
    EXPECT_EQ(ToText(ToJson(unit)), UnitText);
    unit.Skills = "";
    EXPECT_THAT(ToText(ToJson(unit)), testing::HasSubstr(R"("Skills":"",)"));
}

TEST(JsonTable, ReadsWhatItWrote) {
    // The keys are not in sorted order, z before a and 7 before 1, so a map that sorts them would
    // fail the comparison below.
    const std::string text = R"({"tiles":[{"at":"0,-2","name":"Kraków"}],"units":{"z":)" + std::string(UnitText) +
                             R"(,"a":)" + std::string(UnitText) + R"(},"neighbours":{"7":[1,-2],"1":[]}})";
    const auto world = Read<World>(text);
    EXPECT_EQ(world.tiles.at(0).at.y, -2);
    EXPECT_EQ(world.units.At("z").Speed, 0.3f);
    EXPECT_EQ(ToText(ToJson(world)), text);
}

TEST(JsonTable, OnlyAnOptionalMayBeMissing) {
    const auto unit =
        Read<Unit>(R"({"Visible":true,"other":{},"_Power":"","Duration":1,"ID":"u","Class":77,"Speed":2,"Power":9})");
    EXPECT_EQ(unit.Skills, std::nullopt);
    EXPECT_EQ(unit.Speed, 2);
    EXPECT_EQ(static_cast<int>(unit.Class), 77);
    // The text says 9, but a derived row isn't read.
    EXPECT_EQ(unit.Power, 0);

    const std::vector<std::pair<std::string, std::string>> cases{
        {R"("Visible":true)", R"(line 1: "Visible" is missing)"},
        {R"("Class":3)", R"(line 1: "Class" is missing)"},
        {R"("Class":3 -> "Class":null)", R"(line 1, "Class": expected a whole number, not null)"},
        {R"("Class":3 -> "Class":"Cargo")", R"(line 1, "Class": expected a whole number, not a text)"},
        {R"("Speed":0.3 -> "Speed":"fast")", R"(line 1, "Speed": expected a number, not a text)"},
        {R"("ID":"u_a.1" -> "ID":1)", R"(line 1, "ID": expected a text, not a whole number)"},
    };
    for (const auto& [change, failure] : cases) {
        const auto arrow = change.find(" -> ");
        const std::string from = change.substr(0, arrow);
        // Without an arrow the member is taken out; "other":0 fills its place, so that the commas
        // still fit.
        const std::string to = arrow == change.npos ? R"("other":0)" : change.substr(arrow + 4);
        const std::string text = ReplaceAll(UnitText, from, to);
        EXPECT_THAT([&] { Read<Unit>(text); }, testing::ThrowsMessage<FormatError>(failure)) << text;
    }
}

TEST(JsonTable, BelongsToTheSameRecordAsTheWireForm) {
    const auto unit = Read<Unit>(UnitText);
    EXPECT_EQ(ToText(ToJson(FromBytes<Unit>(ToBytes(unit)))), UnitText);
}

}  // namespace
}  // namespace Korrin::Records
