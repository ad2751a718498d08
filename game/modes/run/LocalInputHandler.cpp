#include "game/modes/run/LocalInputHandler.h"

#include "engine/core/Log.h"
#include "engine/core/Maths.h"
#include "engine/core/Time.h"
#include "engine/view/StickKeys.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/spells/SpellCaster.h"
#include "game/combat/core/units/ChampionCharacter.h"
#include "game/core/GameHelper.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/RunEventData.h"
#include "game/core/events/SpellEventData.h"
#include "game/presentation/controls/SpellJoyStick.h"
#include "game/presentation/indicators/ASpellVisualizer.h"

namespace game {
namespace {

/// A skill that charges shows its aim by itself, since a release casts it however little the stick is pushed.
bool IsCharging(const SpellJoyStick& button) {
    return button.Spell() && button.Spell()->SpellData.IsSupportHoldingLogic &&
           button.Spell()->State == SpellState::Casting;
}

bool IsShootButton(const SpellJoyStick& button) {
    return button.Spell() && button.Spell()->SpellData.SpellSlotType == SpellSlotType::NormalAttackSlot;
}

} // namespace

void LocalInputHandler::OnCreated() {
    if (!*instance) *instance = this;
    EventDispatcher& bus = APIEventManager::Dispatcher();
    bus.RegisterListener(EventID::CreateChampion, this, &LocalInputHandler::OnCreateChampion);
    bus.RegisterListener(EventID::GameStateChanged, this, &LocalInputHandler::OnGameStateChanged);
    bus.RegisterListener(EventID::OnSpellInputDown, this, &LocalInputHandler::OnSpellInputDown);
    bus.RegisterListener(EventID::OnSpellInputDrag, this, &LocalInputHandler::OnSpellInputDrag);
    bus.RegisterListener(EventID::OnSpellInputUp, this, &LocalInputHandler::OnSpellInputUp);
    bus.RegisterListener(EventID::OnSpellInputHold, this, &LocalInputHandler::OnSpellInputHold);
    bus.RegisterListener(EventID::OnSpellInputClear, this, &LocalInputHandler::HideAim);
    bus.RegisterListener(EventID::OnKeyboardSpellInputDown, this, &LocalInputHandler::OnKeyboardSpellInputDown);
    bus.RegisterListener(EventID::OnKeyboardSpellInputUp, this, &LocalInputHandler::OnKeyboardSpellInputUp);
    bus.RegisterListener(EventID::OnMovementInputHold, this, &LocalInputHandler::OnMovementInputHold);
    bus.RegisterListener(EventID::OnMovementInputUp, this, &LocalInputHandler::StopMoving);
    bus.RegisterListener(EventID::GoToNextLevel, this, &LocalInputHandler::StopMoving);
}

void LocalInputHandler::SetControllingUnit(AttackableUnit* unit) {
    controllingUnit = unit;
    *engine::aimOrigin = unit ? &unit->GetObject() : nullptr;
}

void LocalInputHandler::OnCreateChampion(const CreateChampionEventData& created) {
    if (created.isLocalPlayer) SetControllingUnit(created.champion.Get());
}

// Moving

void LocalInputHandler::OnMovementInputHold(glm::vec2 direction) {
    input = {direction.x, 0, direction.y};
    isMovementPressing = true;
}

void LocalInputHandler::StopMoving() {
    if (controllingUnit) controllingUnit->StopMovement();
    isMovementPressing = false;
}

void LocalInputHandler::OnLateFrame() {
    if (currentGameState != GameStates::Running && currentGameState != GameStates::LevelCleared) return;
    if (!isMovementPressing || !controllingUnit) return;
    controllingUnit->MoveDirection(engine::Normalized(input) * engine::Time::Delta());
    controllingUnit->RotateTo(glm::vec3(0, GameHelper::Angle(input), 0));
}

// Casting

SpellCaster* LocalInputHandler::Caster() const {
    return controllingUnit ? controllingUnit->SpellCaster() : nullptr;
}

SpellCaster* LocalInputHandler::CasterFor(const SpellJoyStick& button) const {
    SpellCaster* caster = YieldsToSkill(button) ? nullptr : Caster();
    if (caster) caster->SelectSpell(button.SpellSlot);
    return caster;
}

bool LocalInputHandler::YieldsToSkill(const SpellJoyStick& button) const {
    if (!IsShootButton(button) || !latestSkillButton || !latestSkillButton->Spell()) return false;
    using enum SpellState;
    const SpellState state = latestSkillButton->Spell()->State;
    return latestSkillButton->IsHolding() || state == Casting || state == Channeling || state == Dashing;
}

ASpellVisualizer* LocalInputHandler::Visualizer() const {
    return controllingUnit ? controllingUnit->SpellVisualizer() : nullptr;
}

void LocalInputHandler::OnSpellInputDown(SpellJoyStick& button) {
    if (!IsShootButton(button)) {
        latestSkillButton = &button;
        HideAim(); // of the shoot button
    }
    if (auto* caster = Caster()) caster->OnSpellJoyStickPressDown(button.SpellSlot);
    if (auto* visualizer = Visualizer()) visualizer->ActiveVisualizer(button.SpellSlot);
}

void LocalInputHandler::OnSpellInputDrag(const SpellJoyStick& button) {
    if (YieldsToSkill(button)) return;
    if (auto* caster = CasterFor(button)) caster->OnSpellJoyStickDrag(button.Direction());
    auto* visualizer = Visualizer();
    if (!visualizer || IsCharging(button)) return;
    if (button.HandleInDeadZone) {
        visualizer->DisableVisualizer();
        // A smoothed stick reports every frame.
        if (std::exchange(isAiming, false)) engine::Log::Info("hide spell visualizer OnSpellJoyStickDrag");
    } else if (button.IsHolding()) { // The drag may have cast the spell, whose cooldown has released the button.
        isAiming = true;
        visualizer->VisualizeSpell(button.SpellSlot, button.Direction());
    }
}

void LocalInputHandler::OnSpellInputUp(const SpellJoyStick& button) {
    if (auto* caster = CasterFor(button)) caster->OnSpellJoyStickPressUp(button.HandleInDeadZone);
    HideAim();
}

void LocalInputHandler::OnSpellInputHold(const SpellJoyStick& button) {
    if (auto* caster = CasterFor(button)) caster->OnSpellJoyStickHold();
}

void LocalInputHandler::HideAim() {
    if (auto* visualizer = Visualizer()) visualizer->DisableVisualizer();
}

void LocalInputHandler::OnKeyboardSpellInputDown(const InputCastSpellData& key) {
    if (auto* caster = Caster()) caster->OnSpellJoyStickPressDown(key.slot);
}

void LocalInputHandler::OnKeyboardSpellInputUp() {
    if (auto* caster = Caster()) caster->OnSpellJoyStickPressUp(false);
}

} // namespace game
