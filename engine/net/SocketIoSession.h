#pragma once
#include "engine/net/SocketIoClient.h"

#include <chrono>
#include <curl/curl.h>
#include <deque>

namespace engine {

/// One connection of a `SocketIoClient`, from its first request to its end. Lives on the client's thread, and never
/// waits.
class SocketIoSession {
public:
    using Time = std::chrono::steady_clock::time_point;
    static Time In(double seconds);

    /// The connection is gone, and another attempt should follow.
    struct Lost : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    /// The server doesn't accept the headers' login.
    struct Refused : Lost {
        using Lost::Lost;
    };

    /// `options.url` is an origin.
    SocketIoSession(CURLM* multi, const SocketIoOptions& options);
    ~SocketIoSession();

    /// Sends and reads what it can. Throws `Lost`; the events that came before are still to be taken.
    void Pump();
    /// Each is a list of its name and its arguments.
    std::vector<Json> TakeEvents() { return std::exchange(events, {}); }
    /// Tells the server, if that needs no waiting.
    void Leave();

    bool IsConnected() const { return isConnected; }
    /// Connected, and on the transport that it will stay on.
    bool IsSettled() const { return isConnected && (stage == Stage::Upgraded || !socket); }
    bool IsSentAway() const { return isSentAway; }
    /// What to wait for beside the transfers of the multi handle.
    std::optional<curl_waitfd> Wanted() const;

private:
    class Request;
    class Socket;
    enum class Stage { Polling, Pausing, Upgraded };

    std::string PathFor(std::string_view transport) const;
    void Poll();
    void PumpSocket();
    void Handle(std::string_view packet);
    void Open(const Json& handshake);
    void TakeEvent(std::string_view text);

    CURLM* multi;
    const SocketIoOptions& options;
    std::unique_ptr<Request> get, post; // one of each at most: the server ends a session that sends a second
    std::unique_ptr<Socket> socket;
    Stage stage = Stage::Polling;
    std::string sid;
    std::deque<std::string> outbox;
    std::vector<Json> events;
    double longestSilence = 0; // seconds
    Time deadline;
    Time upgradeDeadline;
    bool isConnected = false;
    bool isSentAway = false;
};

} // namespace engine
