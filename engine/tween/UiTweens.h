#pragma once
#include "engine/tween/Tween.h"

namespace engine {

class Graphic;
class Image;
class ScrollView;
class Slider;
class UiGroup;
class UiRect;

// Tweens over what is on a screen. They run on game time unless `SetUnscaled` is called.

Tween TweenAnchoredPosition(UiRect& rect, glm::vec2 to, float seconds);
Tween TweenSize(UiRect& rect, glm::vec2 to, float seconds);
Tween TweenAlpha(UiGroup& group, float to, float seconds);
Tween TweenAlpha(Graphic& graphic, float to, float seconds);
Tween TweenColor(Graphic& graphic, const Color& to, float seconds);
Tween TweenFill(Image& image, float to, float seconds);
Tween TweenSlider(Slider& slider, float to, float seconds);
/// Shares of the way from the beginning, 0, to the end, 1.
Tween TweenScroll(ScrollView& view, glm::vec2 share, float seconds);

} // namespace engine
