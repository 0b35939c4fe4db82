#include "Platform/device/HttpClient.h"

#include <arpa/inet.h>
#include <curl/curl.h>

#include <list>

#include "Base/Errors.h"

namespace Korrin::Platform {
namespace {

constexpr int MaxRedirects = 10;
constexpr std::size_t LongestHeaders = 512 << 10;  // all lines of a reply, also those behind its body

// ---- who may be asked ----
struct Server {
    std::string scheme;
    std::string host;
    std::string port;
    bool operator==(const Server&) const = default;

    bool IsThisMachine() const {
        in_addr address{};
        if (inet_pton(AF_INET, host.c_str(), &address) == 1) return ntohl(address.s_addr) >> 24 == 127;
        return EqualsIgnoreCase(host, "localhost") || host == "[::1]";
    }
    // Nothing travels in clear over a network.
    bool MayBeAsked() const { return scheme == "https" || (scheme == "http" && IsThisMachine()); }
};

std::optional<Server> ServerOf(const std::string& url) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), curl_url_cleanup);
    if (!parsed || curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK) return {};
    const auto part = [&](CURLUPart which) {
        char* text = nullptr;
        if (curl_url_get(parsed.get(), which, &text, CURLU_DEFAULT_PORT) != CURLUE_OK) return std::string();
        const std::unique_ptr<char, decltype(&curl_free)> owned(text, curl_free);
        return std::string(text);
    };
    return Server{part(CURLUPART_SCHEME), part(CURLUPART_HOST), part(CURLUPART_PORT)};
}

struct ListEnd {
    void operator()(curl_slist* list) const { curl_slist_free_all(list); }
};
using HeaderList = std::unique_ptr<curl_slist, ListEnd>;

void Append(HeaderList& list, const std::string& line) {
    curl_slist* longer = curl_slist_append(list.get(), line.c_str());
    if (!longer) throw std::bad_alloc();
    static_cast<void>(list.release());
    list.reset(longer);
}

HeaderList LinesOf(const HttpRequest& request) {
    HeaderList lines;
    // What the library would add by itself: a question that costs a second, and a media type that is not ours.
    Append(lines, "Expect:");
    Append(lines, "Content-Type:");
    if (request.chunked) Append(lines, "Transfer-Encoding: chunked");
    for (const auto& [name, value] : request.headers) {
        if ((name + value).find_first_of("\r\n") != std::string::npos)
            throw ArgumentError("An HTTP header is one line", "headers");
        Append(lines, FormatText(value.empty() ? "{0};" : "{0}: {1}", name, value));
    }
    return lines;
}

}  // namespace

// ---- one request and its reply ----
// Made on the thread that sends; from then on it belongs to the worker.
class HttpClient::Exchange {
public:
    Exchange(HttpRequest request, std::stop_token stop, TaskSource<HttpReply> outcome, CURLM* multi)
        : m_request(std::move(request)),
          m_outcome(std::move(outcome)),
          m_stop(std::move(stop)),
          m_wakeOnStop(m_stop, Wake{multi}) {}

    CURL* Handle() const { return m_easy.get(); }
    bool IsStopped() const { return m_stop.stop_requested(); }
    void Fail(std::exception_ptr error) const { m_outcome.Fail(std::move(error)); }

