#include "engine/net/HttpClient.h"

#include "engine/core/Inbox.h"
#include "engine/core/Loop.h"

#include <csignal>
#include <curl/curl.h>
#include <mutex>
#include <pthread.h>
#include <thread>

namespace engine {
namespace {

constexpr double longestConnect = 20;                    // seconds until a silent server counts as unreachable
constexpr double longestSilence = 60;                    // real seconds after which even a virtual clock stops waiting
constexpr std::size_t largestAnswer = 256 * 1024 * 1024; // bytes after unpacking
constexpr int mostRedirects = 10;

using Outcome = std::variant<HttpResponse, HttpFailure>;

bool OnlyReads(const HttpRequest& request) {
    return request.method == "GET" || request.method == "HEAD";
}

bool IsLoopback(const std::string& origin) {
    std::string_view host = std::string_view(origin).substr(std::min(origin.size(), origin.find("://") + 3));
    return host.starts_with("127.") || host.starts_with("localhost:") || host.starts_with("[::1]");
}

/// Throws what no server could make sense of. The message leaves out the query, which may hold secrets.
void Check(const HttpRequest& request) {
    auto refuse = [&](std::string_view reason) {
        throw HttpFailure(HttpFailure::Kind::BadRequest, fmt::format("{}: {}", request.Path(), reason));
    };
    if (OriginOf(request.url).empty()) refuse("not an http or https address");
    if (!request.headers.AreValid()) refuse("a header breaks its line");
}

/// Whether the answer asks for a page to be read, rather than for the same request at another address.
bool TurnsIntoGet(const HttpRequest& request, int status) {
    return status == 303 || (status < 303 && request.method == "POST");
}

/// Turns the request into the one that the answer sends us to; false when there is none to follow.
bool FollowRedirect(HttpRequest& request, const HttpResponse& answer) {
    const std::string* target = answer.headers.Find("Location");
    if (!target || answer.status < 301 || answer.status > 308 || answer.status == 304) return false;
    std::string url = ResolveUrl(request.url, *target);
    bool isSameServer = OriginOf(url) == OriginOf(request.url);
    bool repeatsChange = !OnlyReads(request) && !TurnsIntoGet(request, answer.status);
    if (OriginOf(url).empty() || (repeatsChange && !isSameServer)) return false;
    if (!repeatsChange && request.method != "HEAD") {
        request.method = "GET";
        request.body.clear();
        request.headers.Remove("Content-Type");
    }
    // The player's token belongs to the server that it was meant for.
    if (!isSameServer) request.headers = {};
    request.url = std::move(url);
    return true;
}

/// A test server answers at once and says how long it would have taken: that time passes in the game.
Task<> Stall(const HttpResponse* answer, double timeout, CancelToken cancel) {
    const std::string* text = answer->headers.Find("X-Stall-Seconds");
    double seconds = text ? std::atof(text->c_str()) : 0;
    if (seconds <= 0) co_return;
    co_await Delay(std::min(seconds, timeout), TimeKind::Unscaled, cancel);
    if (seconds > timeout) throw HttpFailure(HttpFailure::Kind::TimedOut, "The server did not answer in time");
}

/// One request on its way, known to libcurl by its address.
class Transfer {
public:
    Transfer(std::uint64_t number, const HttpRequest& request, double timeout, Inbox& inbox)
        : number(number), request(request), pending(inbox), easy(curl_easy_init()) {
        SetUp(timeout);
    }
    ~Transfer() {
        curl_easy_cleanup(easy);
        curl_slist_free_all(headers);
    }
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    Outcome Finish(CURLcode result) {
        if (result == CURLE_OK) return std::move(response);
        std::string message = *error ? error : curl_easy_strerror(result);
        bool timedOut = result == CURLE_OPERATION_TIMEDOUT;
        return HttpFailure(timedOut ? HttpFailure::Kind::TimedOut : HttpFailure::Kind::NoConnection, message);
    }

