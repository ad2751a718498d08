#pragma once
#include "engine/models/Model.h"
#include "engine/view/Renderer.h"

namespace engine {

class Figure;

/// A weapon or tool. Below a part of a figure it lies in that hand and is drawn with the figure; anywhere else it lies
/// where its object is, pointing forwards.
class Item : public Renderer {
public:
    Ref<Model> model;
    float scale = 1; // in a hand it grows with its holder as well
    REFLECT(Item, model, scale)

    void OnEnabled() override { FindHolder(); }
    void OnLateFrame() override { FindHolder(); }
    void OnDisabled() override { LeaveHolder(); }
    std::uint32_t Passes() const override { return holder || !model ? 0 : In(ViewPass::Bodies); }
    void Draw(WorldCanvas& canvas, ViewPass pass) override;

private:
    friend class Figure;
    void FindHolder();
    void LeaveHolder();

    Ref<Figure> holder;
    const SceneObject* below = nullptr; // the holder's child that it lies in; only compared
};

} // namespace engine
