#include "game/presentation/indicators/TargetSelector.h"

#include "game/combat/core/records/DamageInfo.h"
#include "game/core/events/APIEventManager.h"

namespace game {

void TargetSelector::OnCreated() {
    EventDispatcher& bus = APIEventManager::Dispatcher();
    bus.RegisterListener(EventID::AutoAimSelected, this, &TargetSelector::OnAutoAimSelected);
    bus.RegisterListener(EventID::CharacterDie, this, &TargetSelector::OnCharacterDie);
    bus.RegisterListener(EventID::GameStateChanged, this, &TargetSelector::OnGameStateChanged);
    bus.RegisterListener(EventID::HeroRevived, this, &TargetSelector::OnHeroRevived);
}

void TargetSelector::OnAutoAimSelected(const AttackableUnit* picked) {
    const bool isLocal = localCharacterVariable->Value().Get() == actor.Get();
    const bool isShown = isLocal || picked == actor.Get();
    vfxHolder->SetActive(isShown);
    if (isShown) vfxSelector->OwnMaterial().Set("_Color", isLocal ? localCharacterColor : targetedColor);
}

void TargetSelector::OnCharacterDie(const CharacterDieParameters& death) {
    if (death.Victim.Get() == actor.Get()) vfxHolder->SetActive(false);
}

void TargetSelector::OnGameStateChanged(GameStates state) {
    if (state == GameStates::Start) OnAutoAimSelected(nullptr);
}

} // namespace game
