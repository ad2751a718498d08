#pragma once
#include "engine/core/Clock.h"
#include "engine/net/HttpServer.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

namespace localserver {

class World;

/// A way for requests to fail.
struct Trouble {
    int status = 0;        // instead of doing what was asked
    bool isNoJson = false; // the answer is a page of text
    double delay = 0;      // seconds until the answer comes
    bool drops = false;    // the request is done, but the connection closes without an answer
};

/// The game server that comes with the game. It speaks the same protocol as a real one and checks what that would:
/// tokens, signatures, prices, possession, limits. `docs/localserver.md` shows how requests and offers are added.
class LocalServer {
public:
    struct Options {
        std::filesystem::path folder; // keeps all accounts; empty: they are gone with the server
        int port = 0;                 // 0: any free one
        bool stallInGameTime = false; // for clients on a virtual clock
        /// None: the device's. Must outlive the server, and is read from another thread.
        const engine::Clock* clock = nullptr;
    };

    LocalServer();
    explicit LocalServer(Options options);
    ~LocalServer();

    std::string Url() const { return http.Url(); }

    /// From now on, requests whose path begins so ("v1/shop") fail like this.
    void Disturb(const std::string& path, Trouble trouble);
    void Recover();
    /// From now on tells `watcher` of every request before it is answered, on the server's thread.
    void Watch(std::function<void(const engine::HttpRequest&)> watcher);

    /// Runs `work` between two requests, so that a test can look at the accounts or change them.
    void Between(const std::function<void(World&)>& work);

private:
    World& GetWorld();
    engine::HttpServer::Answer Handle(const engine::HttpRequest& request);

    Options options;
    std::vector<std::pair<std::string, Trouble>> troubles;
    std::function<void(const engine::HttpRequest&)> watcher;
    std::unique_ptr<World> world; // only touched on the thread of `http`
    engine::HttpServer http;
};

} // namespace localserver
