#pragma once
#include "engine/assets/Classes.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/net/HttpServer.h"
#include "game/sdk/KovexID.h"
#include "game/sdk/KovexSDK.h"
#include "game/sdk/KovexSdkSettings.h"

#include <map>
#include <string>
#include <vector>

/// A game whose maker's services answer what the test says, each path for itself, and keep what they were asked.
/// What has no answer is refused. Whose token it is tells the token itself.
///
///     SdkRig rig;
///     rig.SignIn("ann");
///     EXPECT_EQ(rig.Asked("/api/auth/revoke-token").size(), 0);
struct SdkRig {
    SdkRig() {
        game::AddSdkClasses(*engine::classes);
        game::KovexSdkSettings::Instance().UseServer(server.Url());
        game::kovexID->Init();
    }
    ~SdkRig() { engine::Log::SetSink(formerSink); }

    void Answer(const std::string& path, std::string body, int status = 200) {
        server.Between([&] { answers[path] = {{.status = status, .body = std::move(body)}}; });
    }

    /// Runs frames until the task has ended.
    template <class T>
    T Wait(const engine::Task<T>& task) {
        for (int frame = 0; frame < 1000 && task.IsRunning(); frame++) app.GetLoop().RunFrame(0.1);
        return task.Result();
    }
    void Run(int frames = 10) {
        for (int frame = 0; frame < frames; frame++) app.GetLoop().RunFrame(0.1);
    }

    std::int64_t Now() {
        auto now = app.GetClock().UtcNow().time_since_epoch();
        return std::chrono::duration_cast<std::chrono::seconds>(now).count();
    }
    /// An account's tokens, "NAME-access" and "NAME-refresh", as the service gives them.
    std::shared_ptr<game::TokenData> TokensOf(const std::string& name, std::int64_t hours = 24) {
        game::TokenData tokens;
        tokens.access_token = name + "-access";
        tokens.expires_in = Now() + hours * 3600;
        tokens.refresh_token = name + "-refresh";
        tokens.refresh_expires_in = Now() + 30 * 24 * 3600;
        return std::make_shared<game::TokenData>(tokens);
    }
    void SignIn(const std::string& name) { Wait(game::kovexID->SetToken(TokensOf(name))); }
    /// The id of who is signed in.
    std::string Who() {
        auto profile = game::kovexID->UserProfile();
        return profile ? profile->userId : "nobody";
    }

    /// The bodies of all requests to a path.
    std::vector<std::string> Asked(std::string_view path) {
        std::vector<std::string> bodies;
        for (auto& request : requests) {
            if (request.Path() == path) bodies.push_back(request.body);
        }
        return bodies;
    }

    engine::App app{{.virtualTime = true}};
    std::string log; // whatever was logged
    engine::Log::Sink formerSink =
        engine::Log::SetSink([this](engine::Log::Level, std::string_view line) { log.append(line) += "\n"; });
    std::map<std::string, engine::HttpServer::Answer, std::less<>> answers;
    std::vector<engine::HttpRequest> requests;
    engine::HttpServer server{[this](const engine::HttpRequest& request) {
        requests.push_back(request);
        if (request.Path() == "/mpc/v1/user/profile") return ProfileFor(*request.headers.Find("Authorization"));
        auto answer = answers.find(request.Path());
        return answer == answers.end() ? engine::HttpServer::Answer{{.status = 404}} : answer->second;
    }};

private:
    static engine::HttpServer::Answer ProfileFor(std::string_view authorization) {
        std::string name(authorization.substr(7, authorization.find('-') - 7)); // behind "Bearer "
        if (name == "banned") return {{.status = 403}};
        return {{.body = R"({"userId":")" + name + R"("})"}};
    }
};
