/*
 * Carries the state of a character or crate to the bars and texts above it. The hit point handlers
 * subscribe to change events when they are created, except on a server, and read the current
 * values anew at each event. The magazine handler is told over the network which spell to watch
 * and subscribes to that. The head UI is looked up at each use, and without one the display is
 * left alone.
 */
#include "game/arena/world/overhead/BarHandlers.h"

#include "game/arena/entities/components/CharacterAttributeController.h"
#include "game/arena/entities/components/CharacterStats.h"
#include "game/arena/world/overhead/ArenaCharacterHeadUI.h"
#include "game/arena/world/props/LevelCrateProp.h"

#include <cmath>

using namespace engine;

namespace arena {
namespace {

/// Rounded up, so that nobody who is alive shows 0.
std::string HpText(float hp) {
    // For example, 0.2 hit points show as 1, and exactly 0 as 0.
    return std::to_string(Truncate(std::ceil(hp)));
}

void ShowBarPart(const Ref<FillerBar>& bar, bool isShown) {
    if (bar) bar->GetObject().SetActive(isShown);
}

} // namespace

// Hit points

void CharacterHpBarHandler::OnCreated() {
    if (App::Current().IsServer()) return;
    auto* attributes = GetComponent<CharacterAttributeController>();
    attributes->onCurrentHpChanged.Add(this, &CharacterHpBarHandler::OnHpChanged);
    attributes->onCurrentVirtualHpChanged.Add(this, &CharacterHpBarHandler::OnHpChanged);
}

void CharacterHpBarHandler::SetColor(bool isRedTeam) {
    if (auto* headUI = ArenaCharacterHeadUI::Of(*this))
        headUI->hpBar->SetFillerColor(isRedTeam ? redTeamColor : blueTeamColor);
}

// Serves both events and ignores the value it is given, because the two bars depend on hit points
// and shield together.
void CharacterHpBarHandler::OnHpChanged(float) {
    ArenaCharacterHeadUI* headUI = ArenaCharacterHeadUI::Of(*this);
    if (!headUI) return;
    const auto* attributes = GetComponent<CharacterAttributeController>();
    const float hp = attributes->CurrentHP();
    const float shield = attributes->CurrentVirtualHP();
    // A shield that doesn't fit makes the bar stand for more than the maximum.
    const float whole = std::max(GetComponent<ArenaCharacter>()->GetMaxHp(), hp + shield);

    // With a maximum of 1000, 900 hit points and a shield of 300 make whole 1200: the hit points
    // fill 0.75 and the shield covers 0.75 to 1. A shield of 50 fits, so whole stays 1000 and the
    // shield covers 0.9 to 0.95.
    headUI->hpBar->SetPercent(hp, whole);
    // Must follow SetPercent, since the shield begins at the fill that call has just stored.
    headUI->virtualHpBar->SetValue(headUI->hpBar->Fill(), whole > 0 ? (hp + shield) / whole : 0);
    headUI->textHp->text = (shield > 0 ? "<sprite=5>" : "") + HpText(hp);
}

void CrateHpBarHandler::OnCreated() {
    auto* crate = GetComponent<LevelCrateProp>();
    if (!crate || App::Current().IsServer()) return;
    crate->onHpChange.Add(this, &CrateHpBarHandler::OnHpChange);
    if (auto* headUI = ArenaCharacterHeadUI::Of(*this)) headUI->hpBar->SetFillerColor(redTeamColor);
}

void CrateHpBarHandler::OnHpChange() {
    const ArenaCharacterHeadUI* headUI = ArenaCharacterHeadUI::Of(*this);
    if (!headUI) return;
    const auto* crate = GetComponent<LevelCrateProp>();
    headUI->hpBar->SetPercent(crate->CurrentHP(), crate->MaxHP());
    headUI->textHp->text = HpText(crate->CurrentHP());
}

// The name

void CharacterNameBarHandler::SetName(std::string name) {
    if (auto* headUI = ArenaCharacterHeadUI::Of(*this)) headUI->textUserName->text = std::move(name);
}

void CharacterNameBarHandler::SetColor(bool isRedTeam) {
    if (auto* headUI = ArenaCharacterHeadUI::Of(*this)) headUI->textUserName->color = isRedTeam ? colorRed : colorBlue;
}

// The magazine

void CharacterBulletBarHandler::ShowBulletBar(bool isShown, RangeAttackSpell* spell) {
    // The server keeps both values for clients that start later and ask through ServerSyncData;
    // the call below tells those that observe the object now.
    isShowBulletBar = isShown;
    rangeAttackSpell = spell;
    if (IsServer()) ClientRpcShowBulletBar(isShown, rangeAttackSpell);
}

void CharacterBulletBarHandler::ServerSyncData(ConnectionId connection) {
    TargetRpcSyncData(connection, isShowBulletBar, rangeAttackSpell);
}

// Handles both the broadcast and the reply to a single client, so it can run twice for one spell.
// The old subscriptions go first, or each change would be handled twice. This happens before the
// head UI is looked up, so the right spell is watched even without one.
void CharacterBulletBarHandler::DoShowBulletBar(bool isShown, Ref<RangeAttackSpell> spell) {
    if (watchedSpell) {
        watchedSpell->onBulletChanged.RemoveAllOf(this);
        watchedSpell->onChangeState.RemoveAllOf(this);
    }
    watchedSpell = spell;
    if (spell) {
        spell->onBulletChanged.Add(this, &CharacterBulletBarHandler::OnBulletChanged);
        spell->onChangeState.Add(this, &CharacterBulletBarHandler::OnChangeState);
    }

    const ArenaCharacterHeadUI* headUI = ArenaCharacterHeadUI::Of(*this);
    if (!headUI) return;
    ShowBarPart(headUI->bulletBar, isShown);
    ShowBarPart(headUI->reloadBar, isShown);
    if (headUI->bulletBarHolder) headUI->bulletBarHolder->SetActive(isShown);
}

void CharacterBulletBarHandler::OnChangeState(int state) {
    const ArenaCharacterHeadUI* headUI = ArenaCharacterHeadUI::Of(*this);
    if (!headUI) return;
    const bool isReloading = state == RangeAttackSpellState::Reload;
    // The last shot is paid before the reload begins, so the reload bar has not heard of it.
    if (isReloading) headUI->reloadBar->SetPercent(headUI->bulletBar->Fill(), 1);
    ShowBarPart(headUI->reloadBar, isReloading);
    ShowBarPart(headUI->bulletBar, !isReloading);
}

void CharacterBulletBarHandler::OnBulletChanged(int current, int max) {
    const ArenaCharacterHeadUI* headUI = ArenaCharacterHeadUI::Of(*this);
    if (!headUI) return;
    const auto left = static_cast<float>(current);
    const auto whole = static_cast<float>(max);
    // The bullet bar is updated during a reload too, although it is hidden then, so it is right
    // when OnChangeState shows it again.
    if (watchedSpell->CurrentState() == RangeAttackSpellState::Reload) headUI->reloadBar->SetPercent(left, whole);
    headUI->bulletBar->SetPercent(left, whole);
}

} // namespace arena
