#include "localserver/LocalServer.h"

#include "engine/core/Random.h"
#include "localserver/Rooms.h"
#include "localserver/Routes.h"

using namespace engine;

namespace localserver {
namespace {

constexpr std::size_t largestRequest = 256 * 1024; // bytes of a body; batches of analytics are the largest

void EmptyLists(Json& value) {
    if (value.IsList()) value.Items().clear();
    if (!value.IsObject()) return;
    for (auto& [key, member] : value.Fields()) EmptyLists(member);
}

} // namespace

LocalServer::LocalServer() : LocalServer(Options{}) {}

LocalServer::LocalServer(Options given)
    : options(std::move(given)), http([this](const HttpRequest& request) { return Handle(request); },
                                      {.address = options.address,
                                       .port = options.port,
                                       .largestBody = largestRequest,
                                       .stallInGameTime = options.stallInGameTime}) {
    if (options.rooms) http.Between([this] { options.rooms->backendUrl = Url(); });
    // A saved game is opened at once, so that whoever starts the server learns what is wrong with it.
    if (!options.folder.empty()) http.Between([this] { notice = GetWorld().Notice(); });
}

LocalServer::~LocalServer() {
    http.Between([this] { world.reset(); });
}

World& LocalServer::GetWorld() {
    if (!world) world = std::make_unique<World>(options);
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

HttpServer::Answer LocalServer::Ask(const HttpRequest& request) {
    Answer answer;
    http.Between([&] { answer = Handle(request); });
    return answer;
}

void LocalServer::Between(const std::function<void(World&)>& work) {
    http.Between([&] { GetWorld().Transact([&] { work(*world); }); });
}

HttpServer::Answer LocalServer::Handle(const HttpRequest& request) {
    if (watcher) watcher(request);
    Trouble trouble;
    for (auto& [path, wanted] : troubles) {
        if (request.url.starts_with(path)) trouble = wanted;
    }
    if (trouble.isUnreachable) trouble = {.status = 503, .drops = true};
    Answer answer =
        trouble.status ? Refused(trouble.status, "The server was told to fail") : Answering(GetWorld(), request);
    if (trouble.isNoJson) answer.body = "<html>Come back later</html>";
    if (trouble.hasEmptyLists && answer.body.starts_with('{')) {
        Json body = Json::Parse(answer.body);
        EmptyLists(body);
        answer.body = body.Dump();
    }
    answer.stall += trouble.delay;
    if (trouble.jitter > 0) answer.stall += Random::Range(0.0f, static_cast<float>(trouble.jitter));
    answer.drop = trouble.drops;
    return answer;
}

} // namespace localserver
