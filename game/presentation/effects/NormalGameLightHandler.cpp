#include "game/presentation/effects/NormalGameLightHandler.h"

#include "engine/core/Loop.h"
#include "game/content/ContentManager.h"

using namespace engine;

namespace game {

Task<> NormalGameLightHandler::InitializeLightAsync(int lightConfigID) {
    currentLightConfig = ContentManager::Instance()->GetEnvironmentLightConfig(lightConfigID);
    lightsManager->ApplyConfig(currentLightConfig);
    co_await EndOfFrame();
}

} // namespace game
