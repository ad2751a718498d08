#include "engine/models/Afterimage.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/models/Figure.h"
#include "engine/models/FigurePainter.h"

namespace engine {

void Afterimage::Take(const Figure& figure) {
    look = figure.look;
    pose = figure.CurrentPose();
    place = figure.CurrentPlace();
    age = 0;
    GetTransform().SetPosition(place.ground);
}

void Afterimage::OnLateFrame() {
    age += Time::Delta();
}

void Afterimage::Draw(WorldCanvas& canvas, ViewPass pass) {
    place.standing = canvas.GetProjection().Standing();
    Tinge tinge{.color = color, .share = 0.8f, .alpha = 0.5f * (1 - age / time)};
    FigurePainter(canvas, look, FigureRig(look, pose, place), {.body = tinge, .head = tinge}).Draw();
}

} // namespace engine
