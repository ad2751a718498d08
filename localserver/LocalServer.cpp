#include "localserver/LocalServer.h"

#include "localserver/Routes.h"

using namespace engine;

namespace localserver {
namespace {

/// Another app's clock.
class SharedClock final : public Clock {
public:
    explicit SharedClock(const Clock& clock) : clock(clock) {}
    Utc UtcNow() const override { return clock.UtcNow(); }
    std::chrono::microseconds Uptime() const override { return clock.Uptime(); }
    std::chrono::seconds LocalOffset(Utc moment) const override { return clock.LocalOffset(moment); }

private:
    const Clock& clock;
};

} // namespace

LocalServer::LocalServer() : LocalServer(Options{}) {}

LocalServer::LocalServer(Options given)
    : options(std::move(given)), http([this](const HttpRequest& request) { return Handle(request); },
                                      {.port = options.port, .stallInGameTime = options.stallInGameTime}) {}

LocalServer::~LocalServer() {
    http.Between([this] { world.reset(); });
}

World& LocalServer::GetWorld() {
    if (!world) {
        auto clock = options.clock ? std::make_unique<SharedClock>(*options.clock) : nullptr;
        world = std::make_unique<World>(options.folder, std::move(clock));
    }
    return *world;
}

void LocalServer::Disturb(const std::string& path, Trouble trouble) {
    http.Between([&] { troubles.emplace_back("/" + path, trouble); });
}

void LocalServer::Recover() {
    http.Between([&] { troubles.clear(); });
}

void LocalServer::Watch(std::function<void(const HttpRequest&)> newWatcher) {
    http.Between([&] { watcher = std::move(newWatcher); });
}

void LocalServer::Between(const std::function<void(World&)>& work) {
    http.Between([&] {
        work(GetWorld());
        GetWorld().Save();
    });
}

HttpServer::Answer LocalServer::Handle(const HttpRequest& request) {
    if (watcher) watcher(request);
    Trouble trouble;
    for (auto& [path, wanted] : troubles) {
        if (request.url.starts_with(path)) trouble = wanted;
    }
    Answer answer;
    if (trouble.status) {
        answer = Refused(trouble.status, "The server was told to fail");
    } else {
        answer = Answering(GetWorld(), request);
        GetWorld().Save();
    }
    if (trouble.isNoJson) answer.body = "<html>Come back later</html>";
    answer.stall = trouble.delay;
    answer.drop = trouble.drops;
    return answer;
}

} // namespace localserver
