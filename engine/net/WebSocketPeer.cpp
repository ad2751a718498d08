/*
 * Moves bytes between a connected socket and WebSocketFrames. Accept answers the handshake with a
 * peer that has no socket yet; TakeOver gives it one, and from then on Wanted says what to poll
 * for and Pump does the work. Incoming bytes go through Deliver and outgoing ones through Flush,
 * which also closes the peer once the frames have ended.
 */
#include "engine/net/WebSocketPeer.h"

#include "engine/data/Letters.h"

#include <cerrno>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

namespace engine {

HttpServer::Answer WebSocketPeer::Accept(const HttpRequest& request) {
    const std::string* upgrade = request.headers.Find("Upgrade");
    const std::string* version = request.headers.Find("Sec-WebSocket-Version");
    const std::string* key = request.headers.Find("Sec-WebSocket-Key");
    const bool isHandshake = request.method == "GET" && upgrade && ToLower(*upgrade) == "websocket" && key;
    if (!isHandshake || !version || *version != "13") return {{.status = 400}};

    HttpServer::Answer answer{{.status = 101,
                               .reason = "Switching Protocols",
                               .headers = {{"Upgrade", "websocket"},
                                           {"Connection", "Upgrade"},
                                           {"Sec-WebSocket-Accept", WebSocketFrames::AcceptFor(*key)}}}};
    answer.webSocket = std::make_shared<WebSocketPeer>();
    return answer;
}

void WebSocketPeer::TakeOver(Descriptor connection, const std::string& head, std::string_view input) {
    socket.emplace(std::move(connection));
    // Nagle's algorithm would hold a message back until the one before it is acknowledged.
    const int on = 1;
    ::setsockopt(*socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    // Messages sent before there was a socket already wait in `output`, and the client must read
    // the handshake's answer before any frame.
    frames.output.insert(0, head);
    Deliver(input);
}

void WebSocketPeer::Send(std::string_view text) {
    if (!IsOpen()) return;
    frames.Send(text);
    Flush();
}

void WebSocketPeer::Close() {
    isClosed = true;
    // Only the traffic ends here. The descriptor stays open as long as the peer holds it, so its
    // number can't pass to another connection meanwhile.
    if (socket) ::shutdown(*socket, SHUT_RDWR);
}

pollfd WebSocketPeer::Wanted() const {
    // An idle socket is nearly always writable, so asking for POLLOUT with nothing to send would
    // make each poll return at once.
    return {.fd = *socket, .events = static_cast<short>(frames.output.empty() ? POLLIN : POLLIN | POLLOUT)};
}

void WebSocketPeer::Pump() {
    char piece[16384];
    const ssize_t count = ::recv(*socket, piece, sizeof piece, 0);
    if (count == 0 || (count < 0 && errno != EAGAIN && errno != EINTR)) return Close();
    // With nothing to read, -1 becomes an empty delivery, which still flushes. That is how waiting
    // output leaves after a POLLOUT.
    Deliver({piece, static_cast<std::size_t>(std::max<ssize_t>(count, 0))});
}

void WebSocketPeer::Deliver(std::string_view bytes) {
    for (const std::string& text : frames.Receive(bytes)) {
        // A handler may close the peer, and the texts left from the same read are then dropped.
        if (onMessage && !isClosed) onMessage(text);
    }
    Flush();
}

void WebSocketPeer::Flush() {
    constexpr std::size_t largestBacklog = 4 * WebSocketFrames::largestMessage;
    if (!socket || frames.output.empty()) return;
    // Without MSG_NOSIGNAL, writing to a connection that the client has closed would raise SIGPIPE
    // and by default end the process.
    const ssize_t count = ::send(*socket, frames.output.data(), frames.output.size(), MSG_NOSIGNAL);
    if (count < 0 && errno != EAGAIN && errno != EINTR) Close();
    if (count > 0) frames.output.erase(0, static_cast<std::size_t>(count));
    // Checked after the send, so that a close reply gets its chance to go out first. The backlog
    // may reach 4 * 1,000,000 bytes.
    if (frames.output.size() > largestBacklog || frames.HasEnded()) Close();
}

} // namespace engine
