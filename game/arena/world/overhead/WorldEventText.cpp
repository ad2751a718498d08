/*
 * Shows floating texts for damage and heals and reuses their objects through a pool. The service
 * turns an event into content and colour, takes a text, and calls SetData before AnimationShow,
 * which needs the position for its arc and the entity for its bush check. When the show ends, a
 * callback hands the text back to the service.
 */
#include "game/arena/world/overhead/WorldEventText.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Random.h"
#include "engine/tween/Tween.h"
#include "game/arena/entities/ArenaEntity.h"
#include "game/arena/entities/components/BushVisionHandler.h"

using namespace engine;

namespace arena {
namespace {

constexpr glm::vec3 parkedTextPosition{1000};
// Limits the texts at rest in the pool, not those in flight.
constexpr int mostIdleTexts = 200;

// Seconds
constexpr float textArcTime = 1;
constexpr float textFadeInTime = 0.3f;
constexpr float textFadeOutDelay = 0.8f;
constexpr float textFadeOutTime = 0.2f;
// Must outlast the arc and the fade, which both end after 1 second (0.8 + 0.2), or their tweens
// would still be changing a text that has gone back to the pool.
constexpr float textShowTime = 1.1f;

// Units
constexpr float textAside = 0.6f; // from the middle of whoever is hit, who must stay in sight
constexpr float textLeastDrift = 0.1f;
constexpr float textRise = 0.5f;
constexpr float textArcHeight = 1.5f; // of the curve's control point, above the ground

} // namespace

void WorldEventText::SetData(const glm::vec3& position, std::string content, const Color& color, ArenaEntity* entity) {
    GetTransform().SetPosition(position);
    text->text = std::move(content);
    text->color = color;
    attachEntity = entity;
}

void WorldEventText::AnimationShow(std::function<void()> onComplete) {
    // The callback runs before this method returns, so the text may already be back in the pool or
    // destroyed, and the caller must not use it afterwards.
    if (IsEntityHidden()) return onComplete();
    Arc();
    // Sets the alpha to 0 before the object is switched on, so the text doesn't flash up at full
    // strength.
    Fade();
    GetObject().SetActive(true);
    CallAfter(*this, textShowTime, std::move(onComplete));
}

void WorldEventText::Release() {
    GetObject().SetActive(false);
    GetTransform().SetPosition(parkedTextPosition);
}

bool WorldEventText::IsEntityHidden() const {
    const BushVisionHandler* vision = attachEntity ? attachEntity->BushVision() : nullptr;
    return vision && vision->IsInBush() && !vision->IsRevealed();
}

void WorldEventText::Arc() {
    // The sign of the drift picks the side, and its size how far the text travels. A drift of 0.4
    // starts 0.6 to the right and ends 0.5 farther on.
    const float drift = Random::Range(-1.0f, 1.0f);
    const float side = drift >= 0 ? 1 : -1;
    const glm::vec3 start = GetTransform().Position() + glm::vec3(side * textAside, 0, 0);
    const glm::vec3 end = start + glm::vec3(drift + side * textLeastDrift, textRise, 0);
    const glm::vec3 control((start.x + end.x) / 2, textArcHeight, start.z);
    TweenValue(*this, 0.0f, 1, textArcTime, [=, this](float t) {
        // A cubic Bézier curve whose two control points coincide.
        const float rest = 1 - t;
        // The two control points' weights add up to 3 * rest * t, because rest + t is 1. Halfway
        // that is 0.75.
        GetTransform().SetPosition(rest * rest * rest * start + 3 * rest * t * control + t * t * t * end);
    });
}

void WorldEventText::Fade() {
    const auto setAlpha = [this](float alpha) { text->color.a = alpha; };
    setAlpha(0);
    TweenValue(*this, 0.0f, 1, textFadeInTime, setAlpha).SetEase(Ease::OutExpo);
    TweenValue(*this, 1.0f, 0, textFadeOutTime, setAlpha).SetEase(Ease::OutExpo).SetDelay(textFadeOutDelay);
}

void CoreGameplayEventTextService::OnCreated() {
    Listen(CoreGameplayEventID::TextServiceShowDamage, this, &CoreGameplayEventTextService::OnShowDamageText);
    Listen(CoreGameplayEventID::TextServiceShowHeal, this, &CoreGameplayEventTextService::OnShowHealText);
}

void CoreGameplayEventTextService::OnShowDamageText(const WorldEventDamageTextData& data) {
    if (data.isMissed) return ShowText(data, "Missed", missedColor);
    ShowText(data, data.isCrit ? "<sprite=0> " + data.text : data.text, damageColor);
}

void CoreGameplayEventTextService::OnShowHealText(const WorldEventTextData& data) {
    ShowText(data, data.text, healColor);
}

void CoreGameplayEventTextService::ShowText(const WorldEventTextData& data, std::string content, const Color& color) {
    auto* text = textPool.Take(textHolder.Get()).GetComponent<WorldEventText>();
    text->SetData(data.position, std::move(content), color, data.attachEntity.Get());
    // The service may be gone when the show ends, so the callback holds a reference that it can
    // test.
    text->AnimationShow([self = Ref(this), text] {
        if (self) self->GiveBack(*text);
    });
}

// The pool's factory. Releasing the new text puts it into the same state as one that GiveBack
// returns.
SceneObject& CoreGameplayEventTextService::CreateText(SceneObject* parent) {
    WorldEventText& text = Instantiate(*textObject, parent);
    text.Release();
    return text.GetObject();
}

void CoreGameplayEventTextService::GiveBack(WorldEventText& text) {
    text.Release();
    // With 199 at rest this text becomes the 200th; with 200 it is destroyed.
    if (textPool.Resting() < mostIdleTexts) {
        textPool.GiveBack(text.GetObject());
    } else {
        Destroy(&text.GetObject());
    }
}

} // namespace arena
