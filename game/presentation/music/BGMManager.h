#pragma once
#include "engine/core/Task.h"
#include "engine/sound/SoundClip.h"
#include "game/core/Singleton.h"
#include "game/presentation/loading/LoaderHelper.h"
#include "game/ui/sounds/UISounds.h"

namespace engine {
class SoundSource;
}

namespace game {

struct BackgroundMusicConfig;

/// Plays the music, one piece at a time, as loud as the player wants it. Lives as long as the game.
///
///     BGMManager::Instance().PlayBGMusic(2);   // a row of the music table
class BGMManager final : public helper::PersistentSingleton<BGMManager>, public IUIMusic {
public:
    engine::Ref<ALoaderHelper<engine::SoundClip>> bgmManagerHelper; // none: clips are loaded by path
    REFLECT(BGMManager, bgmManagerHelper)

    /// A piece that loops replaces the one before, unless it is the same. Any other is played once over it, and the one
    /// before ends when it comes to its end. With music switched off, only a piece that loops is kept in mind: it
    /// begins when the player switches music on.
    void PlayBGMusic(int configID) override;
    /// Also drops the requests whose clips are still loading.
    void StopPlayingBGMusic();
    /// Loads, one after the other, the clips of the rows that have `UsePreLoad`.
    engine::Task<> PreloadAudio(std::vector<const BackgroundMusicConfig*> rows);

    // For hooks that are authored in scenes.
    void OnPlayMusic(int configID) { PlayBGMusic(configID); }
    void OnStopPlayingMusic() { StopPlayingBGMusic(); }

    void OnCreated() override;

private:
    engine::Task<> Play(const BackgroundMusicConfig* music, engine::CancelToken isWanted);
    void OnMusicVolumeChanged(float volume);
    void OnUseMusicChanged(bool isOn);
    void OnBeginWatchingAds();
    void OnEndWatchingAds();

    engine::Ref<engine::SoundSource> audioSource;
    // Of the requests whose clips are still loading.
    engine::CancelSource loadingLoop;
    engine::CancelSource loadingOneShots;
    int latestLoop = 0;           // the latest request for a piece that loops; a row of the music table
    float currentMusicVolume = 0; // of the piece, at the player's full volume
};

} // namespace game
