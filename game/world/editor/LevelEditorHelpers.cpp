#include "game/world/editor/LevelEditorHelpers.h"

#include "engine/core/Log.h"

#include <utility>

namespace game {

void LevelEditorContentManager::OnEnabled() {
    BecomeInstanceIfNone();
    if (Instance().Get() != this) return;
    std::exchange(hasLoaded, true) ? engine::Start(ReInitializeAsync()) : ContentManager::OnStarted();
}

void LevelEditorGraphicLoader::OnCreated() {
    AddMissingLoaders();
    engine::Log::Info("graphic loader: {}", TryInstance() ? "False" : "True");
}

} // namespace game
