#include "engine/net/SocketIoSession.h"

#include "engine/data/Numbers.h"
#include "engine/net/HttpServer.h"
#include "engine/net/WebSocketFrames.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"

namespace engine {
namespace {

constexpr double longestUpgrade = 5;                  // seconds, after which the session stays with polling
constexpr std::size_t largestPoll = 64 * 1024 * 1024; // bytes; all messages that have waited come at once
constexpr char packetSeparator = '\x1e';

// How packets begin: the first digit is the engine's type, a second one that of the message.
namespace packets {
constexpr std::string_view open = "0", close = "1", ping = "2", pong = "3", upgrade = "5";
constexpr std::string_view probe = "2probe", probeAnswer = "3probe";
constexpr std::string_view connect = "40", disconnect = "41", event = "42", refusal = "44";
} // namespace packets

std::string HostAndPortOf(const std::string& origin) {
    return origin.substr(origin.find("://") + 3);
}

/// Absent for what is no JSON.
Json ParsePacketJson(std::string_view text) {
    try {
        return Json::Parse(text);
    } catch (const JsonError&) {
        return {};
    }
}

} // namespace

/// One transfer of libcurl.
class SocketIoSession::Request {
public:
    Request(CURLM* multi, const SocketIoOptions& options, const std::string& path) : multi(multi) {
        for (const HttpHeaders::Field& field : options.headers) AddHeader(field.name + ": " + field.value);
        curl_easy_setopt(easy, CURLOPT_URL, (options.url + path).c_str());
        curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L); // a slow name server must not hold up a disconnect
        // Over TLS the two sides would agree on HTTP/2, which knows no upgrade.
        curl_easy_setopt(easy, CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1);
        const std::string host = HostAndPortOf(options.url);
        if (HttpServer::IsLoopback(host.substr(0, host.rfind(':')))) curl_easy_setopt(easy, CURLOPT_PROXY, "");
        curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
        curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
        curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Request::OnBody);
        curl_multi_add_handle(multi, easy);
    }
    ~Request() {
        curl_multi_remove_handle(multi, easy);
        curl_easy_cleanup(easy);
        curl_slist_free_all(headers);
    }
    Request(const Request&) = delete;
    Request& operator=(const Request&) = delete;

    /// Moves all transfers on, and gives those that have ended their result.
    static void PerformAll(CURLM* multi) {
        int count = 0;
        curl_multi_perform(multi, &count);
        while (CURLMsg* done = curl_multi_info_read(multi, &count)) {
            Request* request = nullptr;
            curl_easy_getinfo(done->easy_handle, CURLINFO_PRIVATE, &request);
            request->result = done->data.result;
        }
    }

    void Post(const std::string& text) {
        AddHeader("Content-Type: text/plain;charset=UTF-8");
        AddHeader("Expect:");
        curl_easy_setopt(easy, CURLOPT_COPYPOSTFIELDS, text.c_str());
    }

    std::string Answer() const {
        if (*result != CURLE_OK) throw Lost(curl_easy_strerror(*result));
        long status = 0;
        curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
        if (status == 401 || status == 403) throw Refused(fmt::format("status {}", status));
        if (status != 200) throw Lost(fmt::format("status {}", status));
        return body;
    }

    CURL* const easy = curl_easy_init();
    std::optional<CURLcode> result;

private:
    void AddHeader(const std::string& line) {
        headers = curl_slist_append(headers, line.c_str());
        curl_easy_setopt(easy, CURLOPT_HTTPHEADER, headers);
    }
    static std::size_t OnBody(char* bytes, std::size_t, std::size_t count, void* self) {
        const std::string& body = static_cast<Request*>(self)->body.append(bytes, count);
        return body.size() <= largestPoll ? count : 0;
    }

    CURLM* multi;
    curl_slist* headers = nullptr;
    std::string body;
};

