#pragma once
#include "engine/net/HttpServer.h"
#include "localserver/ServerOptions.h"

#include <functional>
#include <memory>
#include <string>

namespace localserver {

class World;

/// A way for requests to fail.
struct Trouble {
    int status = 0;             // instead of doing what was asked
    bool isNoJson = false;      // the answer is a page of text
    bool hasEmptyLists = false; // the request is done, but every list in its answer is empty
    double delay = 0;           // seconds until the answer comes
    double jitter = 0;          // up to so many seconds more, so that answers overtake each other
    bool drops = false;         // the request is done, but the connection closes without an answer
    bool isUnreachable = false; // the connection closes, and nothing is done

    bool operator==(const Trouble&) const = default;
};

/// The game server that comes with the game. It speaks the same protocol as a real one and checks what that would:
/// tokens, signatures, prices, possession, limits. `docs/localserver.md` shows how requests and offers are added.
class LocalServer {
public:
    using Options = ServerOptions;

    LocalServer();
    /// Throws when the port is taken, another program uses the folder, or its saved game is of another version.
    explicit LocalServer(Options options);
    ~LocalServer();

    std::string Url() const { return http.Url(); }
    /// For the player, when the start found the saved game damaged; otherwise empty.
    const std::string& Notice() const { return notice; }

    /// From now on, requests whose path begins so ("v1/shop") fail like this.
    void Disturb(const std::string& path, Trouble trouble);
    void Recover();
    /// From now on tells `watcher` of every request before it is answered, on the server's thread.
    void Watch(std::function<void(const engine::HttpRequest&)> watcher);

    /// Answers without the network.
    engine::HttpServer::Answer Ask(const engine::HttpRequest& request);
    /// Runs `work` as a transaction between two requests, so that a test can look at records or change them.
    void Between(const std::function<void(World&)>& work);

private:
    World& GetWorld();
    engine::HttpServer::Answer Handle(const engine::HttpRequest& request);

    Options options;
    std::string notice;
    std::vector<std::pair<std::string, Trouble>> troubles;
    std::function<void(const engine::HttpRequest&)> watcher;
    std::unique_ptr<World> world; // only touched on the thread of `http`
    engine::HttpServer http;
};

} // namespace localserver
