#include "game/presentation/controls/SpellJoyStick.h"

#include "engine/data/TextFormat.h"
#include "engine/tween/UiTweens.h"
#include "engine/view/StickKeys.h"
#include "game/combat/core/buffs/Buff.h"
#include "game/combat/core/buffs/CharacterBuffs.h"
#include "game/combat/core/records/BuffInfo.h"
#include "game/combat/core/records/SpellChangesParameter.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/BuffAddData.h"
#include "game/core/UINameType.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/WindowEventData.h"
#include "game/presentation/loading/GraphicLoader.h"

#include <algorithm>

namespace game {
namespace {

/// The buff that a cast of the spell gives its owner first, if that has any effect.
const BuffData* OwnBuffOf(const Spell& spell) {
    if (spell.CastBuffIds.empty()) return nullptr;
    const BuffAddData* add = ContentManager::Instance()->GetSpellBuffAddData(spell.CastBuffIds.front());
    if (!add || add->BuffAddType == SpellBuffAddType::Target) return nullptr;
    const BuffData* row = ContentManager::Instance()->GetBuffData(add->BuffID);
    return row && !row->EffectsID.empty() ? row : nullptr;
}

bool IsSameKind(const std::shared_ptr<Spell>& a, const std::shared_ptr<Spell>& b) {
    return a && b && a->SpellData.SpellID == b->SpellData.SpellID;
}

} // namespace

void SpellJoyStick::OnStarted() {
    EventDispatcher& bus = APIEventManager::Dispatcher();
    bus.RegisterListener(EventID::SpellStateChanged, this, &SpellJoyStick::OnSpellStateChanged);
    bus.RegisterListener(EventID::SpellStatusChanged, this, &SpellJoyStick::OnSpellStatusChanged);
    bus.RegisterListener(EventID::GameLevelCleared, this, &SpellJoyStick::StopTimedRing);
    bus.RegisterListener(EventID::OnBuffDuration, this, &SpellJoyStick::OnBuffDuration);
    bus.RegisterListener(EventID::AfterTakeBuffEvent, this, &SpellJoyStick::OnAfterTakeBuff);
    bus.RegisterListener(EventID::GameStateChanged, this, &SpellJoyStick::OnGameStateChanged);
    bus.RegisterListener(EventID::HeroRevived, this, &SpellJoyStick::HideRing);
    bus.RegisterListener(EventID::OpenWindow, this, &SpellJoyStick::OnOpenWindow);
}

void SpellJoyStick::OnEnabled() {
    if (spell) Start(LoadSpellImage(spell->SpellData.Icon));
}

void SpellJoyStick::OnDisabled() {
    ModifiedJoystick::OnDisabled();
    earlyPress.reset();
}

void SpellJoyStick::SetSpell(std::uint8_t slot, std::shared_ptr<game::Spell> newSpell) {
    const bool isAnother = newSpell != spell;
    SpellSlot = slot;
    spell = std::move(newSpell);
    if (!spell) return;
    if (auto* keys = GetComponent<engine::StickKeys>()) {
        const CastingType type = spell->SpellData.CastingTypeFlags;
        keys->aimRange = Has(type, CastingType::Location) ? spell->GetCastRange() : 0;
    }
    RefreshCooldown();
    if (isAnother) {
        // The marks of the last spell would stay: no event about that one is heard any more.
        HideRing();
        imageLocked->GetObject().SetActive(false);
        goLockByDebuff->SetActive(spell->Status == SpellStatus::LockedByDebuff);
        ShowCooldown(spell->State == SpellState::Cooldown);
    }
    Start(LoadSpellImage(spell->SpellData.Icon));
}

engine::Task<> SpellJoyStick::LoadSpellImage(std::string icon) {
    if (!overrideHandleIcon || !imageSpellIcon) co_return;
    wantedIcon = icon;
    imageSpellIcon->picture = nullptr;
    if (icon.empty()) co_return;
    auto picture = co_await GraphicLoader::Instance().LoadTextureAsync(icon);
    if (wantedIcon == icon) imageSpellIcon->picture = std::move(picture);
}

// Touches

bool SpellJoyStick::CanInteract() const {
    return spell && spell->CanBeInteracted();
}

void SpellJoyStick::OnPointerDown(const engine::Pointer& pointer) {
    earlyPress = pointer;
    BeginEarlyPress();
}

void SpellJoyStick::BeginEarlyPress() {
    if (earlyPress && CanInteract()) ModifiedJoystick::OnPointerDown(*std::exchange(earlyPress, std::nullopt));
}

void SpellJoyStick::OnDrag(const engine::Pointer& pointer) {
    BeginEarlyPress();
    if (!spell || spell->SpellData.NonTargetingIndicate) return;
    if (CanInteract() || IsHolding()) ModifiedJoystick::OnDrag(pointer);
}

void SpellJoyStick::OnPointerUp(const engine::Pointer& pointer) {
    BeginEarlyPress();
    earlyPress.reset();
    // A press that a pause has cleared casts nothing, but a skill that charges still waits for its release.
    const bool isCharging = spell && spell->SpellData.IsSupportHoldingLogic &&
                            (spell->State == SpellState::Casting || spell->State == SpellState::Channeling);
    if (IsHolding() || isCharging) ModifiedJoystick::OnPointerUp(pointer);
}

void SpellJoyStick::Clear() {
    earlyPress.reset();
    ModifiedJoystick::Clear();
    imageSpellCooldown->fill = 0;
    textCooldown->text.clear();
}

// Cooldown and locks

void SpellJoyStick::OnFrame() {
    BeginEarlyPress();
    ModifiedJoystick::OnFrame();
    if (!spell) return;
    if (spell->State == SpellState::Cooldown) RefreshCooldown();
    if (spell->CurrentCooldown <= 0) ShowCooldown(false);
    HideRingOfEndedBuff();
}

void SpellJoyStick::RefreshCooldown() {
    const float left = spell->CurrentCooldown;
    const float whole = spell->GetCoolDown();
    imageSpellCooldown->fill = whole > 0 ? std::clamp(left / whole, 0.0f, 1.0f) : 0;
    textCooldown->text = engine::FormatNumber(left, left > 1 ? "0" : "0.0");
}

void SpellJoyStick::ShowCooldown(bool isShown) {
    imageSpellCooldown->GetObject().SetActive(isShown && showImageCooldown);
    textCooldown->GetObject().SetActive(isShown && showTextCooldown);
}

void SpellJoyStick::OnSpellStateChanged(const SpellStateChangesParameter& change) {
    if (!spell || change.Spell != spell) return;
    if (spell->Status == SpellStatus::Locked || spell->Status == SpellStatus::LockedByDebuff) return;
    switch (change.NewState) {
    case SpellState::Ready:
    case SpellState::WaitForCast: return ShowCooldown(false);
    case SpellState::Cooldown: return BeginCooldown();
    case SpellState::Reload:
        imageSpellCooldown->GetObject().SetActive(false);
        imageSpellCooldown->fill = 1;
        return;
    default: return;
    }
}

void SpellJoyStick::BeginCooldown() {
    if (spell->SpellData.SpellSlotType == SpellSlotType::NormalAttackSlot) return;
    // The release of a button that nobody holds would fire the skill that the player is aiming with another one.
    const bool wasHeld = IsHolding();
    ForceUp();
    if (wasHeld) OnPointerUpEvent.Post(*this);
    ShowCooldown(true);
}

void SpellJoyStick::OnSpellStatusChanged(const SpellStatusChangesParameter& change) {
    if (!spell || change.Spell != spell || spell->Status == SpellStatus::LockedByDebuff) return;
    switch (change.NewStatus) {
    case SpellStatus::Locked:
        imageLocked->GetObject().SetActive(true);
        if (!useNormalAttackHoldingLogic || !useNormalAttackHoldingLogic->Value()) Clear();
        return;
    case SpellStatus::Disabled: return Clear();
    case SpellStatus::Activated:
        imageLocked->GetObject().SetActive(false);
        if (spell->State == SpellState::Cooldown) ShowCooldown(true);
        return;
    default: return;
    }
}

void SpellJoyStick::LockSpellByDebuff(bool isLock) {
    if (!spell) return;
    goLockByDebuff->SetActive(isLock);
    spell->SetStatus(isLock ? SpellStatus::LockedByDebuff : spell->Status);
}

// The ring

void SpellJoyStick::ShowRing() {
    HideRing();
    goBuffDuration->SetActive(true);
}

void SpellJoyStick::HideRing() {
    isBuffDuraion = false;
    buffTweener.Kill();
    if (auto followed = std::exchange(buff, {}).lock()) followed->OnBuffProgress.RemoveAllOf(this);
    goBuffDuration->SetActive(false);
    imageBuffFill->fill = 1;
}

void SpellJoyStick::StopTimedRing() {
    if (isBuffDuraion) HideRing();
}

void SpellJoyStick::BuffDuration(float seconds) {
    ShowRing();
    isBuffDuraion = true;
    buffTweener =
        engine::TweenFill(*imageBuffFill, 0, seconds).SetEase(engine::Ease::Linear).OnComplete([this] { HideRing(); });
}

void SpellJoyStick::OnBuffDuration(const BuffDurationParam& timed) {
    if (!timed.isActive) return StopTimedRing();
    if (IsSameKind(timed.spell, spell)) BuffDuration(timed.duration);
}

void SpellJoyStick::OnAfterTakeBuff(const BuffInfo& taken) {
    if (isBuffDuraion || !IsSameKind(taken.SpellSource, spell)) return;
    const BuffData* row = OwnBuffOf(*spell);
    const CharacterBuffs* buffs = taken.Target ? taken.Target->CharacterBuff() : nullptr;
    if (!row || !buffs) return;
    const auto found = std::ranges::find(buffs->Buffs, row->ID, &Buff::GetBuffID);
    if (found == buffs->Buffs.end()) return;

    ShowRing();
    buff = *found;
    (*found)->OnBuffProgress.Add(this, &SpellJoyStick::BuffProgressListener);
}

void SpellJoyStick::BuffProgressListener(float progress, float duration) {
    if (progress >= duration) return HideRing();
    imageBuffFill->fill = 1 - progress / duration;
}

void SpellJoyStick::HideRingOfEndedBuff() {
    if (isBuffDuraion || !goBuffDuration->IsActive()) return;
    // A buff that is used up or dispelled reports no last progress.
    const auto followed = buff.lock();
    if (!followed || followed->IsEnded()) HideRing();
}

void SpellJoyStick::OnGameStateChanged(GameStates state) {
    if (state == GameStates::LevelCleared) buffTweener.Pause();
    if (state == GameStates::Start) buffTweener.Resume();
}

void SpellJoyStick::OnOpenWindow(const OpenWindowEventData& request) {
    const UINameType window = request.windowType;
    if (window == UINameType::GameResultWindow || window == UINameType::ReviveHeroWindow) HideRing();
}

} // namespace game
