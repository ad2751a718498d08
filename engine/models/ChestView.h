#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/core/Event.h"
#include "engine/models/Model.h"
#include "engine/ui/Graphic.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// What a chest looks like and how it moves: an animation of its own for the shop, for opening and so on.
///
///     "Animations/Boxes": {"Rare": {"class": "ChestAnimation", "model": "Models/Items/Chest", "animations": [
///         {"name": "idle", "clip": "Animations/ChestWait"}, {"name": "open", "clip": "Animations/ChestOpen"}]}}
class ChestAnimation : public DataAsset {
public:
    Ref<Model> model;
    Color light = Rgb(0xFFE9A8); // shines out as far as the joint "Jaw" is open
    std::vector<AnimationState> animations;
    REFLECT(ChestAnimation, model, light, animations)
};

/// A chest on a screen. Moves on unscaled time, as screens do.
class ChestView : public Graphic {
public:
    REFLECT_DERIVED(ChestView, Graphic, animation)

    Event<> onFinished; // an animation that doesn't loop has come to its end, and holds it

    /// Shows another chest, closed and still.
    void SetAnimation(Ref<ChestAnimation> newAnimation);
    /// By its name in the data; false when there is none.
    bool Play(std::string_view name, bool loops);
    bool IsPlaying() const { return part >= 0 && !isOver; }

    void OnFrame() override;
    void Draw(Canvas& canvas, const Rect& area) override;

private:
    Ref<ChestAnimation> animation;
    int part = -1;
    float moment = 0; // seconds
    bool loops = false;
    bool isOver = false;
};

} // namespace engine
