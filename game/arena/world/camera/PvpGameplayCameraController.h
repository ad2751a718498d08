#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/SceneObject.h"
#include "engine/view/Camera.h"

#include <vector>

namespace arena {

class ArenaHero;

/// Keeps the view on the fighter that the match controller names. The cameras hang below it, at their distance.
class PvpGameplayCameraController : public engine::Component {
public:
    float focusSize = 6;    // half the height that is seen while it follows a fighter
    float unfocusSize = 13; // where the zoom begins
    float speed = 10;       // the share of the way to the target that it covers, per second
    std::vector<engine::Ref<engine::Camera>> controllingCameras;
    REFLECT(PvpGameplayCameraController, focusSize, unfocusSize, speed, controllingCameras)

    void FocusTarget(engine::SceneObject* newTarget, bool animateChangeFocusSize);
    engine::SceneObject* Target() const { return target.Get(); }

    void OnLateFrame() override;

private:
    void SetSize(float size);

    engine::Ref<engine::SceneObject> target;
};

/// Keeps the player's ears on the local hero, wherever the camera looks.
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
