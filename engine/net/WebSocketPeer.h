#pragma once
#include "engine/device/Descriptor.h"
#include "engine/net/HttpServer.h"
#include "engine/net/WebSocketFrames.h"

#include <optional>
#include <poll.h>

namespace engine {

/// A client's WebSocket on an `HttpServer`, which keeps it until either side closes it. Only for the server's thread.
///
///     HttpServer::Answer answer = WebSocketPeer::Accept(request);
///     if (auto* peer = answer.webSocket.get()) peer->onMessage = [peer](std::string_view text) { peer->Send(text); };
///     return answer;
class WebSocketPeer {
public:
    /// The answer to an opening handshake, with the peer in it; status 400 for every other request.
    static HttpServer::Answer Accept(const HttpRequest& request);

    std::function<void(std::string_view text)> onMessage;
    std::function<void()> onTick; // about once in a real second, for pings and time-outs

    /// Writes at once what the socket takes, and the rest later. A client that stops reading is cut off.
    void Send(std::string_view text);
    void Close();
    bool IsOpen() const { return !isClosed && !frames.HasEnded(); }

    // For the server
    /// `head` is the answer to the handshake, `input` what the client has sent behind its request.
    void TakeOver(Descriptor connection, const std::string& head, std::string_view input);
    pollfd Wanted() const;
    void Pump();

private:
    void Deliver(std::string_view bytes);
    void Flush();

    std::optional<Descriptor> socket;
    WebSocketFrames frames{WebSocketFrames::Side::Server};
    bool isClosed = false;
};

} // namespace engine
