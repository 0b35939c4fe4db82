// Texts as gzip streams and as Base64. What can't be read back raises FormatError.
#pragma once
#include <string>
#include <string_view>

#include "Base/Bytes.h"

namespace Korrin::Transport::Util {

std::string ToGzip(std::string_view text);
std::string FromGzip(ByteView stream);  // up to 64 MB of text
std::string ToGzipBase64(std::string_view text);
std::string FromGzipBase64(std::string_view encoded);
std::string ToBase64(std::string_view text);
std::string FromBase64(std::string_view encoded);

}  // namespace Korrin::Transport::Util
