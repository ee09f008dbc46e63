/*
 * Runs an HTTP daemon of libmicrohttpd whose pool threads call Running::Handle several times for
 * one request: first with the headers, then with the pieces of the body, then with none left, when
 * the answer is due. What is known in between lives in an Exchange that hangs on the request's
 * state. An answer that takes long goes to Workers while the connection is suspended; the worker
 * stores it and resumes the connection, and Handle is called once more to send it. Patience hears
 * when a connection begins, asks, finishes and closes. Workers must finish before the daemon is
 * stopped.
 */
#include "server/Http.h"

#include "server/Patience.h"

#include <algorithm>
#include <arpa/inet.h>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <gnutls/gnutls.h>
#include <microhttpd.h>
#include <mutex>
#include <netinet/in.h>
#include <optional>
#include <stdexcept>
#include <thread>
#include <vector>

namespace server
{
namespace
{

constexpr unsigned Threads = 8, LongThreads = 2;
constexpr unsigned Connections = 10'000, ConnectionsOfAddress = 500; // mobile networks share one
constexpr unsigned IdleSeconds = 60;
constexpr unsigned SendingSeconds = 5; // so long may a request take to come in
constexpr size_t WaitingForLongThreads = 200;
// Only what still waits is counted: with two works running, one address can have twelve in hand.
constexpr ptrdiff_t WaitingOfAddress = 10;

// Answers that take long, one after the other on each thread.
class Workers
{
public:
    Workers()
    {
        // The threads start when the members they use exist. Finish has to run before this object
        // goes, because destroying a std::thread that is still joinable ends the program.
        for (unsigned i = 0; i < LongThreads; ++i)
            m_Threads.emplace_back([this] { DoAll(); });
    }

    // Ends what it has begun, and drops the rest.
    void Finish()
    {
        {
            const std::lock_guard lock(m_Mutex);
            m_Closed = true;
            m_Changed.notify_all();
        }
        // Joined without the lock, which DoAll needs to go on.
        for (std::thread& thread : m_Threads)
            thread.join();
        m_Threads.clear();
    }

    // False when there is too much to do already, for all or for this address. `accepted` runs before the work can
    // begin. The work hears whether it is dropped.
    bool Add(const std::string& address, std::function<void(bool isDropped)> work,
             const std::function<void()>& accepted)
    {
        const std::lock_guard lock(m_Mutex);
        if (m_Closed || m_Waiting.size() >= WaitingForLongThreads ||
            std::ranges::count(m_Waiting, address, &Work::address) >= WaitingOfAddress)
            return false;
        // Still under the lock, so no thread can take the work, and resume the connection, before
        // it is suspended.
        accepted();
        m_Waiting.push_back({address, std::move(work)});
        m_Changed.notify_one();
        return true;
    }

private:
    struct Work
    {
        std::string address;
        std::function<void(bool isDropped)> run;
    };

    void DoAll()
    {
        std::unique_lock lock(m_Mutex);
        for (;;) {
            m_Changed.wait(lock, [this] { return m_Closed || !m_Waiting.empty(); });
            // The queue is empty here only after Finish. What was left then has still been run, as
            // dropped, so that its suspended connections are resumed.
            if (m_Waiting.empty())
                return;
            const Work work = std::move(m_Waiting.front());
            m_Waiting.pop_front();
            const bool isDropped = m_Closed;
            lock.unlock();
            // Runs without the lock, so that others can add and take work meanwhile. An exception
            // that leaves the work would end the program.
            work.run(isDropped);
            lock.lock();
        }
    }

    std::mutex m_Mutex;
    std::condition_variable m_Changed;
    std::deque<Work> m_Waiting;
    bool m_Closed = false;
    std::vector<std::thread> m_Threads;
};

// A request on its way in, until its answer is sent.
struct Exchange
{
    Request request;
    std::chrono::steady_clock::time_point begun = std::chrono::steady_clock::now();
    size_t longestBody = 0;
    // Set by a worker before it resumes the connection; its presence tells Handle that the long
    // work is done.
    std::optional<Response> response;
};

std::string AddressOf(MHD_Connection* connection)
{
    const auto* info = MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CLIENT_ADDRESS);
    char text[INET_ADDRSTRLEN] = "";
    if (info && info->client_addr->sa_family == AF_INET)
        inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(info->client_addr)->sin_addr, text, sizeof text);
    return text;
}

