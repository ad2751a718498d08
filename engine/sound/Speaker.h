#pragma once
#include "engine/core/App.h"
#include "engine/core/Destroyable.h"
#include "engine/sound/SoundSource.h"

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

namespace engine {

class MusicStream;
class SoundClip;

/// What the machine's sound card plays. There is one only for a player; everywhere else sounds pass in silence. One per
/// app, opened by the first sound.
class Speaker {
public:
    Speaker();
    ~Speaker();
    Speaker(const Speaker&) = delete;

    bool CanBeHeard() const;
    /// Silences everything for a while: the app lies in the background.
    void SetMuted(bool muted);

private:
    friend class Voice;
    struct Device;

    /// Of a short sound; makes it the first time.
    unsigned BufferOf(const SoundClip& clip);
    unsigned TakeChannel();
    void GiveBack(unsigned channel);
    /// Opens the card again when it has gone: a headset was pulled out, or the system's sound service started anew.
    void LookAfterCard();

    std::unique_ptr<Device> device; // none: silence
    int lostCards = 0;
    bool isOpening = false; // in the background
    double nextLook = 0;
    bool isMuted = false;
};

inline const PerApp<Speaker> speaker;

/// One clip being played, from start to end.
class Voice {
public:
    explicit Voice(SoundClip& clip, float delay = 0);
    ~Voice();
    Voice(const Voice&) = delete;

    struct Settings {
        float volume = 1;
        float pitch = 1;
        bool loops = false;
    };
    /// Lets time pass for it.
    void Advance(float seconds, const Settings& settings);
    void SetPaused(bool paused);
    bool IsPaused() const { return isPaused; }
    bool IsOver() const { return isOver; }

private:
    void Sound(const Settings& settings);
    void FollowCard();

    Ref<SoundClip> clip;
    float length;
    float moment; // seconds into the clip; negative while it is delayed
    bool isPaused = false;
    bool isOver = false;
    unsigned channel = 0;               // of the device, once the clip is ready
    int lostCards = 0;                  // of the speaker, when it gave the channel
    std::unique_ptr<MusicStream> music; // none: a short sound
};

} // namespace engine
