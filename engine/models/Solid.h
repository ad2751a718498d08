#pragma once
#include "engine/animation/Animator.h"
#include "engine/models/Model.h"
#include "engine/view/Renderer.h"

namespace engine {

struct Frame;
struct Projection;

/// A thing that stands in a level: walls, props, pits. Material values: see `Tinge`. What is tall, such as a tree,
/// turns transparent while it hides a figure.
class Solid : public Renderer {
public:
    Ref<Model> model;
    glm::vec3 size{1};      // stretches the model
    bool isTiled = false;   // repeats it for every metre of its width and depth instead
    Ref<Animator> animator; // moves its bones; may be none
    REFLECT(Solid, model, size, isTiled, animator)

    std::uint32_t Passes() const override;
    float Reach() const override;
    void Draw(WorldCanvas& canvas, ViewPass pass) override;

private:
    bool HidesSomebody(const Projection& view) const;
    void DrawShadow(WorldCanvas& canvas, const Frame& place, float alpha) const;

    float clearness = 0; // from 0 to 1, while it lets somebody be seen
};

} // namespace engine
