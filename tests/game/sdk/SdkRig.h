#pragma once
#include "game/core/time/ExtensionTime.h"
#include "game/sdk/KovexID.h"
#include "game/sdk/KovexSDK.h"
#include "game/sdk/KovexSdkSettings.h"
#include "tests/game/backend/BackendRig.h"

/// A game whose maker's services answer what the test says. What has no answer is refused. Whose token it is tells the
/// token itself.
///
///     SdkRig rig;
///     rig.SignIn("ann");
///     EXPECT_EQ(rig.Asked("/api/auth/revoke-token").size(), 0);
struct SdkRig : BackendRig, engine::Watched {
    SdkRig() : BackendRig("", 404) {
        game::AddSdkClasses(*engine::classes);
        game::KovexSdkSettings::Instance().UseServer(server.Url());
        game::kovexID->Init();
        onRequest = [this] {
            constexpr const char* profilePath = "/mpc/v1/user/profile";
            const engine::HttpRequest& asked = requests.back();
            if (asked.Path() == profilePath) answers[profilePath] = ProfileFor(*asked.headers.Find("Authorization"));
        };
    }

    void Answer(const std::string& path, std::string body, int status = 200) {
        BackendRig::Answer(path, std::move(body), status);
    }

    /// An account's tokens, "NAME-access" and "NAME-refresh", as the service gives them.
    std::shared_ptr<game::TokenData> TokensOf(const std::string& name, std::int64_t hours = 24) {
        game::TokenData tokens;
        tokens.access_token = name + "-access";
        tokens.expires_in = game::ExtensionTime::GetUtcNowTimestamp() + hours * 3600;
        tokens.refresh_token = name + "-refresh";
        tokens.refresh_expires_in = game::ExtensionTime::GetUtcNowTimestamp() + 30 * 24 * 3600;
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

private:
    static engine::HttpServer::Answer ProfileFor(std::string_view authorization) {
        std::string name(authorization.substr(7, authorization.find('-') - 7)); // behind "Bearer "
        if (name == "banned") return {{.status = 403}};
        return {{.body = R"({"userId":")" + name + R"("})"}};
    }
};
