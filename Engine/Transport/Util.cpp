/*
 * Wraps the Base functions for gzip and Base64, and chains them for the combined form.
 */
#include "Engine/Transport/Util.h"

#include "Base/Crypto.h"
#include "Base/Errors.h"
#include "Base/Gzip.h"

namespace Korrin::Transport::Util {

std::string ToGzip(std::string_view text) { return CompressGzip(text); }
// The limit is 64 * 1,048,576 = 67,108,864 bytes of unpacked text, however small the stream is.
std::string FromGzip(ByteView stream) { return DecompressGzip(stream, std::size_t{64} << 20); }

std::string ToGzipBase64(std::string_view text) { return Korrin::ToBase64(ToGzip(text)); }
std::string FromGzipBase64(std::string_view encoded) { return FromGzip(FromBase64(encoded)); }

std::string ToBase64(std::string_view text) { return Korrin::ToBase64(text); }
std::string FromBase64(std::string_view encoded) {
    // Without the qualifier the name would find this very function.
    auto text = Korrin::FromBase64(encoded);
    if (!text) throw FormatError("Not a Base64 text");
    return *std::move(text);
}

}  // namespace Korrin::Transport::Util
