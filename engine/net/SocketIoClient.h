#pragma once
#include "engine/core/Event.h"
#include "engine/data/Json.h"
#include "engine/net/Http.h"

#include <map>
#include <memory>

namespace engine {

struct SocketIoOptions {
    enum class Transport {
        PollingFirst, // moves on to a WebSocket if the server offers one
        WebSocket
    };

    std::string url; // http, https, ws or wss; only scheme, host and port count
    OrderedMap<std::string, std::string> query;
    HttpHeaders headers; // go with every request
    Json auth;           // the payload of the connection, if any
    Transport transport = Transport::PollingFirst;

    // Real seconds
    double connectTimeout = 20;
    double firstRetryDelay = 1; // doubles with each failure
    double longestRetryDelay = 5;
    double retryJitter = 0.5; // the fraction by which a delay may be shorter or longer
};

/// Hears the events of a Socket.IO server (engine protocol 4, path "/socket.io", main namespace). It connects again
/// after every loss, but not when the server refuses it or sends it away. The connection has a thread of its own;
/// listeners are called at the start of a frame, and may disconnect or destroy the client.
///
/// Virtual time stands still during an attempt to connect, and a frame sees all that had arrived when it began.
///
///     SocketIoClient chat({.url = server, .auth = Json::Object({{"token", token}})});
///     chat.On("newMessage").Add(this, [](const Json& arguments) { Show(arguments[0]); });
///     chat.Connect();
class SocketIoClient : public Watched {
public:
    /// Throws `std::invalid_argument` for an address or a header that can't be sent.
    explicit SocketIoClient(SocketIoOptions options);
    ~SocketIoClient();

    /// Doesn't wait. Does nothing while it is connected or trying to.
    void Connect();
    /// Also ends the attempts. Events that were not delivered yet are dropped.
    void Disconnect();
    bool IsConnected() const { return isConnected; }

    /// Posted with the list of the event's arguments.
    Event<const Json&>& On(const std::string& name) { return events[name]; }
    Event<> onConnected;
    Event<> onDisconnected;
    /// The server sends the client away, or a poll is answered with 401 or 403: the login may be void.
    Event<> onRefused;

private:
    class Worker;

    void Deliver();
    void SetConnected(bool value);

    SocketIoOptions options;
    std::map<std::string, Event<const Json&>> events;
    std::shared_ptr<Worker> worker;
    bool isConnected = false;
};

} // namespace engine
