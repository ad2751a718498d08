#pragma once
#include "engine/assets/Classes.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/BackendRequestException.h"
#include "game/backend/core/LoginSavedData.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/DungeonPlayDataModel.h"
#include "game/sdk/KovexSDK.h"
#include "game/sdk/KovexSdkSettings.h"
#include "localserver/LocalServer.h"
#include "tests/AppRig.h"

#include <string>

/// A client and the local game server, both on one virtual clock.
///
///     ServerRig rig;
///     rig.LogIn();
///     auto info = rig.Wait(API::APIGame->GetMyInfo({}));
struct ServerRig : AppRig {
    explicit ServerRig(localserver::ServerOptions options = {}) : server(OnThisClock(std::move(options))) {
        game::AddBackendClasses(*engine::classes);
        game::AddSdkClasses(*engine::classes);
        game::APIManager::Config().UseServer(server.Url());
        game::KovexSdkSettings::Instance().UseServer(server.Url());
    }

    /// As a guest; the same one for the same name.
    game::DataMyInfo LogIn(const std::string& guest = "phone") {
        auto tokens = Wait(game::API::APIGame->LoginAsGuest(guest));
        game::LoginSavedDataHerlper::SavedData({.accessToken = tokens->access_token});
        return Info();
    }
    game::DataMyInfo Info() { return *Wait(game::API::APIGame->GetMyInfo({})); }

    /// The dungeon that players begin with.
    int FirstChapter() {
        auto dungeons = Wait(game::API::APIGame->FetchDungeons())->DungeonConfigs;
        return std::ranges::find_if(dungeons, &game::DungeonDataModel::IsListingOnUI)->ID;
    }

    /// The status that a request fails with; 200 when it doesn't.
    template <class T>
    int StatusOf(const engine::Task<T>& task) {
        try {
            Wait(task);
            return 200;
        } catch (const game::BackendRequestException& failure) {
            return failure.statusCode;
        }
    }

    localserver::LocalServer server;

private:
    localserver::ServerOptions OnThisClock(localserver::ServerOptions options) {
        options.stallInGameTime = options.isQuick = true;
        options.clock = &app.GetClock();
        return options;
    }
};
