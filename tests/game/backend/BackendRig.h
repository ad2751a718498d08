#pragma once
#include "engine/assets/Classes.h"
#include "engine/net/HttpServer.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/LoginSavedData.h"
#include "tests/AppRig.h"

#include <map>
#include <string>
#include <vector>

/// A client with a server that answers what the test says and keeps what it was asked.
///
///     BackendRig rig(R"({"data": {"id": 7}})");
///     auto info = rig.Wait(API::APIGame->GetMyInfo({}));
///     EXPECT_EQ(rig.Last(), "GET /v1/my/info");
struct BackendRig : AppRig {
    explicit BackendRig(std::string body = R"({"status": true})", int status = 200)
        : answer{{.status = status, .body = std::move(body)}} {
        game::AddBackendClasses(*engine::classes);
        game::APIManager::Config().UseServer(server.Url());
        LogIn("t0ken");
    }

    void LogIn(const std::string& accessToken) { game::LoginSavedDataHerlper::SavedData({.accessToken = accessToken}); }

    /// From now on, this path ("/v1/my/info", with or without its query) has an answer of its own. Without a status of
    /// its own, it fails when `answer` does.
    void Answer(const std::string& path, std::string body, int status = 0) {
        server.Between([&] { answers[path] = {{.status = status, .body = std::move(body)}}; });
    }

    /// How often a path was asked for.
    std::ptrdiff_t Count(std::string_view path) const {
        return std::ranges::count_if(requests, [&](auto& request) { return request.url.starts_with(path); });
    }

    /// "POST /v1/path {body}" of the last request.
    std::string Last() const {
        if (requests.empty()) return "";
        const engine::HttpRequest& last = requests.back();
        return last.method + " " + last.url + (last.body.empty() ? "" : " ") + last.body;
    }

    engine::HttpServer::Answer answer; // of all other paths
    std::map<std::string, engine::HttpServer::Answer, std::less<>> answers;
    std::vector<engine::HttpRequest> requests;
    std::function<void()> onRequest = [] {}; // on the server's thread, before it answers
    std::function<engine::HttpServer::Answer(const engine::HttpRequest&)> onChat = [](const engine::HttpRequest&) {
        return engine::HttpServer::Answer{{.status = 404}};
    };
    engine::HttpServer server{[this](const engine::HttpRequest& request) {
        // The chat connects from a thread of its own, also while the test reads `requests`.
        if (request.Path() == "/socket.io/") return onChat(request);
        requests.push_back(request);
        onRequest();
        auto own = answers.find(request.url);
        if (own == answers.end()) own = answers.find(request.Path());
        if (own == answers.end()) return answer;
        engine::HttpServer::Answer given = own->second;
        if (given.status == 0) given.status = answer.status;
        return given;
    }};
};
