/*
 * Runs one sound from start to self-destruction. Play stores the row, notes the object to follow
 * and starts the clip's load, while OnFrame counts the lifetime down and copies the target's
 * position. The countdown begins at Play, so a slow load uses up part of it.
 */
#include "game/arena/world/effects/DefaultSfxHandler.h"

#include "engine/core/Time.h"
#include "engine/sound/SoundClip.h"
#include "game/arena/entities/ArenaEntity.h"
#include "game/arena/entities/content/PresentationRecords.h"
#include "game/arena/entities/content/ResourceLoader.h"
#include "game/player/ScriptableGameSettings.h"

using namespace engine;

namespace arena {

void DefaultSfxHandler::InitializeSfx(const ScriptableBaseSfxData& data) {
    sfxData = &data;
    currentLifeTime = data.lifetime;
}

void DefaultSfxHandler::Play(const ScriptableBaseSfxData& data, ArenaEntity* anchor) {
    InitializeSfx(data);
    if (anchor) followTarget = &anchor->GetObject();
    isPlayed = true;
    Start(PlayClip(data.path));
}

void DefaultSfxHandler::Stop() {
    isPlayed = false;
    audioSource->Stop();
    Destroy(&GetObject());
}

void DefaultSfxHandler::OnFrame() {
    Refresh(Time::Delta());
    if (followTarget) GetTransform().SetPosition(followTarget->GetTransform().Position());
}

Task<> DefaultSfxHandler::PlayClip(std::string path) {
    const Ref<SoundClip> clip = co_await ResourceLoader::LoadAudioClip(std::move(path));
    const game::ScriptableGameSettings& settings = *game::ScriptableGameSettings::GetInstance();
    // isPlayed is read after the wait, so a clip that arrives after Stop stays silent.
    if (clip && isPlayed && settings.UseSfx()) audioSource->PlayOneShot(clip, settings.SfxVolume());
}

void DefaultSfxHandler::Refresh(float delta) {
    if (!isPlayed) return;
    // The rest is cut to whole milliseconds: 1000 less a frame of 16.6 leaves 983. A lifetime of 0
    // ends at the first frame.
    currentLifeTime = Truncate(std::max(static_cast<float>(currentLifeTime) - delta * 1000, 0.0f));
    if (currentLifeTime == 0) Stop();
}

} // namespace arena
