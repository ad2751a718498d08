#pragma once
#include "engine/animation/Animator.h"
#include "engine/models/Model.h"
#include "engine/view/Renderer.h"

namespace engine {

struct Frame;

/// A thing that stands in a level: walls, props, pits. Material values: see `Tinge`.
class Solid : public Renderer {
public:
    Ref<Model> model;
    glm::vec3 size{1};    // stretches the model
    bool isTiled = false; // repeats it for every metre of its width and depth instead
    Ref<Animator> animator; // moves its bones; may be none
    REFLECT(Solid, model, size, isTiled, animator)

    std::uint32_t Passes() const override;
    float Reach() const override;
    void Draw(WorldCanvas& canvas, ViewPass pass) override;

private:
    void DrawShadow(WorldCanvas& canvas, const Frame& place, float alpha) const;
};

} // namespace engine
