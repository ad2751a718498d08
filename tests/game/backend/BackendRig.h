#pragma once
#include "engine/assets/Classes.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/net/HttpServer.h"
#include "game/account/LoginSavedData.h"
#include "game/backend/core/APIManager.h"

#include <map>
#include <string>
#include <vector>

/// A client with a server that answers what the test says and keeps what it was asked.
///
///     BackendRig rig(R"({"data": {"id": 7}})");
///     auto info = rig.Wait(API::APIGame->GetMyInfo({}));
///     EXPECT_EQ(rig.Last(), "GET /v1/my/info");
struct BackendRig {
    explicit BackendRig(std::string body = "{}", int status = 200) {
        answer.body = std::move(body);
        answer.status = status;
        game::AddBackendClasses(*engine::classes);
        game::APIManager::Config().UseServer(server.Url());
        LogIn("t0ken");
    }
    ~BackendRig() { engine::Log::SetSink(formerSink); }

    void LogIn(const std::string& accessToken) { game::LoginSavedDataHerlper::SavedData({.accessToken = accessToken}); }

    /// Runs frames until the task has ended.
    template <class T>
    T Wait(const engine::Task<T>& task) {
        for (int frame = 0; frame < 1000 && task.IsRunning(); frame++) app.GetLoop().RunFrame(0.1);
        return task.Result();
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

    engine::App app{{.virtualTime = true}};
    std::string log; // whatever was logged
    engine::Log::Sink formerSink =
        engine::Log::SetSink([this](engine::Log::Level, std::string_view line) { log.append(line) += "\n"; });
    engine::HttpServer::Answer answer;
    /// Of single paths, "/v1/my/info", with or without their query; the others get the answer's own.
    std::map<std::string, std::string> bodies;
    std::vector<engine::HttpRequest> requests;
    std::function<void()> onRequest = [] {}; // on the server's thread, before it answers
    engine::HttpServer server{[this](const engine::HttpRequest& request) {
        requests.push_back(request);
        onRequest();
        auto body = bodies.find(request.url);
        if (body == bodies.end()) body = bodies.find(request.url.substr(0, request.url.find('?')));
        engine::HttpServer::Answer given = answer;
        if (body != bodies.end()) given.body = body->second;
        return given;
    }};
};
