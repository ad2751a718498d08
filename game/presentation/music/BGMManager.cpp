#include "game/presentation/music/BGMManager.h"

#include "engine/core/Log.h"
#include "engine/sound/SoundSource.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/BackgroundMusicConfig.h"
#include "game/core/events/APIEventManager.h"
#include "game/player/ScriptableGameSettings.h"
#include "game/presentation/loading/LoaderHelpers.h"

using namespace engine;

namespace game {

static ScriptableGameSettings& Settings() {
    return *ScriptableGameSettings::GetInstance();
}

void BGMManager::OnCreated() {
    SingleInstance::OnCreated();
    if (&Instance() != this) return;
    if (!bgmManagerHelper) bgmManagerHelper = &GetObject().AddComponent<ResourcesBgmManagerHelper>();
    audioSource = &GetObject().GetOrAddComponent<SoundSource>();
    audioSource->fadeOut = 0.3f;
    Settings().onMusicVolumeChanged.Add(this, &BGMManager::OnMusicVolumeChanged);
    Settings().onUseMusicChanged.Add(this, &BGMManager::OnUseMusicChanged);
    EventDispatcher& bus = APIEventManager::Dispatcher();
    bus.RegisterListener(EventID::BeginWatchingAds, this, &BGMManager::OnBeginWatchingAds);
    bus.RegisterListener(EventID::EndWatchingAds, this, &BGMManager::OnEndWatchingAds);
}

void BGMManager::PlayBGMusic(int configID) {
    ContentManager* content = ContentManager::Instance().Get();
    const BackgroundMusicConfig* music = content ? content->GetBackgroundMusicConfig(configID) : nullptr;
    if (!music) return Log::Debug("No BG Music config for {}", configID);
    if (music->UseLoop) latestLoop = configID;
    if (!Settings().UseMusic()) return;
    // The latest request wins, except that pieces which are played once lie over each other.
    loadingLoop.Restart();
    if (music->UseLoop) loadingOneShots.Restart();
    Start(Play(music, music->UseLoop ? loadingLoop.Token() : loadingOneShots.Token()));
}

Task<> BGMManager::Play(const BackgroundMusicConfig* music, CancelToken isWanted) {
    Ref<SoundClip> clip = co_await bgmManagerHelper->LoadAsync(music->AudioPath).Within(isWanted);
    currentMusicVolume = music->Volume;
    OnMusicVolumeChanged(Settings().MusicVolume());

    bool isPlayed = audioSource->IsPlaying() && audioSource->clip == clip;
    audioSource->loops = music->UseLoop;
    if (isPlayed) co_return;
    if (!music->UseLoop) {
        audioSource->PlayOneShot(clip);
        co_return;
    }
    audioSource->clip = clip;
    audioSource->PlayDelayed(0); // from its start, even if the one before is paused
}

void BGMManager::StopPlayingBGMusic() {
    loadingLoop.Restart();
    loadingOneShots.Restart();
    audioSource->Stop();
}

Task<> BGMManager::PreloadAudio(std::vector<const BackgroundMusicConfig*> rows) {
    for (const BackgroundMusicConfig* music : rows) {
        if (music->UsePreLoad) co_await bgmManagerHelper->LoadAsync(music->AudioPath);
    }
}

void BGMManager::OnMusicVolumeChanged(float volume) {
    audioSource->volume = currentMusicVolume * volume;
}

void BGMManager::OnUseMusicChanged(bool isOn) {
    isOn ? PlayBGMusic(latestLoop) : StopPlayingBGMusic();
}

void BGMManager::OnBeginWatchingAds() {
    audioSource->Pause();
}

void BGMManager::OnEndWatchingAds() {
    audioSource->UnPause();
}

} // namespace game