// A home has one address of the old kind, and billions of the new kind that begin alike.
std::string HomeOf(const std::string& address)
{
    in6_addr all{};
    // Whatever isn't IPv6 comes back as it is, even if it is no address at all. So does a mapped
    // IPv4 address: without its last eight bytes it would be the same as all others of its kind.
    if (inet_pton(AF_INET6, address.c_str(), &all) != 1 || IN6_IS_ADDR_V4MAPPED(&all))
        return address;
    // Of the sixteen bytes only the first eight stay, so that a home counts as one address.
    std::fill(all.s6_addr + 8, all.s6_addr + 16, 0);
    char text[INET6_ADDRSTRLEN] = "";
    inet_ntop(AF_INET6, &all, text, sizeof text);
    return text;
}

// What the nearest proxy has added: whatever stands before came from the caller himself.
std::string ForwardedAddress(const Request& request)
{
    // From "a, b" the comma is found at 1 and the first character after it that is no space at 3,
    // which gives "b". A header that is missing, or ends in a comma, gives an empty address.
    const std::string all = request.Header("x-forwarded-for");
    const size_t comma = all.rfind(',');
    const size_t begin = all.find_first_not_of(' ', comma == std::string::npos ? 0 : comma + 1);
    return begin == std::string::npos ? "" : HomeOf(all.substr(begin));
}

// The daemon itself says only that it hasn't started.
void CheckKey(const std::string& certificate, const std::string& key)
{
    const auto datum = [](const std::string& text) {
        // Points into the text without a copy, so both strings must outlive the call that reads
        // them.
        return gnutls_datum_t{reinterpret_cast<unsigned char*>(const_cast<char*>(text.data())),
                              static_cast<unsigned>(text.size())};
    };
    const gnutls_datum_t first = datum(certificate), second = datum(key);
    gnutls_certificate_credentials_t both = nullptr;
    gnutls_certificate_allocate_credentials(&both);
    const int result = gnutls_certificate_set_x509_key_mem(both, &first, &second, GNUTLS_X509_FMT_PEM);
    gnutls_certificate_free_credentials(both);
    if (result < 0)
        throw std::runtime_error(std::string("can't use the certificate with this key: ") + gnutls_strerror(result));
}

std::map<std::string, std::string> ValuesOf(MHD_Connection* connection, MHD_ValueKind kind)
{
    std::map<std::string, std::string> values;
    // Names become small letters, those of parameters too, so both have to be looked up that way.
    // Of a name that comes twice the last value stays; a parameter without "=" has a null value
    // and becomes empty.
    const auto add = [](void* all, MHD_ValueKind, const char* name, const char* value) {
        std::string small = name;
        std::ranges::transform(small, small.begin(), [](unsigned char c) { return std::tolower(c); });
        static_cast<std::map<std::string, std::string>*>(all)->insert_or_assign(small, value ? value : "");
        return MHD_YES;
    };
    MHD_get_connection_values(connection, kind, add, &values);
    return values;
}

MHD_Result Send(MHD_Connection* connection, const Response& response)
{
    // The body is copied because the Response may be a temporary that is gone before the bytes are
    // sent. The queue holds its own reference to the message, so ours is given up right after.
    MHD_Response* message = MHD_create_response_from_buffer(
        response.body.size(), const_cast<char*>(response.body.data()), MHD_RESPMEM_MUST_COPY);
    MHD_add_response_header(message, MHD_HTTP_HEADER_CONTENT_TYPE, "application/json");
    const MHD_Result result = MHD_queue_response(connection, static_cast<unsigned>(response.status), message);
    MHD_destroy_response(message);
    return result;
}

int SocketOf(MHD_Connection* connection)
{
    return MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CONNECTION_FD)->connect_fd;
}

void AllowSilence(MHD_Connection* connection, unsigned seconds)
{
    MHD_set_connection_option(connection, MHD_CONNECTION_OPTION_TIMEOUT, seconds);
}

} // namespace

