#include "Base/Gzip.h"

#include "Base/Crypto.h"
#include "Base/Errors.h"

namespace Korrin {
namespace {

TEST(Gzip, GivesBackWhatItWasGiven) {
    std::string noise(300'000, '\0');
    FillRandom({reinterpret_cast<std::uint8_t*>(noise.data()), noise.size()});
    for (const std::string& data : {std::string(), std::string("Größe"), std::string(1'000'000, 'a'), noise}) {
        const std::string compressed = CompressGzip(data);
        EXPECT_EQ(DecompressGzip(compressed, data.size()), data);
        if (data.empty()) continue;
        EXPECT_THROW(DecompressGzip(compressed, data.size() - 1), FormatError);
    }
}

// What `printf hello | gzip -n` writes.
TEST(Gzip, ReadsAStreamOfAnotherWriter) {
    const std::string stream = *FromBase64("H4sIAAAAAAAAA8tIzcnJBwCGphA2BQAAAA==");
    EXPECT_EQ(DecompressGzip(stream, 100), "hello");
    EXPECT_EQ(DecompressGzip(stream + stream, 100), "hellohello");
    EXPECT_THROW(DecompressGzip(stream + stream, 9), FormatError);
}

TEST(Gzip, RefusesDamagedStreams) {
    const std::string stream = CompressGzip("a text that is long enough to be cut anywhere");
    for (std::size_t length = 0; length < stream.size(); ++length)
        EXPECT_THROW(DecompressGzip(ByteView(stream).first(length), 1000), FormatError) << length;
    std::string wrongChecksum = stream;
    wrongChecksum[stream.size() - 8] ^= 1;
    EXPECT_THROW(DecompressGzip(wrongChecksum, 1000), FormatError);
    EXPECT_THROW(DecompressGzip("plain text", 1000), FormatError);
    EXPECT_THROW(DecompressGzip(stream + "rest", 1000), FormatError);
}

}  // namespace
}  // namespace Korrin
