#pragma once
#include "engine/draw/ColorFields.h"
#include "engine/models/Model.h"
#include "engine/view/Renderer.h"

namespace engine {

class Figure;

/// A figure as it stood at one moment, fading away: what somebody quick leaves behind. Its object can go when it is
/// over.
class Afterimage : public Renderer {
public:
    float time = 0.35f; // seconds until it is gone
    Color color = Rgb(0x9AF3FF);
    REFLECT(Afterimage, time, color)

    /// Begins anew with the figure's present pose and place.
    void Take(const Figure& figure);
    bool IsOver() const { return age >= time; }

    void OnLateFrame() override;
    std::uint32_t Passes() const override { return IsOver() || !model ? 0 : In(ViewPass::Bodies); }
    float Reach() const override { return reach; }
    void Draw(WorldCanvas& canvas, ViewPass pass) override;

private:
    Ref<Model> model;
    Pose pose;
    float yaw = 0;
    float scale = 1;
    float reach = 0;
    float age = 1e9f;
};

} // namespace engine
