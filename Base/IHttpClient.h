// The face of an HTTP client. Platform/device has the real one.
#pragma once
#include <cstddef>
#include <memory>
#include <stop_token>
#include <string>
#include <string_view>
#include <vector>

#include "Base/Task.h"
#include "Base/Text.h"

namespace Korrin {

struct HttpHeader {
    std::string name{};
    std::string value{};
};

struct HttpRequest {
    std::string method = "GET";
    std::string url{};
    std::vector<HttpHeader> headers{};
    std::string body{};
    // The body is sent in pieces, without its length in advance.
    bool chunked = false;
    // A longer reply body ends the request with a failure.
    std::size_t replyLimit = std::size_t{16} << 20;
};

struct HttpResponse {
    int status = 0;
    std::vector<HttpHeader> headers{};
    std::string body{};

    bool IsSuccess() const { return status >= 200 && status <= 299; }
    // The value of a header whose name is compared without regard to case; null when the reply has none.
    const std::string* Header(std::string_view name) const {
        for (const HttpHeader& header : headers)
            if (EqualsIgnoreCase(header.name, name)) return &header.value;
        return nullptr;
    }
};

// Who waits for it shares it: a reply may be as large as a game's configuration.
using HttpReply = std::shared_ptr<const HttpResponse>;

class IHttpClient {
public:
    virtual ~IHttpClient() = default;

    // Never blocks. The task fails only when there is no whole reply (IoError; Cancelled after `cancel`); a reply of
    // any status is a result.
    virtual Task<HttpReply> Send(HttpRequest request, std::stop_token cancel) = 0;
};

}  // namespace Korrin
