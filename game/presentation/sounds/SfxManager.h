#pragma once
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/core/Singleton.h"
#include "game/ui/sounds/UISounds.h"

#include <vector>

namespace engine {
class SoundClip;
class SoundSource;
} // namespace engine

namespace game {

/// Plays short sounds, any number at once, as loud as the player wants them. Lives as long as the game.
class SfxManager final : public helper::PersistentSingleton<SfxManager>, public IUISounds {
public:
    REFLECT(SfxManager)

    /// `sfxID` is a row of the sounds' table. A duration of -1 is that of the sound.
    void PlayUISfx(int sfxID, float pitch, float volume, float duration, float delay) override;

private:
    engine::Task<> Play(engine::Ref<engine::SoundClip> clip, float pitch, float volume, float duration, float delay);

    std::vector<engine::Ref<engine::SoundSource>> resting;
};

} // namespace game
