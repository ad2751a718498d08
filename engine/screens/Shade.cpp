#include "engine/screens/Shade.h"

#include "engine/tween/Tween.h"
#include "engine/ui/Theme.h"
#include "engine/ui/UiRect.h"

namespace engine {
namespace {

constexpr float fadeSeconds = 0.15f;

} // namespace

Shade& Shade::Create(SceneObject& parent) {
    UiRect& rect = UiRect::Create("Shade", parent);
    rect.Fill();
    rect.fillsWindow = true;
    rect.GetObject().SetActive(false);
    return rect.GetObject().AddComponent<Shade>();
}

void Shade::FadeTo(float goal) {
    KillTweens(*this);
    TweenValue(*this, strength, goal, fadeSeconds, [this](float value) { strength = value; })
        .SetUnscaled()
        .OnComplete([this] { GetObject().SetActive(strength > 0); });
}

void Shade::FadeIn() {
    GetObject().SetActive(true);
    FadeTo(1);
}

void Shade::FadeOut() {
    if (GetObject().IsActiveSelf()) FadeTo(0);
}

void Shade::Draw(Canvas& canvas, const Rect& area) {
    DrawBox(canvas, area, theme->Box("dim"), {}, Color{1, 1, 1, strength});
}

} // namespace engine
