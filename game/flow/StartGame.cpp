#include "game/flow/StartGame.h"

#include "engine/assets/Classes.h"
#include "engine/assets/TemplateScenes.h"
#include "game/backend/core/APIManager.h"
#include "game/core/GameSceneManager.h"
#include "game/flow/GameClasses.h"
#include "game/sdk/KovexSDK.h"
#include "game/sdk/KovexSdkSettings.h"

namespace game {

void StartGame(std::string serverUrl) {
    if (!serverUrl.ends_with('/')) serverUrl += '/';
    AddGameClasses(*engine::classes);
    APIManager::Config().UseServer(serverUrl);
    KovexSdkSettings::Instance().UseServer(serverUrl);
    AutoInitialize::OnLoad();

    engine::Scenes& scenes = engine::App::Current().GetScenes();
    scenes.SetSource(std::make_unique<engine::TemplateScenes>());
    scenes.Load(std::string(engine::EnumName(SceneNameType::BeforeSplash)));
}

} // namespace game
