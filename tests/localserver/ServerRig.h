#pragma once
#include "engine/assets/Classes.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/VirtualClock.h"
#include "game/account/LoginSavedData.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/BackendRequestException.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/DungeonModels.h"
#include "game/sdk/KovexSDK.h"
#include "game/sdk/KovexSdkSettings.h"
#include "localserver/LocalServer.h"

#include <string>

/// A client and the local game server, both on one virtual clock.
///
///     ServerRig rig;
///     rig.LogIn();
///     auto info = rig.Wait(API::APIGame->GetMyInfo({}));
struct ServerRig {
    explicit ServerRig(std::filesystem::path folder = {})
        : server({.folder = std::move(folder), .stallInGameTime = true, .clock = &app.GetClock()}) {
        game::AddBackendClasses(engine::Classes::Current());
        game::AddSdkClasses(engine::Classes::Current());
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

    /// Runs frames until the task has ended.
    template <class T>
    T Wait(const engine::Task<T>& task) {
        for (int frame = 0; frame < 1000 && task.IsRunning(); frame++) app.GetLoop().RunFrame(0.1);
        return task.Result();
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

    void PassTime(std::chrono::seconds time) {
        auto& clock = static_cast<engine::VirtualClock&>(app.GetClock());
        clock.Set(clock.UtcNow() + time);
    }

    engine::App app{{.virtualTime = true}};
    struct Silence {
        engine::Log::Sink before = engine::Log::SetSink([](engine::Log::Level, std::string_view) {});
        ~Silence() { engine::Log::SetSink(before); }
    } silence;
    localserver::LocalServer server;
};