/// A WebSocket: libcurl brings the connection and its TLS, and the opening request is ours.
class SocketIoSession::Socket {
public:
    Socket(CURLM* multi, const SocketIoOptions& options, const std::string& path) : line(multi, options, "/") {
        curl_easy_setopt(line.easy, CURLOPT_CONNECT_ONLY, 1L);
        curl_easy_setopt(line.easy, CURLOPT_HTTPPROXYTUNNEL, 1L);
        const std::string key = ToBase64(RandomBytes(16));
        accept = WebSocketFrames::AcceptFor(key);
        request = fmt::format("GET {} HTTP/1.1\r\nHost: {}\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
                              "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: {}\r\n",
                              path, HostAndPortOf(options.url), key);
        for (const HttpHeaders::Field& field : options.headers) request += field.name + ": " + field.value + "\r\n";
        request += "\r\n";
    }

    void Send(std::string_view text) { frames.Send(text); }

    void Flush() {
        if (!IsLinked()) return;
        std::string& bytes = isOpen ? frames.output : request; // frames wait for the server's answer
        std::size_t count = 0;
        if (bytes.empty()) return;
        const CURLcode code = curl_easy_send(line.easy, bytes.data(), bytes.size(), &count);
        if (code != CURLE_OK && code != CURLE_AGAIN) isBroken = true;
        bytes.erase(0, count);
    }

    std::vector<std::string> Receive() {
        if (!IsLinked()) return {};
        char piece[16384];
        // Until it says "again": TLS may hold bytes of which the socket knows nothing.
        for (std::size_t count = 0; input.size() < WebSocketFrames::largestMessage; input.append(piece, count)) {
            const CURLcode code = curl_easy_recv(line.easy, piece, sizeof piece, &count);
            if (code == CURLE_OK && count > 0) continue;
            if (code != CURLE_AGAIN) isBroken = true;
            break;
        }
        if (!isOpen) ReadAnswer();
        return isOpen ? frames.Receive(std::exchange(input, {})) : std::vector<std::string>();
    }

    bool HasEnded() const { return isBroken || frames.HasEnded() || (line.result && !IsLinked()); }

    std::optional<curl_waitfd> Wanted() const {
        if (!IsLinked()) return std::nullopt;
        curl_waitfd wanted{.events = CURL_WAIT_POLLIN};
        curl_easy_getinfo(line.easy, CURLINFO_ACTIVESOCKET, &wanted.fd);
        if (!(isOpen ? frames.output : request).empty()) wanted.events |= CURL_WAIT_POLLOUT;
        return wanted;
    }

private:
    bool IsLinked() const { return line.result == CURLE_OK; }

    void ReadAnswer() {
        const std::size_t end = input.find("\r\n\r\n");
        if (end == input.npos && input.size() < WebSocketFrames::largestMessage) return;
        isOpen = end != input.npos && input.starts_with("HTTP/1.1 101") && input.find(accept) < end;
        if (!isOpen) isBroken = true;
        input.erase(0, end + 4); // frames may follow in the same read
    }

    Request line; // stays in the multi handle, or its connection is closed
    WebSocketFrames frames{WebSocketFrames::Side::Client};
    std::string request, accept, input;
    bool isOpen = false;
    bool isBroken = false;
};

SocketIoSession::Time SocketIoSession::In(double seconds) {
    return Time::clock::now() + std::chrono::duration_cast<Time::duration>(std::chrono::duration<double>(seconds));
}

SocketIoSession::SocketIoSession(CURLM* multi, const SocketIoOptions& options)
    : multi(multi), options(options), deadline(In(options.connectTimeout)) {
    if (options.transport == SocketIoOptions::Transport::PollingFirst) return;
    socket = std::make_unique<Socket>(multi, options, PathFor("websocket"));
    stage = Stage::Upgraded;
}

SocketIoSession::~SocketIoSession() = default;

std::string SocketIoSession::PathFor(std::string_view transport) const {
    std::string path = fmt::format("/socket.io/?EIO=4&transport={}", transport);
    if (!sid.empty()) path += "&sid=" + PercentEncode(sid);
    for (const auto& [name, value] : options.query) path += "&" + PercentEncode(name) + "=" + PercentEncode(value);
    return path;
}

