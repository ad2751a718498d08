/*
 * Points the whole game at one server and then shows the first scene. The address goes to the API,
 * the SDK and the play steps, and the scene is asked for last, when classes and addresses are in
 * place.
 */
#include "game/flow/StartGame.h"

#include "engine/assets/Classes.h"
#include "engine/assets/TemplateScenes.h"
#include "engine/play/PlaySteps.h"
#include "game/backend/core/APIManager.h"
#include "game/core/GameSceneManager.h"
#include "game/core/storage/ServerScope.h"
#include "game/flow/GameClasses.h"
#include "game/flow/GameSteps.h"
#include "game/sdk/KovexSDK.h"
#include "game/sdk/KovexSdkSettings.h"

namespace game {

void StartGame(std::string serverUrl, StartOptions options) {
    // All receivers below get the same form, with one slash at the end.
    if (!serverUrl.ends_with('/')) serverUrl += '/';
    if (options.isForeignServer) serverScope->UseForeign(serverUrl);
    *startNotice = std::move(options.notice);
    AddGameClasses(*engine::classes);
    APIManager::Config().UseServer(serverUrl);
    KovexSdkSettings::Instance().UseServer(serverUrl);
    AddGameSteps(*engine::playSteps, serverUrl);
    AutoInitialize::OnLoad();

    engine::Scenes& scenes = engine::App::Current().GetScenes();
    scenes.SetSource(std::make_unique<engine::TemplateScenes>());
    scenes.Load(std::string(engine::EnumName(SceneNameType::BeforeSplash)));
}

} // namespace game
