#pragma once
#include "engine/ui/Graphic.h"
#include "engine/view/Camera.h"

namespace engine {

/// Shows on a screen what a camera sees, as sharp as the screen itself. The camera's object stays switched off, so that
/// it doesn't fill the window. Put a `Mask` around what should end at the edge.
class CameraView final : public Visual {
public:
    Ref<Camera> camera;
    REFLECT(CameraView, camera)

    void Draw(Canvas& canvas, const Rect& area) override {
        if (camera) camera->Draw(canvas, area);
    }
};

} // namespace engine
