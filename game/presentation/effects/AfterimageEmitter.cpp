#include "game/presentation/effects/AfterimageEmitter.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/models/Afterimage.h"

using namespace engine;

namespace game {

void AfterimageEmitter::OnStarted() {
    if (!skin) SetEnabled(false);
}

void AfterimageEmitter::OnFrame() {
    if (!emit) {
        interval = coolDown;
        return;
    }
    interval -= Time::Delta();
    if (interval >= 0 || !skin) return;
    interval = coolDown;
    AfterimageEmitter& copy = Instantiate(*this);
    copy.GetTransform().SetPose(GetTransform().Position(), GetTransform().Rotation());
    Start(copy.EmitMesh());
}

Task<> AfterimageEmitter::EmitMesh() {
    emit = false;
    Afterimage& image = GetObject().GetOrAddComponent<Afterimage>();
    image.Take(*skin);
    co_await Delay(image.time);
    Destroy(&GetObject());
}

} // namespace game
