#pragma once
#include "localserver/Answer.h"

#include <chrono>
#include <memory>

namespace localserver {

/// The server's end of one Socket.IO connection (engine protocol 4, main namespace), over polling or a WebSocket. It
/// only sends events. Polls are never held: an empty one is answered after a short stall.
class SocketIoLine : public std::enable_shared_from_this<SocketIoLine> {
public:
    /// The client is admitted when the payload of its connection repeats this `authorization`.
    explicit SocketIoLine(std::string authorization);
    ~SocketIoLine();

    const std::string sid;
    std::function<void()> onTick; // about once in a real second, while it has a WebSocket

    /// Answers a request for "/socket.io/": the one that opens the line, or one with its `sid`.
    Answer Serve(const engine::HttpRequest& request);
    /// Dropped unless the client is connected.
    void Emit(std::string_view event, const engine::Json& argument);

    bool IsConnected() const { return isAdmitted && !HasEnded(); }
    /// The client has left, was cut off, or has been silent for too long.
    bool HasEnded() const;

private:
    using Clock = std::chrono::steady_clock;

    Answer Poll();
    Answer OpenWebSocket(const engine::HttpRequest& request);
    std::string Handshake() const;
    void Receive(std::string_view packet);
    void Admit(std::string_view payload);
    void Tick();
    void PingIfDue();
    void Send(std::string packet);

    std::string authorization;
    std::shared_ptr<engine::WebSocketPeer> socket;
    std::vector<std::string> outbox; // waits for a poll, or for the upgrade
    Clock::time_point lastHeard = Clock::now();
    Clock::time_point lastPing = Clock::now();
    bool isUpgraded = false;
    bool isAdmitted = false;
    bool isClosed = false;
};

} // namespace localserver
