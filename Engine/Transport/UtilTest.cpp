/*
 * Checks that texts survive each encoding, and that unreadable input raises FormatError.
 */
#include "Engine/Transport/Util.h"

#include "Base/Errors.h"

namespace Korrin::Transport {
namespace {

TEST(Util, TextsComeBack) {
    for (const std::string text : {"", "plain", "žluťoučký 🐎"}) {
        EXPECT_EQ(Util::FromGzip(Util::ToGzip(text)), text);
        EXPECT_EQ(Util::FromGzipBase64(Util::ToGzipBase64(text)), text);
        EXPECT_EQ(Util::FromBase64(Util::ToBase64(text)), text);
    }
    // In UTF-8 this letter is the two bytes C3 A9, hence one padding sign.
    EXPECT_EQ(Util::ToBase64("é"), "w6k=");
    EXPECT_THROW(Util::FromBase64("w6k"), FormatError);
    // Valid Base64, but its two bytes are no gzip stream.
    EXPECT_THROW(Util::FromGzipBase64("w6k="), FormatError);
}

}  // namespace
}  // namespace Korrin::Transport
