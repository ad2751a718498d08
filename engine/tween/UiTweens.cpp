/*
 * Builds tweens for UI objects by giving TweenProperty a way to read the present value, a way to
 * write a new one, the target and the seconds. Plain fields go through TweenField, while values
 * with their own getter and setter are reached through those.
 */
#include "engine/tween/UiTweens.h"

#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UiGroup.h"
#include "engine/ui/UiRect.h"

namespace engine {
namespace {

/// A tween over a plain field.
template <class O, class Base, class T>
Tween TweenField(O& object, T Base::* field, const T& to, float seconds) {
    // The member pointer is captured by value and the object is handed in at each call, so the
    // lambdas hold no reference to this function's locals.
    return TweenProperty(
        object, [field](O& owner) { return owner.*field; }, [field](O& owner, const T& value) { owner.*field = value; },
        to, seconds);
}

} // namespace

Tween TweenAnchoredPosition(UiRect& rect, glm::vec2 to, float seconds) {
    return TweenField(rect, &UiRect::anchoredPosition, to, seconds);
}

Tween TweenSize(UiRect& rect, glm::vec2 to, float seconds) {
    return TweenProperty(
        rect, [](UiRect& owner) { return owner.Size(); }, [](UiRect& owner, glm::vec2 size) { owner.SetSize(size); },
        to, seconds);
}

Tween TweenAlpha(UiGroup& group, float to, float seconds) {
    return TweenField(group, &UiGroup::alpha, to, seconds);
}

Tween TweenAlpha(Graphic& graphic, float to, float seconds) {
    return TweenField(graphic, &Graphic::alpha, to, seconds);
}

Tween TweenColor(Graphic& graphic, const Color& to, float seconds) {
    // The beginning comes from ShownColor but the steps go into `color`, so the two needn't be
    // equal when the tween starts.
    return TweenProperty(
        graphic, [](Graphic& owner) { return owner.ShownColor(); },
        [](Graphic& owner, const Color& color) { owner.color = color; }, to, seconds);
}

Tween TweenFill(Image& image, float to, float seconds) {
    return TweenField(image, &Image::fill, to, seconds);
}

Tween TweenSlider(Slider& slider, float to, float seconds) {
    // Steps pass through SetValue, so whatever the slider does on a change happens during the
    // tween too.
    return TweenProperty(
        slider, [](Slider& owner) { return owner.Value(); }, [](Slider& owner, float value) { owner.SetValue(value); },
        to, seconds);
}

Tween TweenScroll(ScrollView& view, glm::vec2 share, float seconds) {
    return TweenProperty(
        view, [](ScrollView& owner) { return owner.Share(); },
        [](ScrollView& owner, glm::vec2 value) { owner.SetShare(value); }, share, seconds);
}

} // namespace engine
