// The HTTP client of the application.
//
// What it refuses, as an IoError or by leaving a redirect as it is: a server whose certificate or host name does not
// check out; plain http, but to this very machine; a redirect from https to http; any redirect of a request that is no
// GET. A redirect that is not followed is the reply. To another server go no headers of the request.
#pragma once
#include <chrono>
#include <memory>
#include <string>

#include "Base/IHttpClient.h"

namespace Korrin::Platform {

struct HttpSettings {
    std::chrono::milliseconds connectPatience = std::chrono::seconds(30);
    std::chrono::seconds silencePatience{30};  // without a byte in either direction; a whole exchange may take any time
    std::string authorities{};                 // a file of certificates to trust in place of the system's
};

class HttpClient : public IHttpClient {
public:
    explicit HttpClient(HttpSettings settings = {});
    ~HttpClient() override;  // requests that still wait end as cancelled

    Task<HttpReply> Send(HttpRequest request, std::stop_token stop) override;

private:
    class Exchange;
    class Worker;
    std::unique_ptr<Worker> m_worker;
};

}  // namespace Korrin::Platform
