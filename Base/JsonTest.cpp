#include "Base/Json.h"

#include <gtest/gtest.h>

#include "Base/Errors.h"

namespace Korrin {
namespace {

std::string FailureOf(const std::function<void()>& work) {
    try {
        work();
    } catch (const FormatError& error) {
        return error.what();
    }
    return "none";
}

TEST(Json, ReadsAndWritesTheSameText) {
    for (const std::string text : {
             R"({"z":1,"a":[],"m":{"b":null,"a":true}})",
             R"([0,-9223372036854775808,18446744073709551615,0.1,1.7,2.0,1E+300,-0.0])",
             R"("quote \" slash \\ break \n tab \t bell \u0007 ä 名")",
             R"({"":[[[]],{}]})",
             "false",
         })
        EXPECT_EQ(ToText(Json::Parse(text)), text);
}

TEST(Json, WritesNumbersOfEachTypeInTheirShortestForm) {
    const Json numbers = Json::Array()
                             .Add(1.7f)
                             .Add(1.7)
                             .Add(16777216.0f)
                             .Add(std::uint8_t{200})
                             .Add(std::numeric_limits<double>::quiet_NaN());
    EXPECT_EQ(ToText(numbers), R"([1.7,1.7,16777216.0,200,"NaN"])");
}

TEST(Json, IsWalkedInItsOrder) {
    const Json json = Json::Parse(R"({"b": 1, "a": 2.5, "b": 3})");
    std::string names;
    for (const Json& member : json.Members()) names += member.Name();
    EXPECT_EQ(names, "bab");
    EXPECT_EQ(json.At("b").Integer<std::uint8_t>(), 3);
    EXPECT_EQ(json.At("a").Number(), 2.5);
    EXPECT_EQ(json.At("b").Number(), 3);
    EXPECT_EQ(json.Find("c"), nullptr);
}

TEST(Json, SkipsCommentsOnlyWhenAsked) {
    const std::string text = "// a template\n{\"size\": /* wide */ 3}";
    EXPECT_EQ(ToText(Json::Parse(text, Json::Comments::Skipped)), R"({"size":3})");
    EXPECT_EQ(FailureOf([&] { Json::Parse(text); }), "line 1: invalid literal");
}

TEST(Json, NamesLineAndKeyOfWhatDoesNotSuit) {
    const Json json = Json::Parse("{\n\"Radius\": 300\n,\n\"Mines\": [\n-1\n,\n{}],\n\"Name\": null}");
    const Json& mines = json.At("Mines");
    const std::vector<std::pair<std::function<void()>, std::string>> cases{
        {[&] { json.At("Radius").Text(); }, "line 2, \"Radius\": expected a text, not a whole number"},
        {[&] { json.At("Radius").Integer<std::uint8_t>(); },
         "line 2, \"Radius\": expected a number that fits, not a whole number"},
        {[&] { mines.Elements()[0].Integer<std::uint64_t>(); },
         "line 5: expected a number that fits, not a whole number"},
        {[&] { mines.Elements()[1].Elements(); }, "line 7: expected an array, not an object"},
        {[&] { json.At("Name").Text(); }, "line 8, \"Name\": expected a text, not null"},
        {[&] { mines.At("h"); }, "line 4, \"Mines\": expected an object, not an array"},
        {[&] { json.At("Version"); }, "line 1: \"Version\" is missing"},
    };
    for (const auto& [work, text] : cases) EXPECT_EQ(FailureOf(work), text);
}

TEST(Json, RefusesWhatIsNoJson) {
    const std::vector<std::pair<std::string, std::string>> cases{
        {"", "line 1: unexpected end of input; expected '[', '{', or a literal"},
        {"[1,\n2,]", "line 2: unexpected ']'; expected '[', '{', or a literal"},
        {"{\"token\": \"abc", "line 1: invalid string: missing closing quote"},
        {"[1e999]", "line 1: number overflow"},
        {"\"\xff\"", "line 1: invalid string: ill-formed UTF-8 byte"},
        {"[1] 2", "line 1: unexpected number literal; expected end of input"},
        {std::string(100'000, '['), "line 1: nested too deep"},
    };
    for (const auto& [text, failure] : cases) EXPECT_EQ(FailureOf([&] { Json::Parse(text); }), failure);
}

}  // namespace
}  // namespace Korrin
