#include "game/modes/run/NormalGameControllerStates.h"

#include "game/combat/core/units/AttackableUnit.h"
#include "game/modes/run/BattleSceneData.h"

namespace game {

void NormalGameControllerStates::OnCreated() {
    SetLocalPlayer(nullptr); // the variable outlives scenes
}

AttackableUnit* NormalGameControllerStates::LocalPlayer() const {
    return localPlayer->Value().Get();
}

void NormalGameControllerStates::SetLocalPlayer(AttackableUnit* unit) {
    localPlayer->SetValue(unit);
}

void NormalGameControllerStates::RemoveLocalPlayer() {
    if (AttackableUnit* hero = LocalPlayer()) hero->PoolRelease();
}

} // namespace game
