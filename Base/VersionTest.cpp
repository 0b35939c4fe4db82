/*
 * Takes version texts through parsing, printing and comparing, and checks that malformed ones are
 * refused.
 */
#include "Base/Version.h"

#include "Base/Errors.h"

namespace Korrin {
namespace {

TEST(Version, TextsGoThereAndBackInTheirOrder) {
    std::optional<Version> former;
    // Each text must be greater than the one before: a missing part comes below a zero, and parts
    // compare as numbers, so 0.9.5 stands before 0.10.
    for (const std::string_view text : {"0.1", "0.1.0", "0.1.0.0", "0.1.0.7", "0.1.1", "0.9.5", "0.10", "2.0.0.1"}) {
        const Version version = Version::Parse(text);
        EXPECT_EQ(ToText(version), text);
        if (former) {
            EXPECT_LT(*former, version) << text;
        }
        former = version;
    }
}

TEST(Version, RefusesEverythingElse) {
    for (const std::string_view text :
         {"", "1", "1.", ".1", "1..2", "1.2.3.4.5", "1.-2", "1.+2", "1. 2", "1.2b", "1.2147483648", "v1.2"})
        EXPECT_EQ(Version::TryParse(text), std::nullopt) << text;
    EXPECT_THROW(Version::Parse("latest"), FormatError);
}

}  // namespace
}  // namespace Korrin
