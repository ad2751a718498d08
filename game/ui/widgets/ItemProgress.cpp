/*
 * Stores the progress and moves the picture to it, by its fill or by its position. A new call
 * kills the running tween, and without a duration the tween is completed at once.
 */
#include "game/ui/widgets/ItemProgress.h"

#include "engine/tween/UiTweens.h"
#include "engine/ui/UiRect.h"

#include <algorithm>

using namespace engine;

namespace game {

void ItemProgress::SetProgress(float progress, float seconds, bool isOverHeat) {
    _progress = progress;
    moving.Kill();
    if (imageFill->type == Image::Type::Filled) {
        moving = TweenFill(*imageFill, progress, seconds);
    } else if (isOverHeat) {
        moving = StartSequence(*this).Append(Slide(1, seconds / 2)).Append(Slide(progress, seconds / 2));
    } else {
        moving = Slide(progress, seconds);
    }
    if (seconds <= 0) moving.Complete();
}

Tween ItemProgress::Slide(float progress, float seconds) {
    UiRect& bar = imageFill->GetRect();
    // At 0.25 a bar 200 wide goes to x -150. Progress below 0 or above 1 stops at the ends.
    float hidden = std::clamp(1 - progress, 0.0f, 1.0f); // share of it
    return TweenAnchoredPosition(bar, {-bar.Width() * hidden, bar.anchoredPosition.y}, seconds);
}

} // namespace game