struct Http::Running
{
    Answers answers;
    bool isBehindProxy = false;
    MHD_Daemon* daemon = nullptr;
    Workers workers;
    // Half of 10,000: with more than 5,000 connections open, the short time holds for all of them.
    Patience patience{Connections / 2};

    MHD_Result Handle(MHD_Connection* connection, const char* path, const char* method, const char* body,
                      size_t* bodyLength, void** state)
    {
        // The state is null at the first call for a request, which is how a new one is told from
        // one on its way.
        auto* exchange = static_cast<Exchange*>(*state);
        if (!exchange)
            return Begin(connection, path, method, state);

        Request& request = exchange->request;
        if (*bodyLength > 0) {
            // Who sends without end, or drop by drop, is cut off.
            const auto taken = std::chrono::steady_clock::now() - exchange->begun;
            // The length is counted here too, as a chunked body announces none. With 900 bytes
            // taken and 1,000 allowed, a piece of 200 ends the connection without an answer.
            if (request.body.size() + *bodyLength > exchange->longestBody ||
                taken > std::chrono::seconds(SendingSeconds))
                return MHD_NO;
            // Setting the length to zero tells the daemon that the whole piece is taken; otherwise
            // it would offer the rest again.
            request.body.append(body, *bodyLength);
            *bodyLength = 0;
            return MHD_YES;
        }
        // Has to come before the questions below, or a resumed request would be worked on a second
        // time.
        if (exchange->response)
            return Send(connection, *exchange->response);
        if (const std::optional<Response> refused = answers.refuse(request))
            return Send(connection, *refused);
        if (!answers.takesLong(request))
            return Send(connection, answers.answer(request));

        static const Response Busy{503, R"({"message":"busy"})"};
        // The pointer to the exchange stays good, since a suspended connection isn't completed.
        // The response has to be stored before the resume, after which a pool thread may read the
        // exchange and delete it.
        const auto answer = [this, exchange, connection](bool isDropped) {
            exchange->response = isDropped ? Busy : answers.answer(exchange->request);
            MHD_resume_connection(connection);
        };
        // Suspended only if there is room; otherwise the connection is still active and can be
        // told so at once.
        const bool taken = workers.Add(request.address, answer, [connection] { MHD_suspend_connection(connection); });
        return taken ? MHD_YES : Send(connection, Busy);
    }

    MHD_Result Begin(MHD_Connection* connection, const char* path, const char* method, void** state)
    {
        auto exchange = std::make_unique<Exchange>();
        Request& request = exchange->request;
        request.method = method;
        request.path = path;
        request.headers = ValuesOf(connection, MHD_HEADER_KIND);
        request.address = isBehindProxy ? ForwardedAddress(request) : AddressOf(connection);
        request.parameters = ValuesOf(connection, MHD_GET_ARGUMENT_KIND);
        exchange->longestBody = answers.longestBody(request);
        AllowSilence(connection, SendingSeconds);
        // From here on the time is watched by Handle and the daemon's timeout, no longer by
        // Patience.
        patience.HasAsked(SocketOf(connection));
        *state = exchange.release(); // until Completed

        const std::string length = request.Header("content-length");
        const size_t longest = static_cast<Exchange*>(*state)->longestBody;
        // At most nine characters get to strtoull, so the number can't overflow. What isn't a
        // number reads as 0 and is left to the count in Handle. Answering in this first call
        // refuses the body before it is read.
        if (length.size() > 9 || (!length.empty() && std::strtoull(length.c_str(), nullptr, 10) > longest))
            return Send(connection, {413, R"({"message":"too long"})"});
        return MHD_YES;
    }
};

