#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/SceneObject.h"
#include "engine/view/Camera.h"

#include <vector>

namespace arena {

class ArenaHero;

/// Keeps the view on the fighter that the match controller names. The cameras hang below it, at their distance. A wide
/// window shows as much ground as an upright one, or its player would see rivals who don't see him.
class PvpGameplayCameraController : public engine::Component {
public:
    float focusSize = 6;    // half the longer side of what is seen while it follows a fighter
    float unfocusSize = 13; // where the zoom begins
    float speed = 10;       // the share of the way to the target that it covers, per second
    std::vector<engine::Ref<engine::Camera>> controllingCameras;
    REFLECT(PvpGameplayCameraController, focusSize, unfocusSize, speed, controllingCameras)

    void FocusTarget(engine::SceneObject* newTarget, bool animateChangeFocusSize);
    engine::SceneObject* Target() const { return target.Get(); }

    void OnLateFrame() override;

private:
    void SetSize(float newSize);
    void FitCameras();

    engine::Ref<engine::SceneObject> target;
    float size = 0; // until a fighter is followed, the cameras keep the scene's
};

/// Keeps the player's ears on the local hero and, once it has fallen, on the fighter who is watched.
class PvpGameplayAudioListenerController : public engine::Component {
public:
    REFLECT(PvpGameplayAudioListenerController)

    void FollowTarget(engine::SceneObject* newTarget) { target = newTarget; }

    void OnCreated() override;
    void OnLateFrame() override;

private:
    void OnSetLocalHero(ArenaHero* hero);

    engine::Ref<engine::SceneObject> target;
};

} // namespace arena