    // Raises a failure for a request that must not be sent.
    void Prepare(const HttpSettings& settings) {
        const auto server = ServerOf(m_request.url);
        if (!server) throw IoError("Not the address of a server");
        if (!server->MayBeAsked()) throw IoError("Only https reaches another machine, not " + server->scheme);
        m_server = *server;
        m_lines = LinesOf(m_request);
        m_easy.reset(curl_easy_init());
        if (!m_easy) throw std::bad_alloc();

        Set(CURLOPT_PRIVATE, this);
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L);  // ending a request does not wait for a name that is being looked up
        Set(CURLOPT_HTTP_VERSION, long{CURL_HTTP_VERSION_1_1});
        Set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(settings.connectPatience.count()));
        Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        Set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(settings.silencePatience.count()));
        if (!settings.authorities.empty()) {
            Set(CURLOPT_CAINFO, settings.authorities.c_str());
            Set(CURLOPT_CAPATH, static_cast<char*>(nullptr));
        }
        Set(CURLOPT_ERRORBUFFER, m_problem.data());
        Set(CURLOPT_HEADERFUNCTION, &OnHeader);
        Set(CURLOPT_HEADERDATA, this);
        Set(CURLOPT_WRITEFUNCTION, &OnBody);
        Set(CURLOPT_WRITEDATA, this);
        if (m_request.method != "GET") {
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(m_request.body.size()));
            Set(CURLOPT_POSTFIELDS, m_request.body.data());
            Set(CURLOPT_CUSTOMREQUEST, m_request.method.c_str());
        }
        Aim();
    }

    // After the reply to a request: whether there is another place to ask. The exchange is then ready to go there.
    bool FollowsRedirect() {
        char* target = nullptr;
        curl_easy_getinfo(Handle(), CURLINFO_REDIRECT_URL, &target);
        if (!target || m_request.method != "GET" || m_redirects == MaxRedirects) return false;
        const auto next = ServerOf(target);
        if (!next || !next->MayBeAsked() || (m_server.scheme == "https" && next->scheme != "https")) return false;

        ++m_redirects;
        m_request.url = target;
        if (*next != m_server) m_lines.reset();  // they may hold what is meant for the first server alone
        m_server = *next;
        Aim();
        return true;
    }

    void Finish(CURLcode result) {
        if (result == CURLE_OK) {
            long status = 0;
            curl_easy_getinfo(Handle(), CURLINFO_RESPONSE_CODE, &status);
            m_reply.status = static_cast<int>(status);
            m_outcome.Set(std::make_shared<const HttpResponse>(std::move(m_reply)));
            return;
        }
        const char* problem = m_problem[0] ? m_problem.data() : curl_easy_strerror(result);
        if (m_isTooLong) problem = "the reply is longer than allowed";
        Fail(std::make_exception_ptr(IoError("No reply from " + m_server.host + ": " + problem)));
    }

private:
    struct Wake {
        CURLM* multi;
        void operator()() const { curl_multi_wakeup(multi); }
    };

    template <class Value>
    void Set(CURLoption option, Value value) {
        if (curl_easy_setopt(Handle(), option, value) != CURLE_OK) throw IoError("The HTTP library refuses an option");
    }

    void Aim() {
        m_reply = {};
        m_problem[0] = 0;
        Set(CURLOPT_URL, m_request.url.c_str());
        Set(CURLOPT_HTTPHEADER, m_lines.get());
        // A proxy would look for "this machine" on its own.
        Set(CURLOPT_PROXY, m_server.scheme == "http" ? "" : static_cast<const char*>(nullptr));
    }

    // One line; the status line begins the headers anew, for a provisional reply may come before the real one.
    static std::size_t OnHeader(const char* data, std::size_t, std::size_t size, void* self) {
        auto& exchange = *static_cast<Exchange*>(self);
        exchange.m_headerLength += size;
        exchange.m_isTooLong = exchange.m_headerLength > LongestHeaders;
        if (exchange.m_isTooLong) return 0;
        auto& headers = exchange.m_reply.headers;
        const bool kept = Guarded("HTTP header", [&] {
            const std::string_view line(data, size);
            const std::size_t colon = line.find(':');
            if (line.starts_with("HTTP/"))
                headers.clear();
            else if (colon != std::string_view::npos)
                headers.push_back({std::string(line.substr(0, colon)), std::string(Trim(line.substr(colon + 1)))});
        });
        return kept ? size : 0;
    }

    static std::size_t OnBody(const char* data, std::size_t, std::size_t size, void* self) {
        auto& exchange = *static_cast<Exchange*>(self);
        std::string& body = exchange.m_reply.body;
        exchange.m_isTooLong = size > exchange.m_request.replyLimit - body.size();
        if (exchange.m_isTooLong) return 0;
        return Guarded("HTTP body", [&] { body.append(data, size); }) ? size : 0;
    }

    HttpRequest m_request;
    TaskSource<HttpReply> m_outcome;
    HttpResponse m_reply;
    Server m_server;
    int m_redirects = 0;
    std::size_t m_headerLength = 0;  // over all redirects
    bool m_isTooLong = false;
    std::array<char, CURL_ERROR_SIZE> m_problem{};
    HeaderList m_lines;
    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> m_easy{nullptr, curl_easy_cleanup};
    std::stop_token m_stop;
    std::stop_callback<Wake> m_wakeOnStop;
};

