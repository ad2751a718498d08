#include "game/presentation/controls/SpellGauges.h"

#include "engine/tween/UiTweens.h"
#include "game/combat/core/spells/HitStack.h"
#include "game/core/events/APIEventManager.h"

namespace game {
namespace {

constexpr float gaugeStepTime = 0.1f; // seconds
constexpr float gaugePulseScale = 1.2f;
constexpr float fullCharge = 0.92f; // fraction from which a charge counts as full

} // namespace

bool SpellGauge::Fill(float cur, float max, float fullAt) {
    const float ratio = max > 0 ? cur / max : 0;
    for (engine::Image* image : {icnBgr.Get(), icnBorder.Get()}) {
        image->GetObject().SetActive(true);
        engine::KillTweens(*image);
        engine::TweenFill(*image, ratio, gaugeStepTime);
    }
    icnBorder->GetTransform().SetLocalScale(glm::vec3(1));
    if (ratio < fullAt) return false;
    engine::TweenScale(*icnBorder, gaugePulseScale, gaugeStepTime).SetLoops(2, engine::LoopKind::Yoyo);
    return true;
}

void SpellJoyStickCharge::OnCreated() {
    if (!spellJoystick) spellJoystick = GetComponent<SpellJoyStick>();
    APIEventManager::Dispatcher().RegisterListener(EventID::OnUISpellCharge, this, &SpellJoyStickCharge::OnSpellCharge);
}

void SpellJoyStickCharge::OnSpellCharge(const OnUISpellChargeParam& charge) {
    if (charge.spell && charge.spell == spellJoystick->Spell()) SetFillAmout(charge.cur, charge.max);
}

void SpellJoyStickCharge::SetFillAmout(float cur, float max) {
    Fill(cur, max, fullCharge);
}

void SpellJoyStickNft::OnCreated() {
    icnBgr->fill = 0;
    icnBorder->fill = 0;
    APIEventManager::Dispatcher().RegisterListener(EventID::OnHitStack, this, &SpellJoyStickNft::OnHitStack);
}

void SpellJoyStickNft::OnHitStack(const OnHitStackParam& stack) {
    SetFillAmout(stack.cur, stack.max);
}

void SpellJoyStickNft::SetFillAmout(float cur, float max) {
    icnTarget->GetObject().SetActive(Fill(cur, max, 1));
}

} // namespace game
