#include "game/flow/BeforeSpashSceneController.h"

#include "engine/core/Cancel.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "game/account/services/CloudService.h"
#include "game/account/services/RemoteConfigService.h"
#include "game/account/tracking/ApiTracking.h"
#include "game/backend/clients/ApiCommon.h"
#include "game/backend/core/APIManager.h"
#include "game/core/DeepLinkInstance.h"
#include "game/core/FactoryHelper.h"
#include "game/core/GameSceneManager.h"
#include "game/core/Logger.h"
#include "game/core/time/ServiceTime.h"
#include "game/meta/MetaClasses.h"
#include "game/player/ScriptableGameSettings.h"
#include "game/presentation/music/BGMManager.h"

using namespace engine;

namespace game {
namespace {

Task<> SetUpFactories() {
    FactoryHelper::Setup({AddCoreProducts, AddBackendProducts, AddAccountProducts, AddMetaProducts});
    DeepLinkInstance::Instance(); // its listeners are among the products
    co_return;
}

/// The start goes on without what fails here: the next scene needs most of it again, and offers the player to retry.
Task<> Attempt(std::string what, Task<> (*step)()) {
    try {
        co_await step();
    } catch (const Cancelled&) {
        throw;
    } catch (const std::exception& failure) {
        Logger::LogError(fmt::format("The game starts without {}: {}", what, failure.what()));
    }
}

} // namespace

void BeforeSpashSceneController::OnCreated() {
    Logger::ActiveLogMode(APIManager::Config().isActiveLog);
}

Task<> BeforeSpashSceneController::StartGame() {
    BGMManager::Instance().StopPlayingBGMusic();
    co_await Attempt("its factories", SetUpFactories);
    ScriptableGameSettings::GetInstance()->InitData(); // before the splash plays its music
    co_await Attempt("the server's clock", ServiceTime::Init);
    co_await Delay(delayChangeScene);
    co_await Attempt("the cloud services", [] { return cloudService->Init(); });
    if (!co_await RemoteConfigService::Init()) Logger::LogError("RemoteConfigService could not be initialised");

    GameSceneManager::Instance().LoadScene(std::make_shared<SceneLoadParameters>(
        SceneLoadParameters{.SceneType = SceneNameType::InitResource, .ShowLoadingScreen = true}));
}

} // namespace game