// ---- the thread that does the waiting ----
class HttpClient::Worker {
public:
    explicit Worker(HttpSettings settings) : m_settings(std::move(settings)) {
        static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
        m_multi.reset(ready == CURLE_OK ? curl_multi_init() : nullptr);
        if (!m_multi) throw IoError("The HTTP library does not start");
        m_thread = std::jthread([this](std::stop_token end) { Guarded("HTTP client", [&] { Run(end); }); });
    }
    ~Worker() {
        m_thread.request_stop();
        curl_multi_wakeup(m_multi.get());
        m_thread.join();
        for (const auto& exchange : m_running) Detach(*exchange);
    }

    Task<HttpReply> Send(HttpRequest request, std::stop_token stop) {
        TaskSource<HttpReply> outcome;
        Task<HttpReply> task = outcome.Get();
        auto exchange =
            std::make_unique<Exchange>(std::move(request), std::move(stop), std::move(outcome), m_multi.get());
        {
            const std::scoped_lock hold(m_lock);
            m_added.push_back(std::move(exchange));
        }
        curl_multi_wakeup(m_multi.get());
        return task;
    }

private:
    using Exchanges = std::list<std::unique_ptr<Exchange>>;

    void Run(const std::stop_token& end) {
        while (!end.stop_requested()) {
            BeginAdded();
            EndStopped();
            int running = 0;
            curl_multi_perform(m_multi.get(), &running);
            EndFinished();
            // Ends early when something arrives, is due, is added or is stopped.
            curl_multi_poll(m_multi.get(), nullptr, 0, 60'000, nullptr);
        }
    }

    void BeginAdded() {
        Exchanges added;
        {
            const std::scoped_lock hold(m_lock);
            added.swap(m_added);
        }
        for (auto& exchange : added) Begin(std::move(exchange));
    }

    void Begin(std::unique_ptr<Exchange> exchange) {
        try {
            exchange->Prepare(m_settings);
        } catch (...) {
            exchange->Fail(std::current_exception());
            return;
        }
        curl_multi_add_handle(m_multi.get(), exchange->Handle());
        m_running.push_back(std::move(exchange));
    }

    void EndStopped() {
        std::erase_if(m_running, [&](const auto& exchange) {
            if (!exchange->IsStopped()) return false;
            exchange->Fail(std::make_exception_ptr(Cancelled()));
            Detach(*exchange);
            return true;
        });
    }

    void EndFinished() {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(m_multi.get(), &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            const CURLcode result = message->data.result;
            Exchange* exchange = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &exchange);
            Detach(*exchange);
            if (GoesOn(*exchange, result))
                curl_multi_add_handle(m_multi.get(), exchange->Handle());
            else
                std::erase_if(m_running, [&](const auto& other) { return other.get() == exchange; });
        }
    }

    static bool GoesOn(Exchange& exchange, CURLcode result) {
        try {
            if (result == CURLE_OK && exchange.FollowsRedirect()) return true;
            exchange.Finish(result);
        } catch (...) {
            exchange.Fail(std::current_exception());
        }
        return false;
    }

    void Detach(const Exchange& exchange) { curl_multi_remove_handle(m_multi.get(), exchange.Handle()); }

    const HttpSettings m_settings;
    std::unique_ptr<CURLM, decltype(&curl_multi_cleanup)> m_multi{nullptr, curl_multi_cleanup};
    Exchanges m_running;  // the worker's alone

    std::mutex m_lock;
    Exchanges m_added;

    std::jthread m_thread;
};

HttpClient::HttpClient(HttpSettings settings) : m_worker(std::make_unique<Worker>(std::move(settings))) {}
HttpClient::~HttpClient() = default;

Task<HttpReply> HttpClient::Send(HttpRequest request, std::stop_token stop) {
    return m_worker->Send(std::move(request), std::move(stop));
}

}  // namespace Korrin::Platform
