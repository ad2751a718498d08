#include "localserver/SocketIoLine.h"

#include "engine/net/WebSocketPeer.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"

#include <fmt/ranges.h>

using namespace engine;

namespace localserver {
namespace {

constexpr std::chrono::milliseconds pingInterval{25'000}, pingTimeout{20'000};
constexpr double emptyPollStall = 0.1; // seconds
constexpr std::size_t mostWaitingPackets = 1000;
constexpr std::string_view packetSeparator = "\x1e";

} // namespace

SocketIoLine::SocketIoLine(std::string authorization)
    : sid(ToHex(RandomBytes(16))), authorization(std::move(authorization)) {}

SocketIoLine::~SocketIoLine() {
    if (socket) socket->Close();
}

bool SocketIoLine::HasEnded() const {
    return isClosed || (isUpgraded && !socket->IsOpen()) || Clock::now() > lastHeard + pingInterval + pingTimeout;
}

Answer SocketIoLine::Serve(const HttpRequest& request) {
    if (request.Query("EIO") != "4") throw Refusal("Unsupported protocol version");
    if (isUpgraded) throw Refusal("The connection has moved to a WebSocket");
    lastHeard = Clock::now();
    const std::string transport = request.Query("transport");
    if (transport == "websocket") return OpenWebSocket(request);
    if (transport != "polling") throw Refusal("Transport unknown");
    if (request.Query("sid").empty()) return {{.body = Handshake()}};
    if (request.method == "GET") return Poll();

    const std::string_view body = request.body;
    for (std::size_t from = 0, to = 0; from < body.size(); from = to + 1) {
        to = std::min(body.find(packetSeparator, from), body.size());
        Receive(body.substr(from, to - from));
    }
    return {{.body = "ok"}};
}

std::string SocketIoLine::Handshake() const {
    return fmt::format(R"(0{{"sid":"{}","upgrades":[{}],"pingInterval":{},"pingTimeout":{}}})", sid,
                       isUpgraded ? "" : R"("websocket")", pingInterval.count(), pingTimeout.count());
}

Answer SocketIoLine::Poll() {
    PingIfDue();
    if (outbox.empty()) return {{.body = "6"}, emptyPollStall}; // "noop"
    return {{.body = fmt::format("{}", fmt::join(std::exchange(outbox, {}), packetSeparator))}};
}

Answer SocketIoLine::OpenWebSocket(const HttpRequest& request) {
    Answer answer = WebSocketPeer::Accept(request);
    if (!answer.webSocket) return answer;
    if (socket) socket->Close();
    socket = answer.webSocket;
    socket->onMessage = [weak = weak_from_this()](std::string_view packet) {
        if (auto line = weak.lock()) line->Receive(packet);
    };
    socket->onTick = [weak = weak_from_this()] {
        if (auto line = weak.lock()) line->Tick();
    };
    isUpgraded = request.Query("sid").empty(); // a client may do without polling
    if (isUpgraded) Send(Handshake());
    return answer;
}

void SocketIoLine::Receive(std::string_view packet) {
    lastHeard = Clock::now();
    if (packet == "1" || packet.starts_with("41")) { // "close", "disconnect"
        isClosed = true;
    } else if (packet.starts_with("40")) { // "connect"
        Admit(packet.substr(2));
    } else if (packet == "2probe" && socket) {
        socket->Send("3probe");
    } else if (packet == "5" && socket) { // "upgrade"
        isUpgraded = true;
        for (std::string& waiting : std::exchange(outbox, {})) Send(std::move(waiting));
    }
}

void SocketIoLine::Admit(std::string_view payload) {
    try {
        isAdmitted = SameSecret(Json::Parse(payload)["authorization"].Text(), authorization);
    } catch (const JsonError&) {
        isAdmitted = false;
    }
    Send(isAdmitted ? fmt::format(R"(40{{"sid":"{}"}})", sid) : R"(44{"message":"Sign in first"})");
}

void SocketIoLine::Emit(std::string_view event, const Json& argument) {
    if (IsConnected()) Send(fmt::format(R"(42["{}",{}])", event, argument.Dump()));
}

void SocketIoLine::Tick() {
    if (HasEnded()) return socket->Close();
    PingIfDue();
    if (onTick) onTick();
}

void SocketIoLine::PingIfDue() {
    if (Clock::now() < lastPing + pingInterval) return;
    lastPing = Clock::now();
    Send("2");
}

void SocketIoLine::Send(std::string packet) {
    if (isUpgraded) return socket->Send(packet);
    if (outbox.size() < mostWaitingPackets) return outbox.push_back(std::move(packet));
    isClosed = true;
}

} // namespace localserver
