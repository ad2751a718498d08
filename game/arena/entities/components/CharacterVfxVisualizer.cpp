/*
 * Turns the server's calls for burning, freezing, hits and knock-ups into changes of the model's
 * materials and position on clients. For burning and freezing the server counts the causes and
 * sends whether any is left; a client then fades the strength with a tween and writes it to the
 * materials. The flash and the lift are single events without a count. A separate component scales
 * the opacity of the renderer beside it.
 */
#include "game/arena/entities/components/CharacterVfxVisualizer.h"

#include "engine/core/Loop.h"
#include "engine/view/Renderer.h"
#include "game/arena/entities/ArenaEntity.h"

#include <algorithm>

namespace arena {
namespace {

constexpr float fullLookStrength = 0.5f;
constexpr float lookFadeTime = 0.35f; // seconds
constexpr double hitFlashTime = 0.1;  // seconds
constexpr std::string_view hitFlashFlag = "_Fresnel_Active";

} // namespace

bool CharacterVfxVisualizer::Look::CountCause(bool active) {
    // The floor at zero swallows a surplus false, which would otherwise cancel a later true. Two
    // causes count 1, 2; the first to end leaves 1 and still returns true.
    causes = std::max(causes + (active ? 1 : -1), 0);
    return causes > 0;
}

void CharacterVfxVisualizer::OnCreated() {
    entity = GetComponent<ArenaEntity>();
}

void CharacterVfxVisualizer::ActiveStunVfx(bool active) {
    if (IsServer()) ClientRpcActiveStunVfx(active);
}

void CharacterVfxVisualizer::VisualKnockInAirborne(int duration, int height) {
    if (IsServer()) ClientRpcVisualKnockInAirborne(duration, height);
}

void CharacterVfxVisualizer::ActiveBurnVfx(bool active) {
    if (IsServer()) ClientRpcActiveBurnVfx(burn.CountCause(active));
}

void CharacterVfxVisualizer::ActiveFreezeVfx(bool active) {
    if (IsServer()) ClientRpcActiveFreezeVfx(freeze.CountCause(active));
}

void CharacterVfxVisualizer::TriggerHitVfx() {
    if (IsServer()) return ClientRpcActiveHitVfx();
    engine::Start(DoActiveHitVfx());
}

void CharacterVfxVisualizer::OnModelChanged() {
    for (const Look* look : {&burn, &freeze}) {
        if (look->isShown) Paint(*look);
    }
}

void CharacterVfxVisualizer::Fade(Look& look, bool active) {
    // The server sends a state for every cause that comes or goes, so two overlapping burns send
    // true twice; the second must not restart the fade.
    if (active == look.isWanted) return;
    look.isWanted = active;
    look.isShown = true;
    Paint(look);

    // The old fade ends first, or two tweens would write the same strength. The new one sets out
    // from the present strength: a look ended at 0.2 falls from there.
    look.fade.Kill();
    look.fade = engine::TweenValue(*this, look.strength, active ? fullLookStrength : 0, lookFadeTime,
                                   [this, &look](float strength) {
                                       look.strength = strength;
                                       Paint(look);
                                   });
    look.fade.OnComplete([this, &look] {
        look.isShown = look.isWanted;
        Paint(look);
    });
}

void CharacterVfxVisualizer::Paint(const Look& look) const {
    SetOnMaterials(look.flag, look.isShown ? 1 : 0);
    SetOnMaterials(look.power, look.strength);
}

bool CharacterVfxVisualizer::SetOnMaterials(std::string_view name, float value) const {
    if (!entity) return false;
    const std::vector<engine::Renderer*> parts = entity->GetAllModelGraphicPart();
    for (engine::Renderer* part : parts) {
        if (part) part->OwnMaterial().Set(name, value);
    }
    return !parts.empty();
}

engine::Task<> CharacterVfxVisualizer::DoActiveHitVfx() {
    // A hit during a flash does not prolong it. Without graphic parts isFlashing stays false, so
    // the next hit can try again.
    if (isFlashing || !SetOnMaterials(hitFlashFlag, 1)) co_return;
    isFlashing = true;
    co_await engine::Delay(hitFlashTime);
    isFlashing = false;
    SetOnMaterials(hitFlashFlag, 0);
}

void CharacterVfxVisualizer::DoKnockInAirBorne(int duration, int height) {
    const engine::Ref<engine::SceneObject> holder = entity ? entity->GraphicHolder() : nullptr;
    if (!holder) return;
    knockInAirborneSequence.Kill();

    auto moveTo = [&](float y) {
        // Half the time goes up and half down: 1000 ms make 0.5 s each way, and a height of 2000
        // lifts by 2 units.
        const float seconds = static_cast<float>(duration) / 1000 / 2;
        return engine::TweenLocalPosition(*holder, {0, y, 0}, seconds).SetEase(engine::Ease::OutQuint);
    };
    knockInAirborneSequence = engine::StartSequence(*this);
    knockInAirborneSequence.Append(moveTo(static_cast<float>(height) / 1000)).Append(moveTo(0)).OnKill([holder] {
        if (holder) holder->GetTransform().SetLocalPosition(glm::vec3(0));
    });
}

void RendererTransparentHandler::Initialize() {
    if (const auto* renderer = GetComponent<engine::Renderer>())
        materialDefaultAlpha = renderer->GetMaterial().Number("_Alpha", 1);
}

void RendererTransparentHandler::SetOpacity(float share) {
    // Scaling the stored default keeps calls from adding up: with 0.5, semi-transparent is 0.4
    // however often it is set. Where a renderer exists, Initialize fills the default that is
    // dereferenced below.
    if (!materialDefaultAlpha) Initialize();
    if (auto* renderer = GetComponent<engine::Renderer>())
        renderer->OwnMaterial().Set("_Alpha", *materialDefaultAlpha * share);
}

} // namespace arena
