/*
 * Posts `onSelect` on a click and leaves it to the listener to call `Active`, which plays the
 * change of look.
 */
#include "game/meta/menu/chapters/ButtonDifficult.h"

#include "engine/tween/UiTweens.h"
#include "engine/ui/UiRect.h"

using namespace engine;

namespace game {

void ButtonDifficult::OnCreated() {
    button->onClick.Add(this, [this] { onSelect.Post(*this); });
}

void ButtonDifficult::Active(bool selected, bool animated) {
    constexpr float length = 0.3f; // seconds
    constexpr float lag = 0.15f;
    KillTweens(*this);
    auto fade = [&](Graphic& graphic, float delay) {
        // An inactive graphic has to be switched on before it can fade in, while one that fades
        // out stays on until its tween is done.
        if (selected) graphic.GetObject().SetActive(true);
        Tween tween = TweenAlpha(graphic, selected ? 1 : 0, length).SetDelay(delay).SetTarget(*this);
        tween.OnComplete([shown = Ref(&graphic), selected] { shown->GetObject().SetActive(selected); });
    };
    // When selected, the highlight fades over 0 to 0.3 s and the name over 0.15 to 0.45 s; when
    // deselected, the two swap places.
    fade(*highlightObject, selected ? 0 : lag);
    fade(*textDifficult, selected ? lag : 0);
    TweenAnchoredPosition(icon->GetRect(), selected ? selectedIconAnchorPos : normalIconAnchorPos, length)
        .SetDelay(selected ? lag : 0)
        .SetTarget(*this);
    if (!animated) KillTweens(*this, TweenEnd::Complete);
}

} // namespace game
