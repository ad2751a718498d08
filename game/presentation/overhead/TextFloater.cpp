#include "game/presentation/overhead/TextFloater.h"

#include "engine/core/App.h"
#include "engine/core/Time.h"
#include "engine/tween/UiTweens.h"
#include "engine/view/Camera.h"
#include "game/combat/core/NormalGameControllerStates.h"
#include "game/combat/core/units/AttackableUnit.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/vector_relational.hpp>

using namespace engine;

namespace game {
namespace {

/// Points of the unit square from a low-discrepancy sequence: as even as random ones, but each far from the last few,
/// so that the numbers of one blast don't cover each other. It leaves the battle's random numbers alone.
struct TextScatter {
    glm::vec2 point{0.5f};
    glm::vec2 Next() { return point = glm::fract(point + glm::vec2(0.7548777f, 0.5698403f)); }
};
const PerApp<TextScatter> textScatter;

/// Where the texts in sight come to, on the canvas.
struct TakenPlaces {
    struct Place {
        glm::vec2 middle;
        double until;
    };
    std::vector<Place> places;

    bool IsFree(glm::vec2 middle) const {
        constexpr glm::vec2 room{120, 50}; // that a number takes
        return std::ranges::none_of(
            places, [&](const Place& taken) { return glm::all(glm::lessThan(glm::abs(taken.middle - middle), room)); });
    }
};
const PerApp<TakenPlaces> takenPlaces;

} // namespace

void PoppingUpTextAnimation::Animate(std::function<void()> onFinished) {
    const glm::vec2 scatter = textScatter->Next() * 2.0f - 1.0f;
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
    const glm::vec2 rise = ChooseRise();
    const glm::vec2 foot = startPosition + glm::vec2(std::copysign(aside, rise.x), 0);
    rectTransform->anchoredPosition = foot;
    TweenAnchoredPosition(*rectTransform, startPosition + rise, lifeTime);
    TweenAnchoredPosition(*rectTransform, foot, lifeTime).SetEase(Ease::InCubic).SetDelay(lifeTime + staticDelay);
    Pop(std::move(onFinished));
}

glm::vec2 PoppingUpTextAnimationWorld::ChooseRise() const {
    glm::vec2 rise = (textScatter->Next() * glm::vec2(2, 1) - glm::vec2(1, 0)) * randomPosition;
    const Camera* camera = Camera::Main();
    const auto seen = camera ? camera->ToCanvas(GetTransform().Position()) : std::nullopt;
    const AttackableUnit* hero = NormalGameControllerStates::Hero();
    const float fromHero = hero ? GetTransform().Position().x - hero->Position().x : 0;
    rise.x = std::copysign(aside + std::abs(rise.x), fromHero != 0 ? fromHero : rise.x);
    if (!seen) return rise;
    constexpr float halfWidth = 60; // of a usual number
    const Rect window = camera->Area();
    if (std::abs(seen->place.x + rise.x - window.Center().x) > window.width / 2 - halfWidth) rise.x = -rise.x;

    constexpr float step = 10;
    constexpr glm::vec2 upwards{1, -1}; // on the canvas
    auto& places = takenPlaces->places;
    std::erase_if(places, [](const auto& place) { return place.until < Time::Now(); });
    while (!takenPlaces->IsFree(seen->place + rise * upwards)) rise.y += step;
    places.push_back({seen->place + rise * upwards, Time::Now() + 2 * lifeTime + staticDelay});
    return rise;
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
