/*
 * Runs HTTP requests through one curl multi handle, on the thread that calls it. The constructor
 * adds a transfer, Transfer and Deliver move all of them forward, and a transfer that ends is
 * first only marked as ended. Deliver then makes the ended ones visible as done and answers those
 * that came from Send. A request stays listed from its constructor to its destructor.
 */
#include "engine/platform/HttpRequest.h"

#include <algorithm>
#include <chrono>

#include <curl/curl.h>

namespace engine
{
namespace
{

constexpr size_t LongestReply = 16 << 20;

CURLM* s_Multi = nullptr;
std::string s_Authority;

// A steady clock, so that setting the system's time does not change how long a reply is waited
// for.
double TrueTime()
{
    using namespace std::chrono;
    return duration<double>(steady_clock::now().time_since_epoch()).count();
}

size_t Take(char* data, size_t one, size_t count, void* text)
{
    std::string& body = *static_cast<std::string*>(text);
    // Taking fewer bytes than offered makes curl break off the transfer, which then ends with an
    // error.
    if (body.size() + one * count > LongestReply)
        return 0;
    body.append(data, one * count);
    return one * count;
}

} // namespace

// All requests of the process, in the order of their beginning.
struct HttpRequest::Transfers
{
    // Not owned: the constructor adds a request and the destructor takes it out.
    static inline std::vector<HttpRequest*> s_All;
    static inline std::vector<std::unique_ptr<HttpRequest>> s_Sent; // by Send

    static void Begin(HttpRequest& request);
    static void End(HttpRequest& request, int result);
    static void Collect();
    static bool Waits(); // for a reply that may still come in time
};

void HttpRequest::Transfers::Begin(HttpRequest& request)
{
    if (!s_Multi) {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        s_Multi = curl_multi_init();
    }
    const Message& message = request.m_Message;
    CURL* const curl = curl_easy_init();
    // A header without a value removes the one curl may add itself, so a large body is sent
    // without first waiting for the server's consent.
    curl_slist* headers = curl_slist_append(nullptr, "Expect:");
    for (const std::string& line : message.headers)
        headers = curl_slist_append(headers, line.c_str());
    request.m_Curl = curl;
    request.m_Headers = headers;

    const bool isLocal = IsLocal(message.address);
    curl_easy_setopt(curl, CURLOPT_URL, message.address.c_str());
    // Anything but https is refused by curl when the host is not local.
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, isLocal ? "http,https" : "https");
    if (isLocal)
        curl_easy_setopt(curl, CURLOPT_NOPROXY, "*");
    if (!s_Authority.empty())
        curl_easy_setopt(curl, CURLOPT_CAINFO, s_Authority.c_str());
    // Names the method even with a body, which alone would make curl send a POST.
    curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, message.method.c_str());
    if (!message.body.empty()) {
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(message.body.size()));
        // Curl does not copy the body. It points into the request's own message, which outlives
        // the handle.
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, message.body.data());
    }
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers);
    curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, static_cast<long>(message.seconds * 1000));
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Take);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &request.m_Reply.body);
    // Lets Collect find the request that belongs to a finished handle.
    curl_easy_setopt(curl, CURLOPT_PRIVATE, &request);
    curl_multi_add_handle(s_Multi, curl);
    s_All.push_back(&request);
}

void HttpRequest::Transfers::End(HttpRequest& request, int result)
{
    long status = 0;
    curl_easy_getinfo(request.m_Curl, CURLINFO_RESPONSE_CODE, &status);
    request.m_Reply.status = static_cast<int>(status);
    // A failed transfer counts before the status: a reply broken off after a 200 is still an
    // error. A complete 404 gives "The server answered 404".
    if (result != CURLE_OK)
        request.m_Reply.error = curl_easy_strerror(static_cast<CURLcode>(result));
    else if (status < 200 || status >= 300)
        request.m_Reply.error = "The server answered " + std::to_string(status);
    request.m_HasEnded = true;
}

