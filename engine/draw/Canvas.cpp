/*
 * Records a frame and keeps the state that drawing depends on: placement, alpha and clip. Save
 * puts a copy of that state on a stack, the methods after it change the current one, and the end
 * of Saved brings the copy back.
 */
#include "engine/draw/Canvas.h"

#include "engine/core/Log.h"
#include "engine/draw/Mesher.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace engine {
namespace {

/// A flag that is set while this lives.
struct Raised {
    explicit Raised(bool& flag) : flag(flag) { flag = true; }
    // Also runs when the drawing throws; otherwise the canvas would refuse every later frame.
    ~Raised() { flag = false; }
    bool& flag;
};

} // namespace

Canvas::Canvas() : mesher(std::make_unique<Mesher>()) {}
// Defined here because the unique_ptr needs the full Mesher type to delete it.
Canvas::~Canvas() = default;

const DrawList& Canvas::Record(const Viewport& viewport, const Draw& draw) {
    if (isRecording) throw std::logic_error("a canvas can't take a second frame within the first");
    auto drawOnce = [&] {
        mesher->Begin(viewport);
        Raised recording(isRecording);
        draw(*this);
        return !mesher->atlas.IsIncomplete();
    };
    if (drawOnce()) return mesher->list;
    // The atlas may be full of images from earlier frames, so it is emptied before it is grown.
    // Each further try repeats the whole drawing, which can thus run more than twice.
    mesher->atlas.Clear();
    while (!drawOnce()) {
        if (mesher->atlas.Grow()) continue;
        Log::Warning("One frame shows more images and letters than the largest atlas holds");
        mesher->atlas.Clear();
        // The last try is shown even if images are missing.
        drawOnce();
        break;
    }
    return mesher->list;
}

const Viewport& Canvas::GetViewport() const {
    return mesher->viewport;
}
float Canvas::PixelsPerUnit() const {
    return mesher->PixelsPerUnit();
}
Atlas& Canvas::GetAtlas() {
    return mesher->atlas;
}

Canvas::Saved Canvas::Save() {
    mesher->saved.push_back(mesher->state);
    return Saved(*this);
}

// Takes the newest entry of the stack, so saved states must end in reverse order, as nested scopes
// do.
Canvas::Saved::~Saved() {
    Mesher& mesher = *canvas.mesher;
    mesher.state = mesher.saved.back();
    mesher.saved.pop_back();
    mesher.list.UseClip(mesher.state.clip);
}

void Canvas::Move(glm::vec2 by) {
    // Goes through the current placement, so a move follows earlier turns and scaling.
    glm::vec2 origin = mesher->ToPixels(by);
    mesher->state.placement.dx = origin.x;
    mesher->state.placement.dy = origin.y;
}

void Canvas::Scale(glm::vec2 by) {
    Placement& placement = mesher->state.placement;
    placement.xx *= by.x;
    placement.yx *= by.x;
    placement.xy *= by.y;
    placement.yy *= by.y;
}

void Canvas::Turn(float degrees) {
    if (degrees == 0) return;
    float angle = degrees * std::numbers::pi_v<float> / 180;
    float sine = std::sin(angle);
    float cosine = std::cos(angle);
    Placement& placement = mesher->state.placement;
    // Both axes are mixed from the old values, so these must be kept. At 90 degrees x points where
    // y pointed, down: clockwise.
    Placement before = placement;
    placement.xx = before.xx * cosine + before.xy * sine;
    placement.yx = before.yx * cosine + before.yy * sine;
    placement.xy = before.xy * cosine - before.xx * sine;
    placement.yy = before.yy * cosine - before.yx * sine;
}

void Canvas::Fade(float share) {
    mesher->state.alpha *= std::clamp(share, 0.0f, 1.0f);
}

void Canvas::Clip(const Rect& area) {
    Box box = mesher->Snap(area);
    PixelRect& clip = mesher->state.clip;
    auto within = [](float edge, int low, int high) { return static_cast<int>(std::clamp<float>(edge, low, high)); };
    // Edges are clamped into the old clip, so it can only shrink. A box from 150 to 200 in a clip
    // from 0 to 100 gives 100 to 100, which is empty.
    clip = {within(box.left, clip.left, clip.right), within(box.top, clip.top, clip.bottom),
            within(box.right, clip.left, clip.right), within(box.bottom, clip.top, clip.bottom)};
    mesher->list.UseClip(clip);
}

bool Canvas::Shows(const Rect& bounds) const {
    Box box = mesher->BoundsOf(bounds);
    const PixelRect& clip = mesher->state.clip;
    if (mesher->state.alpha <= 0 || mesher->PixelsPerUnit() <= 0) return false; // faded out, or shrunk to nothing
    // Boxes that merely touch the clip's edge don't count as visible.
    return box.right > clip.left && box.left < clip.right && box.bottom > clip.top && box.top < clip.bottom;
}

} // namespace engine
