#pragma once
#include "engine/net/Http.h"

#include <functional>
#include <memory>

namespace engine {

/// A small HTTP/1.1 server that only this machine can reach. Serves from construction to destruction.
/// Handlers run one after another on the server's own thread, never in parallel.
/// No app is current there: hand over what they need.
class HttpServer {
public:
    struct Answer : HttpResponse {
        double stall = 0;  // seconds until the answer is sent; other connections go on meanwhile
        bool drop = false; // closes the connection instead of answering
    };
    using Handler = std::function<Answer(const HttpRequest&)>;

    struct Options {
        int port = 0; // 0: any free one
        std::size_t largestBody = 16 * 1024 * 1024;
        bool stallInGameTime = false; // for clients on a virtual clock: they wait, the server answers at once
    };

    /// Throws `std::system_error` when the port is taken. A handler that throws is answered with status 500.
    explicit HttpServer(Handler handler);
    HttpServer(Handler handler, Options options);
    ~HttpServer();

    int Port() const;
    std::string Url() const; // "http://127.0.0.1:PORT/"

    /// Runs `work` on the server's thread between two requests and waits for it, so that a test can look at or
    /// change what the handlers use.
    void Between(const std::function<void()>& work);

    /// The first port from `first` to `last` that could be opened now, 0 when none could.
    static int FindFreePort(int first, int last);

private:
    class Worker;
    std::unique_ptr<Worker> worker;
};

} // namespace engine
