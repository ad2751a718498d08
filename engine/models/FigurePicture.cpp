/*
 * Fits a posed model into a rectangle and draws it there, for live figures on a screen and for
 * pictures made from models. DrawModel poses a Sitter, measures it, derives scale and origin from
 * the bounds, then poses it again and paints. Measure and Paint both use the bones that Take sets,
 * so a Take has to come before either.
 */
#include "engine/models/FigurePicture.h"

#include "engine/core/IdleClock.h"
#include "engine/draw/Picture.h"
#include "engine/models/ModelPainter.h"
#include "engine/ui/Theme.h"
#include "engine/view/WorldCanvas.h"

#include <cmath>

namespace engine {
namespace {

constexpr float measuringUnit = 400; // canvas units
constexpr float marginOnBox = 0.11f; // shares of a picture
constexpr float marginAlone = 0.03f;
constexpr float bustDrop = 0.03f; // share of a bust by which its middle lies below that of the head

/// A model as it sits for one picture, with what it holds.
class Sitter {
public:
    Sitter(const Model& model, const ModelShot& shot) : rig(model.GetRig()), shot(shot) {
        glm::vec3 turn = shot.turn.value_or(rig.sitting.turn);
        // The half turn brings the side that looks along +z round to the eye, which Paint puts at
        // z = -10.
        place = Frame::Turned({0, 0, -turn.z}) * Frame::Turned({-turn.x, 0, 0}) * Frame::Turned({0, 180 + turn.y, 0});
    }
    void Take(const Pose& newPose, float time) {
        pose = newPose;
        rig.Place(pose, time, bones);
    }

    /// What it covers around its origin, in units of the model.
    Rect Measure(Canvas& canvas) const {
        int head = rig.FindBone("Head");
        // A bust is a square about the head bone, not measured bounds; y changes sign because it
        // grows downwards on the canvas.
        if (float bust = rig.sitting.bust; shot.isBust && bust > 0 && head != Rig::none) {
            glm::vec3 middle = place(bones[head].origin);
            return Rect::Around({middle.x, bust * bustDrop - middle.y}, bust, bust);
        }
        Rect bounds;
        // Lays the model out at 400 canvas units to one of its own and asks for bounds instead of
        // drawing: 200 wide there becomes 0.5.
        Paint(canvas, {0, 0}, measuringUnit, [&](ModelPainter& painter) { bounds = painter.Bounds(); });
        return {bounds.x / measuringUnit, bounds.y / measuringUnit, bounds.width / measuringUnit,
                bounds.height / measuringUnit};
    }

    void Paint(Canvas& canvas, glm::vec2 origin, float unit, const std::function<void(ModelPainter&)>& finish) const {
        WorldCanvas world(canvas, {.eye = {0, 0, -10}, .focus = unit / rig.scale, .isFlat = true, .center = origin},
                          {});
        ModelPainter painter(world, {});
        Showing showing{.place = place, .tinge = shot.tinge, .pose = pose, .time = shot.time, .bones = bones};
        painter.Add(rig, showing);
        if (shot.held) painter.AddHeld(shot.held->GetRig(), rig, showing);
        finish(painter);
    }

private:
    const Rig& rig;
    const ModelShot& shot;
    Frame place;
    Pose pose;
    std::vector<Frame> bones;
};

} // namespace

void DrawModel(Canvas& canvas, const Model& model, const Rect& area, const ModelShot& shot) {
    const Ref<AnimationClip>& clip = model.GetRig().sitting.clip;
    Pose pose = shot.pose.value_or(clip ? clip->PoseAt(0) : Pose());
    Sitter sitter(model, shot);
    sitter.Take(shot.fittedPose.value_or(pose), 0);
    Rect bounds = sitter.Measure(canvas);
    if (bounds.width <= 0 || bounds.height <= 0) return;

    float unit = area.height / bounds.height;
    // Bounds of 1 by 1.6 in an area of 100 by 200 give 125 by height and 100 by width; a standing
    // model keeps the 125 and may overlap the sides.
    if (!shot.stands) unit = std::min(unit, area.width / bounds.width);
    glm::vec2 origin = area.Center() - bounds.Center() * unit;
    // Centres the model's own origin, so that something held out to one side doesn't push the
    // figure over.
    if (shot.stands) origin.x = area.Center().x;
    sitter.Take(pose, shot.time);
    sitter.Paint(canvas, origin, unit, [](ModelPainter& painter) { painter.Draw(); });
}

void FigurePicture::Draw(Canvas& canvas, const Rect& area) {
    if (!model) return;
    ModelShot shot{.held = held.Get(), .stands = true, .tinge = {.alpha = alpha}};
    if (clip) {
        // Wrapped before it becomes a float, which would lose fine steps at large values.
        shot.time = static_cast<float>(std::fmod(idleClock->UnscaledNow(), 1000.0));
        shot.pose = clip->PoseAt(std::fmod(shot.time / clip->length, 1.0f));
        shot.fittedPose = Pose();
    }
    DrawModel(canvas, *model, area, shot);
}

std::shared_ptr<Picture> Portrayal::Paint() const {
    auto figure = Draw([&](Canvas& canvas, const Rect& area) {
        if (!model) return;
        bool isBust = !isWhole && model->GetRig().sitting.bust > 0;
        float margin = isBust ? 0 : area.height * (box.empty() ? marginAlone : marginOnBox);
        DrawModel(canvas, *model, area.Inset(margin), {.held = held.Get(), .isBust = isBust});
    });
    if (box.empty()) return figure;
    return Draw([&](Canvas& canvas, const Rect& area) {
        Rect face = DrawFrame(canvas, area, box);
        // If the frame leaves 80 of 100 in height, the middle 0.8 of the figure is shown, starting
        // at 0.1, so it is cropped and not squashed.
        float visible = face.height / area.height;
        canvas.Image(face, *figure, {.part = {0, (1 - visible) / 2, 1, visible}, .radius = theme->Box(box).radius});
    });
}

} // namespace engine
