#include "game/presentation/overhead/TextFloater.h"

#include "engine/core/App.h"
#include "engine/tween/UiTweens.h"

#include <random>

using namespace engine;

namespace game {
namespace {

/// Texts have their own source of chance, so that they never change the course of a battle.
struct TextScatter {
    std::minstd_rand generator;
    float Between(float low, float high) { return std::uniform_real_distribution(low, high)(generator); }
};
const PerApp<TextScatter> textScatter;

} // namespace

void PoppingUpTextAnimation::Animate(std::function<void()> onFinished) {
    const glm::vec2 scatter{textScatter->Between(-1, 1), textScatter->Between(-1, 1)};
    rectTransform->anchoredPosition = startPosition + scatter * randomPosition;
    Pop(std::move(onFinished));
}

void PoppingUpTextAnimation::Pop(std::function<void()> onFinished) {
    rectTransform->GetTransform().SetLocalScale(glm::vec3(startScale));
    TweenScale(*rectTransform, endScale, lifeTime).SetEase(Ease::OutBack);
    TweenScale(*rectTransform, startScale, lifeTime)
        .SetEase(Ease::InCubic)
        .SetDelay(lifeTime + staticDelay)
        .OnComplete(std::move(onFinished));
}

void PoppingUpTextAnimationWorld::Animate(std::function<void()> onFinished) {
    startPosition = rectTransform->anchoredPosition;
    hasMoved = true;
    const glm::vec2 scatter{textScatter->Between(-1, 1), textScatter->Between(0, 1)};
    TweenAnchoredPosition(*rectTransform, startPosition + scatter * randomPosition, lifeTime);
    TweenAnchoredPosition(*rectTransform, startPosition, lifeTime)
        .SetEase(Ease::InCubic)
        .SetDelay(lifeTime + staticDelay);
    Pop(std::move(onFinished));
}

void PoppingUpTextAnimationWorld::OnDisabled() {
    if (std::exchange(hasMoved, false) && rectTransform) rectTransform->anchoredPosition = startPosition;
}

void TextFloater::SetData(std::string content, const Color& color, bool isCritical) {
    text->color = isCritical ? criticalColor : color;
    text->size = isCritical ? criticalSize : normalSize;
    SetData(std::move(content));
}

void TextFloater::SetData(std::string content) {
    text->text = std::move(content);
    if (floatAnimation) floatAnimation->Animate([this] { OnAnimateFinished(); });
}

void TextFloater::OnAnimateFinished() {
    if (Pool) Pool->ReleasePoolObject(*this);
}

} // namespace game
