#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/TemplateScenes.h"
#include "engine/core/Scenes.h"
#include "engine/play/Play.h"
#include "game/account/services/RemoteConfigService.h"
#include "game/backend/clients/ApiCommon.h"
#include "game/backend/models/DailyModels.h"
#include "game/backend/models/GuildModels.h"
#include "game/content/ContentManager.h"
#include "game/core/CoreClasses.h"
#include "game/core/FactoryHelper.h"
#include "game/core/GameSceneManager.h"
#include "game/core/time/ServiceTime.h"
#include "game/flow/GameClasses.h"
#include "game/meta/MetaClasses.h"
#include "game/player/UserDataLoadManager.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/QuestViewModel.h"
#include "game/session/ShopViewModel.h"
#include "tests/localserver/ServerRig.h"

/// A player who has logged in at a local server, on the way to the lobby.
///
///     LobbyRig rig;
///     rig.EnterLobby();
///     rig.play.Tap("btnBattle");
struct LobbyRig : ServerRig {
    LobbyRig() {
        game::AddGameClasses(engine::Classes::Current());
        game::FactoryHelper::Setup({game::AddCoreProducts, game::AddBackendProducts, game::AddMetaProducts});
        app.GetScenes().SetSource(std::make_unique<engine::TemplateScenes>());
        errorSink = engine::Log::SetSink([this](engine::Log::Level level, std::string_view line) {
            // Requests, those that a newer one has replaced, and a marker.
            const bool isOrdinary =
                line.starts_with('[') || line.find(" -1 - cancelled") != line.npos || line.starts_with("ID AIR");
            if (level >= engine::Log::Level::Warning && !isOrdinary) errors.append(line) += "\n";
        });
        auto& start = engine::SceneObject::Create("Start");
        start.KeepAcrossScenes();
        start.AddComponent<game::ContentManager>();
        engine::Instantiate(*engine::Assets::Load<engine::SceneObject>("UI/OverlayUI"));
        play.Run(0.1);
        Wait(game::RemoteConfigService::Init());
        Wait(game::ServiceTime::Init());
        start.AddComponent<game::UserDataLoadManager>().LoadSavedData();
        LogIn();
    }
    ~LobbyRig() { engine::Log::SetSink(errorSink); }

    /// As the login leaves it: everything that it fetches is there.
    void EnterLobby() {
        game::APIData& session = game::APIManager::Data();
        Wait(session.QuestViewModel->GetDailyQuestData());
        Wait(session.GameViewModel->FetchAllDungeon());
        Wait(session.GameViewModel->FetchDungeonUserData());
        Wait(session.ShopViewModel->FetchShopList());
        Wait(session.VmMyInfo->FetchMyInfo());
        Wait(session.VmListGuildSeason->Fetch());
        Wait(session.VmListLunarCheckIn->Fetch());
        game::GameSceneManager::Instance().LoadScene(std::make_shared<game::SceneLoadParameters>(
            game::SceneLoadParameters{.SceneType = game::SceneNameType::MainMenu, .ShowLoadingScreen = true}));
        play.Run(2);
    }

    std::string errors; // whatever was logged as one
    engine::Log::Sink errorSink;
    engine::Play play;
};
