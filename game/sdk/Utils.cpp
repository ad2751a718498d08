/*
 * Waits for the link by which a browser or another app answers the game, and splits its query into
 * keys and values. Links arrive through deepLinks->onActivated; for a localhost address, a small
 * HTTP server turns browser requests into such links, so both ways end in the same handler.
 * NextLink listens before the server starts, so no early request is missed.
 */
#include "game/sdk/Utils.h"

#include "engine/core/Inbox.h"
#include "engine/core/Log.h"
#include "engine/core/Watched.h"
#include "engine/data/Numbers.h"
#include "engine/device/DeepLinks.h"
#include "engine/net/HttpServer.h"

#include <memory>

namespace game {
namespace {

constexpr std::string_view localhost = "http://localhost:";

/// Links are heard as long as it lives.
struct Listener : engine::Watched, std::enable_shared_from_this<Listener> {};

engine::Task<LinkQuery> NextLink(Listener& listener, const std::string& startWith) {
    engine::Completion<LinkQuery> arrival;
    engine::deepLinks->onActivated.Add(&listener, [arrival, startWith](const std::string& link) {
        // Cut before the query, which may carry codes that don't belong in the log.
        engine::Log::Info("The game was opened by {}", link.substr(0, link.find_first_of("?#")));
        if (link.starts_with(startWith)) arrival.Set(sdk::Utils::QueryOf(link));
    });
    return arrival.Result();
}

/// Makes links of the requests that the browser sends to this address.
std::unique_ptr<engine::HttpServer> ServeBrowser(const std::string& address) {
    std::string port = address.substr(localhost.size(), address.find('/', localhost.size()) - localhost.size());
    engine::Inbox& inbox = engine::App::Current().GetInbox();
    auto receive = [address, port, &inbox](const engine::HttpRequest& request) {
        std::string link = fmt::format("{}{}{}", localhost, port, request.url);
        // Posted to the inbox instead of activated in the server's callback. Other requests, such
        // as for an icon, get the same answer but make no link.
        if (link.starts_with(address)) inbox.Post([link] { engine::deepLinks->Activate(link); });
        return engine::HttpServer::Answer{{.headers = {{"Content-Type", "text/plain"}}, .body = "Go back to your app"}};
    };
    return std::make_unique<engine::HttpServer>(
        receive, engine::HttpServer::Options{.port = engine::ParseNumber<int>(port).value_or(0)});
}

} // namespace

engine::Task<LinkQuery> sdk::Utils::WaitDeepLinkQueryCallback(std::string startWith, engine::CancelToken cancel) {
    auto listener = std::make_shared<Listener>();
    engine::Task<LinkQuery> link = NextLink(*listener, startWith);
    std::unique_ptr<engine::HttpServer> server;
    if (startWith.starts_with(localhost)) server = ServeBrowser(startWith);
    // Awaited here so that listener and server, locals of this coroutine, last until the link
    // comes or the wait is cancelled.
    co_return co_await link.Within(cancel);
}

LinkQuery sdk::Utils::QueryOf(std::string_view link) {
    link = link.substr(0, link.find('#'));
    // Without a "?" rfind gives npos, and adding 1 wraps to 0, so the whole text is read as a
    // query.
    link.remove_prefix(link.rfind('?') + 1);
    LinkQuery query;
    while (!link.empty()) {
        std::string_view part = link.substr(0, link.find('&'));
        // The last part has no "&" after it, so the length is capped.
        link.remove_prefix(std::min(part.size() + 1, link.size()));
        std::size_t equals = part.find('=');
        if (equals == part.npos) continue;
        std::string_view value = part.substr(equals + 1);
        // Codes may end in "=", but one in the middle says that this is no single value.
        std::string_view unpadded = value.substr(0, value.find_last_not_of('=') + 1);
        // "a=b==" keeps "b==", while "a=b=c" is left out.
        if (unpadded.find('=') == unpadded.npos) query[part.substr(0, equals)] = std::string(value);
    }
    return query;
}

} // namespace game