    const std::uint64_t number;
    const HttpRequest request;
    const Inbox::Pending pending;
    CURL* const easy;

private:
    void SetUp(double timeout) {
        curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
        curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, error);
        curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L); // a slow name server must not hold up other requests
        curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(easy, CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1); // later ones have no status text
        std::string url = EscapeUrl(request.url);
        curl_easy_setopt(easy, CURLOPT_URL, url.c_str());
        curl_easy_setopt(easy, CURLOPT_PATH_AS_IS, 1L); // an id of ".." must not lead to another path
        if (IsLoopback(OriginOf(url))) curl_easy_setopt(easy, CURLOPT_PROXY, "");
        curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(longestConnect * 1000));
        curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, std::max(1L, static_cast<long>(timeout * 1000)));
        curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, "gzip");
        SetVerbAndBody();
        SetHeaders();
        curl_easy_setopt(easy, CURLOPT_PREREQFUNCTION, &Transfer::OnSending);
        curl_easy_setopt(easy, CURLOPT_PREREQDATA, this);
        curl_easy_setopt(easy, CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
        curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, &Transfer::OnHeader);
        curl_easy_setopt(easy, CURLOPT_HEADERDATA, this);
        curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Transfer::OnBody);
        curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
    }

    void SetVerbAndBody() {
        if (request.method == "HEAD") {
            curl_easy_setopt(easy, CURLOPT_NOBODY, 1L);
        } else if (!request.body.empty() || request.method == "POST" || request.method == "PUT") {
            curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
            curl_easy_setopt(easy, CURLOPT_POSTFIELDS, request.body.c_str());
        }
        curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    }

    void SetHeaders() {
        auto add = [this](const std::string& line) { headers = curl_slist_append(headers, line.c_str()); };
        for (const HttpHeaders::Field& field : request.headers) {
            // libcurl sends an empty value only when the name ends so.
            add(field.value.empty() ? field.name + ";" : field.name + ": " + field.value);
        }
        for (const char* uninvited : {"Accept", "Content-Type", "Expect"}) {
            if (!request.headers.Find(uninvited)) add(std::string(uninvited) + ":");
        }
        curl_easy_setopt(easy, CURLOPT_HTTPHEADER, headers);
    }

    // libcurl sends a request again when a kept connection turns out to be closed. The server may have acted on the
    // first one: buying twice is worse than a failure.
    static int OnSending(void* self, char*, char*, int, int) {
        auto* transfer = static_cast<Transfer*>(self);
        bool isAgain = std::exchange(transfer->wasSent, true);
        return isAgain && !OnlyReads(transfer->request) ? CURL_PREREQFUNC_ABORT : CURL_PREREQFUNC_OK;
    }

    static std::size_t OnHeader(char* data, std::size_t, std::size_t size, void* self) {
        static_cast<Transfer*>(self)->ReadHeader({data, size});
        return size;
    }

    void ReadHeader(std::string_view line) {
        line = line.substr(0, line.find_last_not_of("\r\n") + 1);
        if (line.starts_with("HTTP/")) {
            response = {};
            std::size_t status = std::min(line.find(' '), line.size());
            response.status = std::atoi(std::string(line.substr(status)).c_str());
            std::size_t reason = line.find(' ', status + 1);
            response.reason = reason < line.size() ? line.substr(reason + 1) : ReasonOf(response.status);
            return;
        }
        std::size_t colon = line.find(':');
        if (colon == std::string_view::npos) return;
        response.headers.Add(std::string(line.substr(0, colon)), std::string(TrimHeader(line.substr(colon + 1))));
    }

    static std::size_t OnBody(char* data, std::size_t, std::size_t size, void* self) {
        std::string& body = static_cast<Transfer*>(self)->response.body;
        if (body.size() + size > largestAnswer) return 0;
        body.append(data, size);
        return size;
    }

    char error[CURL_ERROR_SIZE] = "";
    curl_slist* headers = nullptr;
    HttpResponse response;
    bool wasSent = false;
};

} // namespace

/// The background thread, and on the main thread whoever waits for it.
class HttpClient::Worker : public std::enable_shared_from_this<Worker> {
public:
    explicit Worker(App& app)
        : inbox(app.GetInbox()), hasVirtualTime(app.HasVirtualTime()), thread([this] { Serve(); }) {}
    ~Worker() { curl_multi_cleanup(multi); }

    /// Ends the thread and with it everything under way; whoever waits is cancelled.
    void Stop();

    static Task<HttpResponse> Send(std::shared_ptr<Worker> worker, HttpRequest request, CancelToken cancel);
    bool IsBusy() const { return underWay.use_count() > 1; }

private:
    // On the main thread.
    Task<HttpResponse> Begin(const HttpRequest& request);
    void Abort(std::uint64_t number);
    void Deliver(std::uint64_t number, Outcome outcome);

    // On the background thread.
    void Serve();
    bool TakeOrders();
    void Remove(std::uint64_t number);
    void Finish(Transfer& transfer, CURLcode result);

    Inbox& inbox;
    const bool hasVirtualTime;
    CURLM* const multi = curl_multi_init();

    std::unordered_map<std::uint64_t, Completion<HttpResponse>> waiting; // only for the main thread
    std::uint64_t lastNumber = 0;
    const std::shared_ptr<void> underWay = std::make_shared<bool>(); // each unanswered request holds a copy

    std::unordered_map<std::uint64_t, std::unique_ptr<Transfer>> transfers; // only for the background thread

