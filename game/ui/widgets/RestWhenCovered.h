#pragma once
#include "engine/core/SceneObject.h"
#include "engine/data/Reflect.h"

#include <functional>
#include <vector>

namespace game {

/// Beside a window: its figures, rays and pulses stand still while a popup lies above it, so that nothing behind the
/// popup's shade has to be redrawn.
class RestWhenCovered final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> ownCover; // a panel within the window that covers it as well
    REFLECT(RestWhenCovered, ownCover)

    /// Whether the window is hidden or lies behind something else.
    bool IsCovered() const;

    void OnFrame() override;
    void OnDisabled() override { Wake(); }

private:
    void Rest();
    void Wake();

    bool isResting = false;
    std::vector<std::function<void()>> wakers; // one for each thing that was stopped
};

} // namespace game