Http::Http(int port, const std::string& certificate, const std::string& key, bool isBehindProxy, Answers answers)
    : m_Running(std::make_unique<Running>())
{
    m_Running->answers = std::move(answers);
    m_Running->isBehindProxy = isBehindProxy;

    const bool open = !certificate.empty();
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(port));
    address.sin_addr.s_addr = htonl(open ? INADDR_ANY : INADDR_LOOPBACK);

    const MHD_AccessHandlerCallback handle = [](void* running, MHD_Connection* connection, const char* path,
                                                const char* method, const char*, const char* body, size_t* bodyLength,
                                                void** state) {
        return static_cast<Running*>(running)->Handle(connection, path, method, body, bodyLength, state);
    };
    const MHD_RequestCompletedCallback completed = [](void* running, MHD_Connection* connection, void** state,
                                                      MHD_RequestTerminationCode) {
        // Takes back what Begin has released, whether the request was answered or cut off. Then
        // the connection may be silent for a minute, while Patience waits for its next request.
        delete static_cast<Exchange*>(*state);
        *state = nullptr;
        AllowSilence(connection, IdleSeconds);
        static_cast<Running*>(running)->patience.Await(SocketOf(connection));
    };
    const MHD_NotifyConnectionCallback changed = [](void* running, MHD_Connection* connection, void**,
                                                    MHD_ConnectionNotificationCode change) {
        // A socket is forgotten as it closes, because the system gives its number to a later
        // connection.
        Patience& patience = static_cast<Running*>(running)->patience;
        if (change == MHD_CONNECTION_NOTIFY_STARTED)
            patience.Await(SocketOf(connection));
        else
            patience.Forget(SocketOf(connection));
    };
    // Returns the length unchanged, so "%2F" stays three characters and can't be taken for a slash
    // in the path.
    const auto leaveEscaped = +[](void*, MHD_Connection*, char* text) { return std::string_view(text).size(); };

    // Functions travel as numbers in the second field, with their argument in the third. Behind a
    // proxy the limit for one address is 0, which means none, since all connections come from the
    // proxy.
    std::vector<MHD_OptionItem> options{
        {MHD_OPTION_THREAD_POOL_SIZE, Threads, nullptr},
        {MHD_OPTION_CONNECTION_LIMIT, Connections, nullptr},
        {MHD_OPTION_CONNECTION_TIMEOUT, SendingSeconds, nullptr},
        {MHD_OPTION_SOCK_ADDR, 0, &address},
        {MHD_OPTION_PER_IP_CONNECTION_LIMIT, isBehindProxy ? 0 : ConnectionsOfAddress, nullptr},
        {MHD_OPTION_NOTIFY_COMPLETED, reinterpret_cast<intptr_t>(completed), m_Running.get()},
        {MHD_OPTION_NOTIFY_CONNECTION, reinterpret_cast<intptr_t>(changed), m_Running.get()},
        {MHD_OPTION_UNESCAPE_CALLBACK, reinterpret_cast<intptr_t>(leaveEscaped), nullptr},
    };
    if (open) {
        options.push_back({MHD_OPTION_HTTPS_MEM_CERT, 0, const_cast<char*>(certificate.c_str())});
        options.push_back({MHD_OPTION_HTTPS_MEM_KEY, 0, const_cast<char*>(key.c_str())});
        options.push_back({MHD_OPTION_HTTPS_PRIORITIES, 0, const_cast<char*>("NORMAL:-VERS-TLS1.0:-VERS-TLS1.1")});
    }
    // Ends the list, so it has to stay behind the TLS options.
    options.push_back({MHD_OPTION_END, 0, nullptr});

    unsigned flags = MHD_USE_EPOLL_INTERNAL_THREAD | MHD_ALLOW_SUSPEND_RESUME;
    if (open)
        flags |= MHD_USE_TLS;
    m_Running->daemon = MHD_start_daemon(flags, static_cast<uint16_t>(port), nullptr, nullptr, handle, m_Running.get(),
                                         MHD_OPTION_ARRAY, options.data(), MHD_OPTION_END);
    if (!m_Running->daemon) {
        // The destructor doesn't run when the constructor throws, so the threads have to be joined
        // here. CheckKey throws if certificate and key are at fault; otherwise the port is named.
        m_Running->workers.Finish();
        if (open)
            CheckKey(certificate, key);
        throw std::runtime_error("can't listen on port " + std::to_string(port));
    }
}

Http::~Http()
{
    // A suspended connection would keep the daemon from ending.
    m_Running->workers.Finish();
    // Workers now take nothing more, so long requests that still come in get a 503 and none is
    // suspended again. Running may go only after this, when no callback uses it.
    MHD_stop_daemon(m_Running->daemon);
}

int Http::Port() const
{
    // Asks the daemon, since with port 0 the system has chosen.
    return MHD_get_daemon_info(m_Running->daemon, MHD_DAEMON_INFO_BIND_PORT)->port;
}

} // namespace server
