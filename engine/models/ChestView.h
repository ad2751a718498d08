#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/core/Event.h"
#include "engine/data/Vectors.h"
#include "engine/ui/Graphic.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class ChestMotion { Wait, Shake, Open };
REFLECT_NAMED_ENUM(ChestMotion, Wait, Shake, Open)

/// What a chest looks like and how it moves: an animation of its own for the shop, for opening and so on.
///
///     "Animations/Boxes": {"Rare": {"class": "ChestAnimation", "color": "#4D8DFF", "animations": [
///         {"name": "idle", "motion": "Wait", "length": 2}, {"name": "open", "motion": "Open", "length": 1.6}]}}
class ChestAnimation : public DataAsset {
public:
    struct Part {
        std::string name;
        ChestMotion motion = ChestMotion::Wait;
        float length = 1; // seconds
        REFLECT(Part, name, motion, length)
    };
    Color color = Rgb(0xC98B52);
    Color accent = Rgb(0xFFC93C);
    Color light = Rgb(0xFFE9A8);
    std::vector<Part> animations;
    REFLECT(ChestAnimation, color, accent, light, animations)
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
