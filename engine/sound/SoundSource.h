#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

#include <memory>
#include <vector>

namespace engine {

class SoundClip;
class Voice;

/// Plays sounds at the place of its object: one clip of its own, and any number of one-shots over it. Time passes for
/// them on every machine, whether it can be heard or not; on the match server nothing plays at all.
/// All settings may be changed while it plays.
class SoundSource : public Component {
public:
    SoundSource();
    ~SoundSource() override;

    Ref<SoundClip> clip;
    float volume = 1;
    float pitch = 1; // 2 plays twice as fast and an octave higher
    bool loops = false;
    bool playsOnEnable = false;
    float range = 0;   // metres from the listener at which it falls silent; 0 is heard everywhere
    float fadeOut = 0; // seconds for which its clip still dies away when another takes its place, or none
    REFLECT(SoundSource, clip, volume, pitch, loops, playsOnEnable, range, fadeOut)

    /// From the start, or from where it was paused.
    void Play();
    void PlayDelayed(float seconds);
    /// A sound over the others, with its share of the volume.
    void PlayOneShot(const Ref<SoundClip>& sound, float share = 1);
    void Stop();
    void Pause();
    void UnPause();
    /// Whether its own clip is heard now.
    bool IsPlaying() const;

    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override;
    void OnAppPaused(bool isPaused) override;

private:
    struct OneShot {
        std::unique_ptr<Voice> voice;
        float share;
        float fade = 0; // of the share, in each second
    };
    void LetGo();

    std::unique_ptr<Voice> voice; // of the clip, while it plays or is paused
    std::vector<OneShot> oneShots;
};

/// Where the player's ears are. Without one, everything is heard as if nearby.
class SoundListener : public Component {
public:
    REFLECT(SoundListener)
};

} // namespace engine
