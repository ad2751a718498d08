#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Task.h"
#include "engine/sound/SoundSource.h"

namespace arena {

class ArenaEntity;
class ScriptableBaseSfxData;

/// Plays one sound on a client, and destroys its object when the row's lifetime is over, however long the clip is.
class DefaultSfxHandler : public engine::Component {
public:
    engine::Ref<engine::SoundSource> audioSource;
    REFLECT(DefaultSfxHandler, audioSource)

    /// Milliseconds left.
    int CurrentLifeTime() const { return currentLifeTime; }
    const ScriptableBaseSfxData* SfxData() const { return sfxData; }

    void InitializeSfx(const ScriptableBaseSfxData& data);
    /// The sound moves with `anchor`, which may be null.
    void Play(const ScriptableBaseSfxData& data, ArenaEntity* anchor);
    void Stop();

    void OnFrame() override;

private:
    engine::Task<> PlayClip(std::string path);
    void Refresh(float delta);

    const ScriptableBaseSfxData* sfxData = nullptr;
    int currentLifeTime = 0;
    bool isPlayed = false;
    engine::Ref<engine::SceneObject> followTarget;
};

} // namespace arena
