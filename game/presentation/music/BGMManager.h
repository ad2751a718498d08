#pragma once
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/core/Singleton.h"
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
    REFLECT(BGMManager)

    /// A piece that loops replaces the one before, unless it is the same. Any other is played once over it, and the one
    /// before ends when it comes to its end. With music switched off, nothing changes.
    void PlayBGMusic(int configID) override;
    void StopPlayingBGMusic();

    void OnCreated() override;

private:
    engine::Task<> Play(const BackgroundMusicConfig* music);
    void OnMusicVolumeChanged(float volume);
    void OnUseMusicChanged(bool isOn);
    void OnBeginWatchingAds();
    void OnEndWatchingAds();

    engine::Ref<engine::SoundSource> audioSource;
    float currentMusicVolume = 0; // of the piece, at the player's full volume
};

} // namespace game
