#include "game/hud/battle/InGameWindow.h"
#include "engine/ui/UiRect.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/events/APIEventManager.h"

namespace game {

void InGameWindow::ConnectControls() {
    movementJoystick->OnDragEvent.Add(this, &InGameWindow::OnMovementDrag);
    movementJoystick->OnPointerUpEvent.Add(this, &InGameWindow::StopMoving);

    auto passOn = [this](ModifiedJoystick::Listeners& touches, EventID id) {
        touches.Add(this, [id](ModifiedJoystick& button) { APIEventManager::Dispatcher().PostEvent(id, &button); });
    };
    auto connect = [&](SpellJoyStick& button) {
        passOn(button.OnPointerDownEvent, EventID::OnSpellInputDown);
        passOn(button.OnPointerUpEvent, EventID::OnSpellInputUp);
        passOn(button.OnDragEvent, EventID::OnSpellInputDrag);
        passOn(button.OnJoystickClear, EventID::OnSpellInputClear);
    };
    for (const auto& button : activeSpellJoysticks) {
        connect(*button);
        spellOriginPos.push_back(button->GetRect().anchoredPosition);
    }
    connect(*normalSpellJoysticks);
    passOn(normalSpellJoysticks->OnPointerHold, EventID::OnSpellInputHold);
}

void InGameWindow::OnMovementDrag(ModifiedJoystick& stick) {
    if (stick.HandleInDeadZone) return StopMoving();
    APIEventManager::Dispatcher().PostEvent(EventID::OnMovementInputHold, stick.Direction());
}

void InGameWindow::StopMoving() {
    APIEventManager::Dispatcher().PostEvent(EventID::OnMovementInputUp);
}

void InGameWindow::OnSpellsChange(AttackableUnit* unit) {
    if (unit && Properties().localCharacter == unit) LaySpells();
}

void InGameWindow::LaySpells() {
    std::size_t skills = 0;
    bool canShoot = false;
    if (const AttackableUnit* hero = Properties().localCharacter.Get()) {
        bool hasMainAttack = false; // that of slot 0, which no other replaces
        for (const auto& [slot, spell] : hero->Spells()) {
            const SpellSlotType kind = spell ? spell->SpellData.SpellSlotType : SpellSlotType::PassiveSlot;
            if (kind == SpellSlotType::ActiveSlot && skills < activeSpellJoysticks.size()) {
                activeSpellJoysticks[skills++]->SetSpell(slot, spell);
            } else if (kind == SpellSlotType::NormalAttackSlot && !hasMainAttack) {
                normalSpellJoysticks->SetSpell(slot, spell);
                canShoot = true;
                hasMainAttack = slot == 0;
            }
        }
    }
    // Buttons that stay are not switched off in between, which would end a press.
    for (std::size_t i = 0; i < activeSpellJoysticks.size(); ++i) {
        activeSpellJoysticks[i]->GetObject().SetActive(i < skills);
    }
    ActiveShootButton(canShoot);
}

void InGameWindow::RestoreSpellPositions() {
    for (std::size_t i = 0; i < spellOriginPos.size(); ++i) {
        activeSpellJoysticks[i]->GetRect().anchoredPosition = spellOriginPos[i];
    }
}

void InGameWindow::ActiveJoystickFortut(bool isActive) {
    for (const auto& button : activeSpellJoysticks) button->GetObject().SetActive(isActive);
}

void InGameWindow::ActiveShootButton(bool isActive) {
    normalSpellJoysticks->GetObject().SetActive(isActive);
}

void InGameWindow::OnSpellLockByDebuff(const std::pair<std::shared_ptr<Spell>, bool>& lock) {
    const auto& [spell, isLocked] = lock;
    for (const auto& button : activeSpellJoysticks) {
        if (spell && button->Spell() == spell) button->LockSpellByDebuff(isLocked);
    }
}

void InGameWindow::ClearControls() {
    movementJoystick->Clear();
    normalSpellJoysticks->Clear();
    for (const auto& button : activeSpellJoysticks) button->Clear();
}

} // namespace game
