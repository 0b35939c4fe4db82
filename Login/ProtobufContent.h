// Messages as the bodies of HTTP requests and replies.
#pragma once
#include <string>
#include <string_view>

#include "Base/IHttpClient.h"
#include "Base/records/Codec.h"

namespace Korrin::Utility::ProtobufContent {

inline constexpr std::string_view ContentType = "application/x-protobuf";

// A POST of the message.
template <class M>
HttpRequest Wrap(const std::string& url, const M& message) {
    return {.method = "POST",
            .url = url,
            .headers = {{"Content-Type", std::string(ContentType)}},
            .body = Records::ToBytes(message),
            .chunked = true};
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
