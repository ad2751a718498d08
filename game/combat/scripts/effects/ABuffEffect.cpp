#include "game/combat/scripts/effects/ABuffEffect.h"

#include "engine/core/Log.h"
#include "engine/data/Numbers.h"
#include "game/combat/core/buffs/Buff.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/LabelledValues.h"
#include "game/core/events/APIEventManager.h"
#include "game/presentation/effects/VfxManager.h"
#include "game/presentation/sounds/SfxManager.h"

#include <stdexcept>

using namespace engine;

namespace game {
namespace {

bool IsHero(const AttackableUnit* unit) {
    return unit && unit->CharData().CharacterType == CharacterType::Champion;
}

} // namespace

ABuffEffect::ABuffEffect(const BuffEffectSetup& setup)
    : Watched(setup.target), TargetUnit(&setup.target), BuffEffectData(setup.data), Buff(setup.buff.weak_from_this()) {
    ABuffEffect::SetSource(setup.from);
    APIEventManager::Dispatcher().RegisterListener(EventID::HeroRevived, this, &ABuffEffect::OnHeroRevived);
}

void ABuffEffect::SetStackCount(int newStackCount) {
    StackCount = newStackCount;
    OnSetStack();
}

void ABuffEffect::SetSource(AttackableUnit* from) {
    FromUnit = from;
    involvesHero = IsHero(from) || IsHero(TargetUnit.Get());
    isSelfApplied = TargetUnit == from;
}

void ABuffEffect::OnHeroRevived(AttackableUnit* hero) {
    if (!involvesHero) return;
    if (isSelfApplied) TargetUnit = hero;
    FromUnit = hero;
}

const std::string& ABuffEffect::Text(std::string_view label) const {
    return LabelledValues(BuffEffectData.AdditionalData).Text(label);
}

int ABuffEffect::Whole(std::string_view label) const {
    return LabelledValues(BuffEffectData.AdditionalData).Whole(label);
}

float ABuffEffect::Decimal(std::string_view label) const {
    return LabelledValues(BuffEffectData.AdditionalData).Decimal(label);
}

int ABuffEffect::Truncated(float cookie) {
    return Saturate<int>(cookie);
}

void ABuffEffect::PlayVfx(int vfxID, const glm::vec3& position, const glm::quat& rotation, AttackableUnit* from,
                          AttackableUnit* target) {
    VfxManager::Instance().VisualizeVfx(vfxID, position, rotation, from, nullptr, target);
}

void ABuffEffect::PlayVfxs(std::span<const int> vfxIDs, const glm::vec3& position, const glm::quat& rotation,
                           AttackableUnit* from, AttackableUnit* target) {
    for (int vfxID : vfxIDs) PlayVfx(vfxID, position, rotation, from, target);
}

void ABuffEffect::PlaySfx(int playSfxID, const glm::vec3& position, InGameObject* target) {
    SfxManager::Instance().PlayPreset(playSfxID, position, target);
}

std::shared_ptr<ABuffEffect> BuffEffectCreator::CreateBuffEffect(Buff& buff, AttackableUnit* from,
                                                                 AttackableUnit& target, const BuffEffectData* data) {
    if (!data) {
        Log::Info("Create Buff Effect Failed");
        return nullptr;
    }
    auto effect = Create(data->ScriptName, {.buff = buff, .from = from, .target = target, .data = *data});
    if (!effect) throw std::logic_error("not implement buff effect " + data->ScriptName);
    return effect;
}

} // namespace game
