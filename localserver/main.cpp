#include "engine/data/Numbers.h"
#include "localserver/LocalServer.h"
#include "localserver/Rooms.h"

#include <csignal>
#include <string_view>

namespace {

constexpr const char* usage =
    R"(nimbara-server                           a game server to play against: nimbara --server URL
nimbara-server --port N                  listen there instead of 8137
nimbara-server --folder DIR              keep the saved game there; without one it is gone when the server ends
nimbara-server --listen ADDRESS          let other machines in: this one's IPv4 address, or 0.0.0.0 for all it has
nimbara-server --allow-developer-code    with --listen: every player may hand out items
nimbara-server --allow-test-store        with --listen: every player may buy without paying
)";

/// None when something was asked for that doesn't exist.
std::optional<localserver::ServerOptions> ReadOptions(int argc, char** argv) {
    localserver::ServerOptions options{.port = 8137};
    if (const char* key = std::getenv("NIMBARA_SERVER_KEY")) options.matchServerKey = key;
    for (int i = 1; i < argc; i++) {
        std::string_view option = argv[i];
        bool hasValue = i + 1 < argc && *argv[i + 1];
        if (option == "--allow-developer-code") {
            options.allowDeveloperCode = true;
        } else if (option == "--allow-test-store") {
            options.allowTestStore = true;
        } else if (option == "--folder" && hasValue) {
            options.folder = argv[++i];
        } else if (option == "--listen" && hasValue) {
            options.address = argv[++i];
        } else if (option == "--port" && hasValue) {
            options.port = engine::ParseNumber<int>(argv[++i]).value_or(-1);
            if (options.port < 0 || options.port > 65535) return std::nullopt;
        } else {
            return std::nullopt;
        }
    }
    return options;
}

} // namespace

int main(int argc, char** argv) {
    if (argc == 2 && std::string_view(argv[1]) == "--help") {
        fmt::print(usage);
        return 0;
    }
    auto options = ReadOptions(argc, argv);
    if (!options) {
        fmt::print(stderr, usage);
        return 2;
    }

    options->rooms = std::make_shared<localserver::ProcessRooms>(options->folder);

    // Blocked before the server's thread starts, so that only `sigwait` gets them.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);
    try {
        localserver::LocalServer server(*options);
        if (!server.Notice().empty()) fmt::print(stderr, "{}\n", server.Notice());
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
