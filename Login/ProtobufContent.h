// Messages as the bodies of HTTP requests and replies.
#pragma once
#include <string>
#include <string_view>

#include "Base/IHttpClient.h"
#include "Base/records/Codec.h"

namespace Korrin::Utility::ProtobufContent {

inline constexpr std::string_view ContentType = "application/x-protobuf";

// Many times what any service has to say. Two bytes can stand for a whole record, so a longer reply may fill the
// memory.
inline constexpr std::size_t ReplyLimit = std::size_t{1} << 20;

// A POST of the message.
template <class M>
HttpRequest Wrap(const std::string& url, const M& message) {
    return {.method = "POST",
            .url = url,
            .headers = {{"Content-Type", std::string(ContentType)}},
            .body = Records::ToBytes(message),
            .chunked = true,
            .replyLimit = ReplyLimit};
}

// Raises ArgumentError when the reply's body is of another kind.
void RequireProtobuf(const HttpResponse& reply);

// The message in a reply of any status. Raises ArgumentError as above, and FormatError when the body is cut or damaged.
template <class M>
M ReadAsProtobuf(const HttpResponse& reply) {
    RequireProtobuf(reply);
    return Records::FromBytes<M>(reply.body);
}

}  // namespace Korrin::Utility::ProtobufContent
