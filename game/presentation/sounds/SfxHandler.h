#pragma once
#include "game/presentation/sounds/SfxManager.h"

namespace engine {
class SoundSource;
}

namespace game {

/// Plays one sound at a time, then goes back to the pool of its `SfxManager`, below which it always stays.
/// It follows the object that the sound is attached to, so that object can be destroyed or pooled at any moment.
class SfxHandler final : public engine::Component {
public:
    REFLECT(SfxHandler)

    /// None while it rests.
    const SfxData* Data() const { return data; }
    /// Seconds of scaled time for which it stays busy once the sound has started.
    float CurrentTime() const { return currentTime; }

    /// Loads the clip within the call.
    void PlaySfx(const SfxData& sound, const SfxPlayParameters& parameters);
    void PlaySfxAsync(const SfxData& sound, const SfxPlayParameters& parameters);
    /// Silences it; it stays busy until its time is over.
    void StopSfx();
    /// Silences it and returns it to the pool.
    void Remove();

    void OnCreated() override;
    void OnFrame() override;

private:
    engine::Task<> LoadAndPlay(SfxPlayParameters parameters);
    engine::Task<> Play(engine::Ref<engine::SoundClip> clip, SfxPlayParameters parameters);
    void FollowAttachedObject();

    engine::Ref<SfxManager> manager;
    engine::Ref<engine::SoundSource> audioSource;
    engine::Ref<InGameObject> attachedObject;
    const SfxData* data = nullptr;
    float currentTime = 0;
    bool startedPlay = false;
};

} // namespace game
