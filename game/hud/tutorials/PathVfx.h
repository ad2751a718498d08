#pragma once
#include "engine/core/Pool.h"
#include "engine/view/Renderer.h"

#include <memory>

namespace game {

/// A stream of arrows along the ground, from the player's hero to a marker, for as long as the marker is shown.
class PathVfx final : public engine::Component {
public:
    engine::Ref<engine::Renderer> arrow; // the template
    engine::Ref<engine::SceneObject> endPos;
    float startAlpha = 0;             // at the hero
    float endAlpha = 0;               // at the marker
    float center = 0.5f;              // fraction of the way at which an arrow is opaque
    float arrowSpeed = 1;             // fraction of the way a second
    float intervalSpawnArrow = 0.25f; // seconds
    REFLECT(PathVfx, arrow, endPos, startAlpha, endAlpha, center, arrowSpeed, intervalSpawnArrow)

    void Init();
    void Play();
    /// Ends the stream and takes back the arrows on their way.
    void OnReset();
    /// One frame of the stream.
    void NewPath();
    float OpacityAt(float way) const;

    void OnDisabled() override { OnReset(); }

private:
    void Place(engine::Renderer& flying, float way) const;

    std::unique_ptr<engine::Pool> arrowPool;
    bool isPlay = false;
    float cTimed = 0; // seconds since the last arrow
};

} // namespace game