    std::mutex lock; // guards what follows
    std::vector<std::unique_ptr<Transfer>> begun;
    std::vector<std::uint64_t> aborted;
    bool isStopping = false;

    std::thread thread; // last: uses all of the above
};

Task<HttpResponse> HttpClient::Worker::Send(std::shared_ptr<Worker> worker, HttpRequest request, CancelToken cancel) {
    const std::shared_ptr<void> underWay = worker->underWay;
    for (int redirects = 0;; ++redirects) {
        cancel.ThrowIfCancelled();
        Check(request);
        Task<HttpResponse> answering = worker->Begin(request);
        auto hook = cancel.OnCancel([worker, number = worker->lastNumber] { worker->Abort(number); });
        HttpResponse answer = co_await answering;
        hook.reset();

        if (worker->hasVirtualTime) co_await Stall(&answer, request.timeout, cancel);
        if (redirects == mostRedirects || !FollowRedirect(request, answer)) co_return answer;
    }
}

Task<HttpResponse> HttpClient::Worker::Begin(const HttpRequest& request) {
    std::uint64_t number = ++lastNumber;
    double timeout = hasVirtualTime ? longestSilence : request.timeout;
    auto transfer = std::make_unique<Transfer>(number, request, timeout, inbox);
    Completion<HttpResponse> answer;
    waiting.emplace(number, answer);
    {
        std::lock_guard guard(lock);
        begun.push_back(std::move(transfer));
    }
    curl_multi_wakeup(multi);
    return answer.Result();
}

void HttpClient::Worker::Abort(std::uint64_t number) {
    auto nobodyWaits = waiting.extract(number); // cancelled once out of the list: whoever goes on may send again
    {
        std::lock_guard guard(lock);
        aborted.push_back(number);
    }
    curl_multi_wakeup(multi);
}

void HttpClient::Worker::Deliver(std::uint64_t number, Outcome outcome) {
    auto waiter = waiting.extract(number);
    if (!waiter) return;
    if (auto* failure = std::get_if<HttpFailure>(&outcome)) {
        waiter.mapped().Fail(std::make_exception_ptr(*failure));
    } else {
        waiter.mapped().Set(std::get<HttpResponse>(std::move(outcome)));
    }
}

void HttpClient::Worker::Stop() {
    {
        std::lock_guard guard(lock);
        isStopping = true;
    }
    curl_multi_wakeup(multi);
    thread.join();
    auto nobodyWaits = std::exchange(waiting, {});
}

void HttpClient::Worker::Serve() {
    // A server that hangs up must not end the program.
    sigset_t brokenPipe;
    sigemptyset(&brokenPipe);
    sigaddset(&brokenPipe, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &brokenPipe, nullptr);

    while (TakeOrders()) {
        int running = 0;
        curl_multi_perform(multi, &running);
        int left = 0;
        while (CURLMsg* message = curl_multi_info_read(multi, &left)) {
            char* transfer = nullptr;
            CURLcode result = message->data.result;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            Finish(*reinterpret_cast<Transfer*>(transfer), result);
        }
        constexpr int longestNap = 60'000; // milliseconds; new orders and time-outs end it
        curl_multi_poll(multi, nullptr, 0, longestNap, nullptr);
    }
    while (!transfers.empty()) Remove(transfers.begin()->first);
}

bool HttpClient::Worker::TakeOrders() {
    std::lock_guard guard(lock);
    for (auto& transfer : begun) {
        curl_multi_add_handle(multi, transfer->easy);
        transfers.emplace(transfer->number, std::move(transfer));
    }
    begun.clear();
    for (std::uint64_t number : aborted) Remove(number);
    aborted.clear();
    return !isStopping;
}

void HttpClient::Worker::Remove(std::uint64_t number) {
    auto found = transfers.find(number);
    if (found == transfers.end()) return;
    curl_multi_remove_handle(multi, found->second->easy);
    transfers.erase(found);
}

void HttpClient::Worker::Finish(Transfer& transfer, CURLcode result) {
    inbox.Post([worker = weak_from_this(), number = transfer.number, outcome = transfer.Finish(result)]() mutable {
        if (auto self = worker.lock()) self->Deliver(number, std::move(outcome));
    });
    Remove(transfer.number);
}

HttpClient::HttpClient() : worker(std::make_shared<Worker>(App::Current())) {}

HttpClient::~HttpClient() {
    worker->Stop();
}

Task<HttpResponse> HttpClient::Send(HttpRequest request, CancelToken cancel) const {
    return Worker::Send(worker, std::move(request), std::move(cancel));
}

bool HttpClient::IsBusy() const {
    return worker->IsBusy();
}

} // namespace engine
