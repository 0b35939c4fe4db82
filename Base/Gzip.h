// Gzip streams. Any thread may call.
#pragma once
#include <cstddef>
#include <string>

#include "Base/Bytes.h"

namespace Korrin {

std::string CompressGzip(ByteView data);

// A FormatError when the bytes are not one whole gzip stream, or when more than `limit` bytes would come out: a few
// kilobytes from outside can hold gigabytes.
std::string DecompressGzip(ByteView compressed, std::size_t limit);

}  // namespace Korrin
