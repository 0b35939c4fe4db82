/*
 * Refuses a reply whose Content-Type is not the protobuf one, before its body is decoded.
 */
#include "Login/ProtobufContent.h"

#include "Base/Errors.h"

namespace Korrin::Utility {

void ProtobufContent::RequireProtobuf(const HttpResponse& reply) {
    const std::string* header = reply.Header("Content-Type");
    // Parameters after a semicolon are cut off. A missing header counts as an empty type and is
    // refused.
    const std::string_view mediaType = header ? Trim(std::string_view(*header).substr(0, header->find(';'))) : "";
    if (mediaType != ContentType)
        throw ArgumentError(FormatText("Content-Type: {0} not recognized as protobuf", mediaType), "httpContent");
}

}  // namespace Korrin::Utility