void HttpRequest::Transfers::Collect()
{
    int running = 0, left = 0;
    curl_multi_perform(s_Multi, &running);
    while (const CURLMsg* message = curl_multi_info_read(s_Multi, &left)) {
        HttpRequest* request = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &request);
        End(*request, message->data.result);
    }
}

bool HttpRequest::Transfers::Waits()
{
    return std::ranges::any_of(s_All, [](const HttpRequest* one) {
        // With a patience of 10, a request begun at second 100 is waited for until second 110.
        return !one->m_HasEnded && TrueTime() < one->m_Since + Patience;
    });
}

HttpRequest::HttpRequest(Message message) : m_Message(std::move(message)), m_Since(TrueTime())
{
    Transfers::Begin(*this);
}

HttpRequest::~HttpRequest()
{
    std::erase(Transfers::s_All, this);
    // The handle has to leave the multi handle before its cleanup, and the headers go last because
    // it still refers to them.
    curl_multi_remove_handle(s_Multi, m_Curl);
    curl_easy_cleanup(m_Curl);
    curl_slist_free_all(static_cast<curl_slist*>(m_Headers));
}

Task<HttpRequest::Reply> HttpRequest::Send(Message message)
{
    // This is no coroutine, so the request begins with the call, before anyone waits for the task.
    auto& request = Transfers::s_Sent.emplace_back(std::make_unique<HttpRequest>(std::move(message)));
    request->m_Answer = std::make_unique<Answer<Reply>>();
    return request->m_Answer->Wait();
}

bool HttpRequest::IsLocal(const std::string& address)
{
    CURLU* const url = curl_url();
    char* host = nullptr;
    bool isLocal = false;
    // Curl's own parser picks out the host, so a name that merely begins with localhost does not
    // match. An address it can not read is not local.
    if (curl_url_set(url, CURLUPART_URL, address.c_str(), 0) == CURLUE_OK &&
        curl_url_get(url, CURLUPART_HOST, &host, 0) == CURLUE_OK) {
        const std::string name = host;
        isLocal = name == "localhost" || name == "127.0.0.1" || name == "[::1]";
    }
    curl_free(host);
    curl_url_cleanup(url);
    return isLocal;
}

void HttpRequest::Trust(std::string authority)
{
    s_Authority = std::move(authority);
}

void HttpRequest::Transfer()
{
    // Without any request the multi handle may not exist yet.
    if (!Transfers::s_All.empty())
        Transfers::Collect();
}

void HttpRequest::Deliver(bool waitForAll)
{
    Transfer();
    while (waitForAll && Transfers::Waits()) {
        // Sleeps until something arrives, but at most 20 milliseconds, so that the end of the
        // patience is noticed too.
        curl_multi_poll(s_Multi, nullptr, 0, 20, nullptr);
        Transfers::Collect();
    }

    // Settled for all before the first answer is given, so what ends later is done only at the
    // next call.
    for (HttpRequest* request : Transfers::s_All)
        request->m_IsDone = request->m_HasEnded;

    // Whoever gets a reply may begin other requests.
    std::vector<std::unique_ptr<HttpRequest>> done;
    // Moved out first, because an answer may lead to another Send, which would change the list
    // during the loop.
    for (auto& request : Transfers::s_Sent)
        if (request->m_IsDone)
            done.push_back(std::move(request));
    std::erase(Transfers::s_Sent, nullptr);
    for (const auto& request : done)
        request->m_Answer->Give(std::move(request->m_Reply));
}

void HttpRequest::EndAll()
{
    // The list is emptied before its requests are destroyed, so one begun meanwhile lands in the
    // new list and is ended in the next round.
    while (!Transfers::s_Sent.empty()) // who ends with one may begin another
        std::exchange(Transfers::s_Sent, {}).clear();
}

} // namespace engine