void SocketIoSession::Pump() {
    Request::PerformAll(multi);
    if (socket) PumpSocket();
    if (stage != Stage::Upgraded) Poll();
    if (In(0) > deadline) throw Lost(isConnected ? "ping timeout" : "timeout");
}

void SocketIoSession::Poll() {
    if (get && get->result) {
        const std::string body = std::exchange(get, nullptr)->Answer();
        for (std::size_t from = 0, to = 0; from < body.size(); from = to + 1) {
            to = std::min(body.find(packetSeparator, from), body.size());
            Handle(std::string_view(body).substr(from, to - from));
        }
    }
    if (post && post->result) std::exchange(post, nullptr)->Answer();
    if (stage == Stage::Pausing) {
        // The last poll may still bring events, so it is awaited and never given up.
        if (get || post) return;
        outbox.emplace_front(packets::upgrade);
        stage = Stage::Upgraded;
        return PumpSocket();
    }
    if (!get) get = std::make_unique<Request>(multi, options, PathFor("polling"));
    if (post || outbox.empty()) return;
    post = std::make_unique<Request>(multi, options, PathFor("polling"));
    post->Post(outbox.front());
    outbox.pop_front();
}

void SocketIoSession::PumpSocket() {
    for (const std::string& packet : socket->Receive()) {
        if (stage == Stage::Upgraded) {
            Handle(packet);
        } else if (packet == packets::probeAnswer) {
            stage = Stage::Pausing;
        }
    }
    for (; stage == Stage::Upgraded && !outbox.empty(); outbox.pop_front()) socket->Send(outbox.front());
    socket->Flush();

    if (stage == Stage::Upgraded) {
        if (socket->HasEnded()) throw Lost("transport close");
    } else if (socket->HasEnded() || In(0) > upgradeDeadline) {
        socket.reset(); // a failed upgrade is no loss
        stage = Stage::Polling;
    }
}

void SocketIoSession::Handle(std::string_view packet) {
    if (isSentAway) return;
    if (packet == packets::close) throw Lost("transport close");
    if (packet.starts_with(packets::open) && sid.empty()) Open(ParsePacketJson(packet.substr(1)));
    if (packet == packets::ping) outbox.emplace_back(packets::pong);
    if (packet.starts_with(packets::connect)) isConnected = true;
    if (packet.starts_with(packets::disconnect) || packet.starts_with(packets::refusal)) isSentAway = true;
    if (packet.starts_with(packets::event)) TakeEvent(packet.substr(packets::event.size()));
    if (isConnected) deadline = In(longestSilence);
}

void SocketIoSession::Open(const Json& handshake) {
    sid = handshake["sid"].Text();
    const auto interval = ParseNumber<std::int32_t>(handshake["pingInterval"].Text());
    const auto timeout = ParseNumber<std::int32_t>(handshake["pingTimeout"].Text());
    if (sid.empty() || !interval || !timeout) throw Lost("bad handshake");
    longestSilence = *interval / 1000.0 + *timeout / 1000.0;
    outbox.push_back(std::string(packets::connect) + (options.auth.IsAbsent() ? "" : options.auth.Dump()));

    if (stage != Stage::Polling || std::ranges::count(handshake["upgrades"].Items(), Json("websocket")) == 0) return;
    socket = std::make_unique<Socket>(multi, options, PathFor("websocket"));
    socket->Send(packets::probe);
    upgradeDeadline = In(longestUpgrade);
}

void SocketIoSession::TakeEvent(std::string_view text) {
    // Digits before the list ask for an acknowledgement, which we never give.
    Json event = ParsePacketJson(text.substr(std::min(text.find_first_not_of("0123456789"), text.size())));
    if (isConnected && event.IsList() && event.Count() > 0) events.push_back(std::move(event));
}

void SocketIoSession::Leave() {
    // A polling server notices that its open poll is cut.
    if (stage != Stage::Upgraded || !isConnected) return;
    socket->Send(packets::disconnect);
    socket->Flush();
}

std::optional<curl_waitfd> SocketIoSession::Wanted() const {
    return socket ? socket->Wanted() : std::nullopt;
}

} // namespace engine
