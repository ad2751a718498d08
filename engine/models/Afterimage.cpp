#include "engine/models/Afterimage.h"

#include "engine/core/Rotation.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/models/Figure.h"
#include "engine/view/WorldCanvas.h"

namespace engine {

void Afterimage::Take(const Figure& figure) {
    const Transform& place = figure.GetTransform();
    model = figure.GetModel();
    pose = figure.CurrentPose();
    yaw = Rotation::YawOf(place.Forward());
    scale = place.Scale().y;
    reach = figure.Reach();
    age = 0;
    GetTransform().SetPosition(place.Position());
}

void Afterimage::OnLateFrame() {
    age += Time::Delta();
}

void Afterimage::Draw(WorldCanvas& canvas, ViewPass pass) {
    Frame place = Frame::Standing(GetTransform().Position(), yaw, canvas.GetProjection().Standing());
    Tinge tinge{.color = color, .share = 0.8f, .alpha = 0.3f * (1 - age / time)};
    ModelPainter::Draw(canvas, model->GetRig(),
                       {.place = place.Scaled(glm::vec3(scale)), .tinge = tinge, .pose = pose});
}

} // namespace engine
