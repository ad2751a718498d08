#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/draw/Color.h"
#include "engine/draw/Rect.h"
#include "engine/ui/Fields.h"
#include "engine/ui/Screen.h"
#include "engine/view/Projection.h"

#include <cstdint>
#include <memory>
#include <optional>

namespace engine {

class Canvas;
class Picture;

/// Sees the world from where its object stands, along its forward axis. Shows it below all screens, or draws it into a
/// picture that a screen shows. Of several that fill the window, the one with the highest order counts.
class Camera : public Component {
public:
    float fieldOfView = 32.5f;   // degrees from the upper to the lower edge
    bool isOrthographic = false; // without perspective
    float orthographicSize = 6;  // half the height that is seen then, in metres
    int order = 0;
    std::uint32_t layers = ~0u; // bits of the object layers that it sees
    Color background = Rgb(0x141A38);
    REFLECT(Camera, fieldOfView, isOrthographic, orthographicSize, order, layers, background)

    /// Draws into this picture at every frame instead of the window; none leaves it to the window again.
    /// What stands behind the figures stays empty when the background has no alpha.
    void SetTarget(std::shared_ptr<Picture> newTarget) { target = std::move(newTarget); }
    const std::shared_ptr<Picture>& Target() const { return target; }

    /// The camera that fills the window; none when nothing of the world is shown.
    static Camera* Main();

    /// `Projection::Standing` of the main camera; straight up without one.
    static glm::vec3 Standing();

    /// The part of the canvas, or the whole picture, that it fills.
    Rect Area() const;
    Projection GetProjection() const;
    /// None behind the eye.
    std::optional<WorldView::Point> ToCanvas(const glm::vec3& point) const;
    /// The point of the ground under a place on the canvas.
    glm::vec3 ToGround(glm::vec2 place) const { return GetProjection().OnGround(place); }

    /// Draws what it sees into an area of the canvas.
    void Draw(Canvas& canvas, const Rect& area) const;

    void OnEnabled() override;
    void OnLateFrame() override;

private:
    Projection Project(const Rect& area) const;
    std::shared_ptr<Picture> target;
};

} // namespace engine
