/*
 * Turns a component's settings into voices and moves them on once a frame. The source's own clip
 * lives in `voice`, while one-shots and clips that are dying away share `oneShots`. PlayDelayed
 * and Stop first pass the old voice through LetGo, and OnLateFrame gives them all the same pitch
 * and loudness, then drops those that are over.
 */
#include "engine/sound/SoundSource.h"

#include "engine/core/App.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/sound/SoundClip.h"
#include "engine/sound/Speaker.h"

#include <algorithm>

namespace engine {

SoundSource::SoundSource() = default;
SoundSource::~SoundSource() = default;

void SoundSource::Play() {
    // A paused voice goes on where it stood; one that is still playing starts over.
    if (voice && voice->IsPaused()) return voice->SetPaused(false);
    PlayDelayed(0);
}

void SoundSource::PlayDelayed(float seconds) {
    if (App::Current().IsServer()) return;
    LetGo();
    voice = clip ? std::make_unique<Voice>(*clip, seconds) : nullptr;
}

void SoundSource::PlayOneShot(const Ref<SoundClip>& sound, float share) {
    if (sound && !App::Current().IsServer()) oneShots.push_back({std::make_unique<Voice>(*sound), share});
}

void SoundSource::Stop() {
    LetGo();
    if (fadeOut <= 0) return oneShots.clear();
    // The rate is measured against a full share: with a `fadeOut` of 2 it is 0.5 a second, so a
    // shot with a share of 0.5 is gone after one second.
    for (OneShot& shot : oneShots) shot.fade = 1 / fadeOut;
}

void SoundSource::LetGo() {
    if (voice && !voice->IsPaused() && fadeOut > 0) oneShots.push_back({std::move(voice), 1, 1 / fadeOut});
    voice = nullptr;
}

void SoundSource::Pause() {
    if (voice) voice->SetPaused(true);
    for (OneShot& shot : oneShots) shot.voice->SetPaused(true);
}

void SoundSource::UnPause() {
    if (voice) voice->SetPaused(false);
    for (OneShot& shot : oneShots) shot.voice->SetPaused(false);
}

bool SoundSource::IsPlaying() const {
    return voice && !voice->IsPaused() && !voice->IsOver();
}

void SoundSource::OnEnabled() {
    if (playsOnEnable) Play();
}

void SoundSource::OnDisabled() {
    voice = nullptr;
    oneShots.clear();
}

void SoundSource::OnAppPaused(bool isPaused) {
    speaker->SetMuted(isPaused);
}

void SoundSource::OnLateFrame() {
    if (!voice && oneShots.empty()) return;
    float loudness = volume;
    if (range > 0) {
        if (const SoundListener* ears = FindFirst<SoundListener>()) {
            // With a range of 20, a listener 5 away hears 1 - 5 / 20 = 0.75 of the volume.
            float distance = glm::length(ears->GetTransform().Position() - GetTransform().Position());
            loudness *= std::clamp(1 - distance / range, 0.0f, 1.0f);
        }
    }
    // Sounds go on while the game stands still: menus click, and music plays over a pause.
    float seconds = Time::UnscaledDelta();
    if (voice) voice->Advance(seconds, {.volume = loudness, .pitch = pitch, .loops = loops});
    if (voice && voice->IsOver()) voice = nullptr;
    for (OneShot& shot : oneShots) {
        shot.share -= shot.fade * seconds;
        // A fading shot loops, so that a clip close to its end doesn't break off before its share
        // reaches 0.
        shot.voice->Advance(seconds, {.volume = loudness * shot.share, .pitch = pitch, .loops = shot.fade > 0});
    }
    std::erase_if(oneShots, [](const OneShot& shot) { return shot.voice->IsOver() || shot.share <= 0; });
}

} // namespace engine
