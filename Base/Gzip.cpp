#include "Base/Gzip.h"

#include <zlib.h>

#include <memory>

#include "Base/Errors.h"

namespace Korrin {
namespace {

constexpr int GzipWrapper = 16 + MAX_WBITS;  // zlib's way of asking for gzip's header and checksum
constexpr std::size_t Piece = 64 * 1024;

// zlib counts in 32 bits: longer data goes in by pieces.
void Feed(z_stream& stream, ByteView& rest) {
    if (stream.avail_in > 0) return;
    const ByteView piece = rest.first(std::min<std::size_t>(rest.size(), 1u << 30));
    stream.next_in = const_cast<Bytef*>(piece.data());
    stream.avail_in = static_cast<uInt>(piece.size());
    rest = rest.subspan(piece.size());
}

}  // namespace

std::string CompressGzip(ByteView data) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipWrapper, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, deflateEnd);

    std::string out;
    std::vector<Bytef> piece(Piece);
    int state = Z_OK;
    while (state != Z_STREAM_END) {
        Feed(stream, data);
        stream.next_out = piece.data();
        stream.avail_out = static_cast<uInt>(piece.size());
        state = deflate(&stream, data.empty() ? Z_FINISH : Z_NO_FLUSH);
        out.append(piece.begin(), piece.end() - stream.avail_out);
    }
    return out;
}

std::string DecompressGzip(ByteView compressed, std::size_t limit) {
    z_stream stream{};
    if (inflateInit2(&stream, GzipWrapper) != Z_OK) throw std::bad_alloc();
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);

    std::string out;
    std::vector<Bytef> piece(Piece);
    while (true) {
        Feed(stream, compressed);
        stream.next_out = piece.data();
        stream.avail_out = static_cast<uInt>(piece.size());
        const int state = inflate(&stream, Z_NO_FLUSH);
        const std::size_t came = piece.size() - stream.avail_out;
        if (came > limit - out.size()) throw FormatError("The gzip stream holds more than is allowed");
        out.append(piece.begin(), piece.begin() + static_cast<std::ptrdiff_t>(came));

        const bool atEnd = stream.avail_in == 0 && compressed.empty();
        if (state == Z_STREAM_END && atEnd) return out;
        // A stream may have several members, one after the other.
        if (state == Z_STREAM_END && inflateReset(&stream) == Z_OK) continue;
        if (state == Z_BUF_ERROR) throw FormatError("The gzip stream ends too early");
        if (state != Z_OK) throw FormatError("Not a gzip stream");
    }
}

}  // namespace Korrin
