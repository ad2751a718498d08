#include "game/presentation/music/SceneMusic.h"

#include "engine/core/Loop.h"
#include "engine/core/Scenes.h"
#include "game/content/ContentManager.h"
#include "game/presentation/music/BGMManager.h"

using namespace engine;

namespace game {

Task<> SceneMusic::Play() {
    co_await NextFrame(); // the scene before is silenced first
    co_await Until([] { return ContentManager::Instance() && ContentManager::Instance()->Initialized(); });
    if (auto* music = FindFirst<BGMManager>()) music->OnPlayMusic(playMusicConfigID);
}

} // namespace game
