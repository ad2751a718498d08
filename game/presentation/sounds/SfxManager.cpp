#include "game/presentation/sounds/SfxManager.h"

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/sound/SoundClip.h"
#include "engine/sound/SoundSource.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/SfxData.h"
#include "game/player/ScriptableGameSettings.h"

using namespace engine;

namespace game {

void SfxManager::PlayUISfx(int sfxID, float pitch, float volume, float duration, float delay) {
    const ScriptableGameSettings& settings = *ScriptableGameSettings::GetInstance();
    if (!settings.UseSfx()) return;
    const SfxData* sound = ContentManager::Instance()->GetSfxData(sfxID);
    if (!sound) return Log::Warning("No sfx data for {}", sfxID);
    Ref<SoundClip> clip = Assets::Load<SoundClip>("Sfx/" + sound->Path);
    if (clip) Start(Play(clip, pitch, volume * settings.SfxVolume(), duration, delay));
}

Task<> SfxManager::Play(Ref<SoundClip> clip, float pitch, float volume, float duration, float delay) {
    if (resting.empty()) resting.push_back(&GetObject().AddComponent<SoundSource>());
    Ref<SoundSource> source = resting.back();
    resting.pop_back();
    source->clip = clip;
    source->pitch = pitch;
    source->volume = volume;

    if (delay > 0) co_await Delay(delay, TimeKind::Unscaled);
    source->Play();
    co_await Delay((duration < 0 ? clip->Length() : duration) / pitch);
    source->Stop();
    resting.push_back(source);
}

} // namespace game
