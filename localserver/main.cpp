#include "engine/data/Numbers.h"
#include "localserver/LocalServer.h"

#include <csignal>
#include <string_view>

constexpr const char* usage = R"(nimbara-server                 a game server to play against: nimbara --server URL
nimbara-server --port N        listen there instead of 8137
nimbara-server --folder DIR    keep all accounts there; without one they are gone when the server ends
)";

int main(int argc, char** argv) {
    localserver::LocalServer::Options options{.port = 8137};
    for (int i = 1; i < argc; i += 2) {
        std::string_view option = argv[i];
        std::string_view value = i + 1 < argc ? argv[i + 1] : "";
        auto port = engine::ParseNumber<int>(value);
        if (option == "--port" && port) {
            options.port = *port;
        } else if (option == "--folder" && !value.empty()) {
            options.folder = value;
        } else {
            fmt::print(stderr, usage);
            return 2;
        }
    }

    // Blocked before the server's thread starts, so that only `sigwait` gets them.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);
    try {
        localserver::LocalServer server(options);
        fmt::print("{}\n", server.Url());
        std::fflush(stdout);
        int signal = 0;
        sigwait(&ends, &signal);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
    return 0;
}
