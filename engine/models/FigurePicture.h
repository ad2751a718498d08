#pragma once
#include "engine/assets/DrawnPicture.h"
#include "engine/models/Tinge.h"
#include "engine/ui/Graphic.h"

namespace engine {

/// How a model is shown on a screen.
struct ModelShot {
    const Model* held = nullptr;   // in its right hand
    std::optional<glm::vec3> turn; // these two replace what the model's `Sitting` says
    std::optional<Pose> pose;
    bool isBust = false;            // only head and shoulders, if the model has a bust
    bool stands = false;            // on the lower edge and as high as the area, however wide that makes it
    std::optional<Pose> fittedPose; // that fills the area, so that a model keeps its size while it moves
    Tinge tinge;
    float time = 0;
};

/// Draws a model as large as fits an area.
void DrawModel(Canvas& canvas, const Model& model, const Rect& area, const ModelShot& shot = {});

/// A figure on a screen. Stands on the lower edge of its rectangle and is as high as that, measured at rest.
class FigurePicture : public Graphic {
public:
    Ref<Model> model;
    Ref<Model> held;
    Ref<AnimationClip> clip; // that it repeats; none: it keeps still
    REFLECT_DERIVED(FigurePicture, Graphic, model, held, clip)

    void Draw(Canvas& canvas, const Rect& area) override;
};

/// A picture of a model, on a box of the theme if one is named: avatars, cards, and the icons of items.
///
///     "Graphics/Avatar": {"Anh": {"class": "Portrayal", "box": "tile.purple", "model": "Models/Figures/Anh"}}
class Portrayal : public DrawnPicture {
public:
    Ref<Model> model;
    Ref<Model> held;
    std::string box;
    bool isWhole = false; // else only head and shoulders, if the model has a bust
    REFLECT_DERIVED(Portrayal, DrawnPicture, model, held, box, isWhole)

    std::shared_ptr<Picture> Paint() const override;
};

} // namespace engine
