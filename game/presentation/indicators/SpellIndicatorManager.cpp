#include "game/presentation/indicators/SpellIndicatorManager.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Rotation.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/GameHelper.h"
#include "game/core/events/APIEventManager.h"

namespace game {
namespace {

std::optional<glm::vec3> TelegraphAnchor(const TriggerSpellIndicatorEventData& request) {
    using enum CastingType;
    const CastingType type = request.spellData->CastingTypeFlags;
    if (type == (AOE | Target) || type == (AOE | Location)) return request.castInfo->TargetPosition;
    if (type != SelfDirection && type != (AOE | SelfDirection) && type != (AOE | Location | Self)) return {};
    return request.actor ? request.actor->Position() : request.forcePosition;
}

glm::quat TelegraphHeading(const glm::vec3& direction) {
    return engine::Rotation::FromYaw(GameHelper::Angle(direction));
}

} // namespace

void SpellIndicatorManager::OnCreated() {
    if (!*instance) *instance = this;
    EventDispatcher& bus = APIEventManager::Dispatcher();
    bus.RegisterListener(EventID::TriggerShowSpellIndicator, this, &SpellIndicatorManager::OnShowIndicator);
    bus.RegisterListener(EventID::TriggerUpdateSpellIndicator, this, &SpellIndicatorManager::OnUpdateIndicator);
    bus.RegisterListener(EventID::TriggerRotateSpellIndicator, this, &SpellIndicatorManager::OnRotateIndicator);

    // The telegraphs lie below the manager, so they go with it.
    const auto poolOf = [this](engine::Ref<SpellIndicatorVisualizer> original) {
        return std::make_unique<ObjectPooler>(
            [this, original]() -> IPoolableObject& { return engine::Instantiate(*original, &GetObject()); });
    };
    pools = {poolOf(rectangleIndicator), poolOf(circleIndicator), poolOf(coneIndicator), poolOf(arrowIndicator)};
}

SpellIndicatorVisualizer* SpellIndicatorManager::ShowSpellIndicator(const TriggerSpellIndicatorEventData& request) {
    const auto shape = static_cast<std::size_t>(request.rangeIndicatorConfig->ShapeType);
    if (shape >= pools.size() || !request.castInfo) return nullptr;
    std::erase_if(dicSpellIndicator,
                  [&](const auto& entry) { return !entry.second || entry.first == request.spell.get(); });
    const std::optional<glm::vec3> anchor = TelegraphAnchor(request);
    if (!anchor) return nullptr;

    auto& marker = pools[shape]->GetObject<SpellIndicatorVisualizer>();
    dicSpellIndicator[request.spell.get()] = &marker;
    marker.Init(request.forcePosition.value_or(glm::vec3(anchor->x, 0, anchor->z)),
                TelegraphHeading(request.castInfo->CastDirection));
    marker.SetData(request);
    return &marker;
}

SpellIndicatorVisualizer* SpellIndicatorManager::MarkerOf(const Spell& spell) const {
    const auto found = dicSpellIndicator.find(&spell);
    return found == dicSpellIndicator.end() ? nullptr : found->second.Get();
}

void SpellIndicatorManager::OnUpdateIndicator(const Spell& spell) {
    if (auto* marker = MarkerOf(spell)) marker->UpdateCurrentTimeing(spell.CurrentCastTime);
    OnRotateIndicator(spell);
}

void SpellIndicatorManager::OnRotateIndicator(const Spell& spell) {
    auto* marker = MarkerOf(spell);
    if (marker && spell.Owner)
        marker->SetRotate(TelegraphHeading(spell.Owner->FaceDirection()), spell.Owner->Position());
}

} // namespace game
