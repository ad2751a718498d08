#pragma once
#include "engine/models/FigureLook.h"
#include "engine/view/Renderer.h"

namespace engine {

class Figure;

/// A weapon or tool. Below a part of a figure it lies in that hand and is drawn with the figure; anywhere else it lies
/// where its object is, pointing forwards.
class Item : public Renderer {
public:
    ItemLook look;
    float height = 1.1f; // of the figure that it would suit, in metres; only counts while nobody holds it
    REFLECT(Item, look, height)

    void OnEnabled() override { FindHolder(); }
    void OnLateFrame() override { FindHolder(); }
    void OnDisabled() override { LeaveHolder(); }
    std::uint32_t Passes() const override { return holder ? 0 : In(ViewPass::Bodies); }
    void Draw(WorldCanvas& canvas, ViewPass pass) override;

private:
    friend class Figure;
    void FindHolder();
    void LeaveHolder();

    Ref<Figure> holder;
    const SceneObject* below = nullptr; // the holder's child that it lies in; only compared
    int part = 0;                       // which of the holder's parts that is
};

} // namespace engine
