/*
 * Sets a character up from its record, answers what it may do, and applies damage, healing, buffs
 * and death. Set-up stores the record, then fills stats, attributes and statuses, then starts the
 * graphic; the questions and numbers read those controllers. Damage and death are decided on the
 * server, which posts its own events and then calls the clients, where the `DoClient…` methods
 * post the same events and update the display. A client that lacks the record asks for it and
 * rebuilds team, graphic, collider, spells and dead state from the answer.
 */
#include "game/arena/entities/ArenaCharacter.h"

#include "game/arena/core/ArenaEvents.h"
#include "game/arena/core/PresentationEvents.h"
#include "game/arena/entities/ArenaObjectModel.h"
#include "game/arena/entities/body/EntityCollider.h"
#include "game/arena/entities/buffs/CharacterBuffHandler.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/entities/components/CharacterAttributeController.h"
#include "game/arena/entities/components/CharacterVfxVisualizer.h"
#include "game/arena/entities/components/EntityAnimator.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/world/overhead/ArenaCharacterHeadUI.h"
#include "game/core/MathHelper.h"

#include <stdexcept>

namespace arena {

// Looks up the parts once and keeps the pointers. Stats, statuses and attributes are required; the
// buff handler and head UI may be missing, so their users test for null.
void ArenaCharacter::OnCreated() {
    ArenaEntity::OnCreated();
    statController = GetComponent<CharacterStatsController>();
    statusController = GetComponent<CharacterStatusesController>();
    attributeController = GetComponent<CharacterAttributeController>();
    buffHandler = GetComponent<CharacterBuffHandler>();
    headUI = ArenaCharacterHeadUI::Of(*this);
    if (!statController || !statusController || !attributeController)
        throw std::logic_error("a character's template needs its stats, statuses and attributes");
}

// Set-up

void ArenaCharacter::InitializeCharacter(const ScriptableBaseCharacterData& data, int skinId,
                                         const CharacterBaseStatData* overrideStats) {
    // The record and the skin must be stored before `InitializeGraphic`, which reads both.
    LoadCharacterData(data);
    LoadCharacterStats(overrideStats ? *overrideStats : data.baseStatData);
    selectedSkinId = skinId;
    InitializeGraphic();
}

// Keeps a pointer to the record, not a copy, so the record has to outlive the character.
void ArenaCharacter::LoadCharacterData(const ScriptableBaseCharacterData& data) {
    characterData = &data;
    ApplyColliderData(data.colliderSize.Get());
    SetObjectTag(data.tag);
    SetAttackType(data.attackType);
    SetCharacterType(data.characterType);
    SetCharacterClass(data.characterClass);
    LoadAdditionalData(data.additionalData);
    if (BushVision()) BushVision()->SetUpBushVision(data.bushSightRange);
}

void ArenaCharacter::LoadCharacterStats(const CharacterBaseStatData& stats) {
    // Stats come first because the attributes are initialized from them.
    Stats().Initialize(stats);
    Attributes().Initialize(Stats());
    Statuses().Initialize();
}

// Attributes and statuses are not initialized again, unlike in `LoadCharacterStats`.
void ArenaCharacter::SetBaseStats(const CharacterBaseStatData& stats) {
    Stats().Initialize(stats);
}

// The field is not written here but in `DoSetTeam`, which the remote call runs. The three setters
// below work the same way through their own `DoSet…` methods.
void ArenaCharacter::SetTeam(ArenaTeam value) {
    ClientRpcSetTeam.Everywhere(value);
}

void ArenaCharacter::SetAttackType(game::AttackType value) {
    ClientRpcSetAttackType.Everywhere(value);
}

void ArenaCharacter::SetCharacterType(game::CharacterType value) {
    ClientRpcSetCharacterType.Everywhere(value);
}

void ArenaCharacter::SetCharacterClass(game::CharacterClass value) {
    ClientRpcSetCharacterClass.Everywhere(value);
}

// Modifiers

void ArenaCharacter::AddStatModifier(const CharacterStatModifier& modifier) {
    Stats().AddStatModifier(modifier);
}

void ArenaCharacter::RemoveStatModifier(const CharacterStatModifier& modifier) {
    Stats().RemoveStatModifier(modifier);
}

void ArenaCharacter::AddStatModifiers(std::span<const CharacterStatModifier> modifiers) {
    Stats().AddStatModifiers(modifiers);
}

void ArenaCharacter::RemoveStatModifiers(std::span<const CharacterStatModifier> modifiers) {
    Stats().RemoveStatModifiers(modifiers);
}

void ArenaCharacter::AddStatusModifier(const CharacterStatusModifier& modifier) {
    Statuses().AddStatusModifier(modifier);
}

void ArenaCharacter::RemoveStatusModifier(const CharacterStatusModifier& modifier) {
    Statuses().RemoveStatusModifier(modifier);
}

void ArenaCharacter::AddStatusModifiers(std::span<const CharacterStatusModifier> modifiers) {
    Statuses().AddStatusModifiers(modifiers);
}

void ArenaCharacter::RemoveStatusModifiers(std::span<const CharacterStatusModifier> modifiers) {
    Statuses().RemoveStatusModifiers(modifiers);
}

// What it may do

bool ArenaCharacter::Is(CharacterStatusType status) const {
    return Statuses().GetStatusValue(status);
}

bool ArenaCharacter::IsDead() const {
    return Is(CharacterStatusType::Died);
}

engine::Task<bool> ArenaCharacter::IsDeadAsync() {
    return Statuses().GetStatusValueAsync(CharacterStatusType::Died);
}

// Shared by attacking, casting, moving and rotating, so a status added here blocks all four.
bool ArenaCharacter::IsDisabled() const {
    return IsDead() || Is(CharacterStatusType::Stun) || Is(CharacterStatusType::Knockback);
}

bool ArenaCharacter::CanBeTargeted() const {
    return !IsDead() && Is(CharacterStatusType::CanBeTargeted);
}

bool ArenaCharacter::CanTakeDamage() const {
    return !IsDead() && Is(CharacterStatusType::CanTakeDamage);
}

bool ArenaCharacter::CanTakeHeal() const {
    return !IsDead() && Is(CharacterStatusType::CanTakeHeal);
}

bool ArenaCharacter::CanTakeBuff() const {
    return !IsDead() && Is(CharacterStatusType::CanTakeBuff);
}

bool ArenaCharacter::CanDie() const {
    return !IsDead() && GetCurrentHp() > 0;
}

// `LockMovement` stops walking without disabling: `CanAttack` and `CanCastSpell` do not look at
// it.
bool ArenaCharacter::CanMove() const {
    return !IsDisabled() && !Is(CharacterStatusType::LockMovement);
}

bool ArenaCharacter::CanRotate() const {
    return !IsDisabled() && !Is(CharacterStatusType::LockRotation);
}

// Numbers

float ArenaCharacter::GetMaxHp() const {
    return Stats().GetStatTotal(CharacterStatType::HP);
}

float ArenaCharacter::GetCurrentHp() const {
    return Attributes().CurrentHP();
}

float ArenaCharacter::GetAttackDamage() const {
    return Stats().GetStatTotal(CharacterStatType::ATK);
}

// Defence is a flat amount, not a share: 30 damage against a DEF of 12 leaves 18.
float ArenaCharacter::ReduceDamage(float inputDamage) const {
    return inputDamage - Stats().GetStatTotal(CharacterStatType::DEF);
}

// The stat is a share added to 1: at 0.2 a heal of 50 becomes 60, and at 0 it stays 50.
float ArenaCharacter::AmplifyHeal(float inputHeal) const {
    return (Stats().GetStatTotal(CharacterStatType::HealingModify) + 1) * inputHeal;
}

// Draws anew on each call, so ask once per hit. A rate of 0.25 evades about one hit in four.
bool ArenaCharacter::EvadeHit() const {
    return game::MathHelper::Random(0.0f, 1.0f) < Stats().GetStatTotal(CharacterStatType::EvadeRate);
}

// 0 while there is no record, as on a client that still waits for it.
float ArenaCharacter::GetSightRange() const {
    return characterData ? characterData->sightRange : 0;
}

float ArenaCharacter::GetBushSightRange() const {
    return characterData ? characterData->bushSightRange : 0;
}

// Walking

void ArenaCharacter::MoveDirection(const glm::vec3& direction) {
    // Calls the `ArenaEntity` overload, which the header's using-declaration keeps visible beside
    // this one. The speed is the stat's total at the time of the call.
    MoveDirection(direction, Stats().GetStatTotal(CharacterStatType::MoveSpeed), {.playMoveAnimation = true});
}

void ArenaCharacter::GoToPosition(const glm::vec3& position) {
    MoveToPosition(position, Stats().GetStatTotal(CharacterStatType::MoveSpeed), {.playMoveAnimation = true});
}

void ArenaCharacter::Rotate(const glm::quat& rotation) {
    RotateTo(rotation, Stats().GetStatTotal(CharacterStatType::TurnSpeed), false);
}

// What is done to it

void ArenaCharacter::TakeDamage(ArenaEntity* from, float damage, bool shouldReveal) {
    if (!IsServer()) return;
    // The shield takes the damage first and hit points take what is left over. With a shield of
    // 30, 20 damage leaves 10 of it and the hit points untouched; 50 damage takes 20 hit points.
    const float shield = Attributes().CurrentVirtualHP();
    if (shield > 0) Attributes().SetCurrentVirtualHp(shield - damage);
    if (damage > shield) Attributes().SetCurrentHp(GetCurrentHp() - (damage - shield));

    // Reports the whole damage, including what the shield took.
    onUnitTakeDamage.Post(*this, damage);
    if (shouldReveal) Reveal();
    // A listener may have dealt the last blow itself.
    if (GetCurrentHp() == 0 && !IsDead()) Die(from);
    // Sent after `Die`, so for a killing blow the death call goes out first.
    ClientRpcTakeDamage(damage);
}

// The event carries the heal that was asked for, not the hit points gained.
void ArenaCharacter::TakeHeal(ArenaEntity* from, float heal) {
    if (!IsServer()) return;
    Attributes().SetCurrentHp(GetCurrentHp() + heal);
    onUnitTakeHeal.Post(*this, heal);
}

void ArenaCharacter::TakeBuff(const TakeBuffData& data) {
    if (IsServer() && buffHandler) buffHandler->AddBuff(data);
}

// Does not check for an earlier death, so callers ask `IsDead` first, as `TakeDamage` does.
void ArenaCharacter::Die(ArenaEntity* suspect) {
    if (!IsServer()) return;
    // Set before the event is posted, so that listeners find the character dead and a further blow
    // from one of them does not start a second death.
    AddStatusModifier({CharacterStatusType::Died, true});
    onUnitDie.Post(suspect, this);
    InterruptCurrentActions();
    // From here on the body's collider is off, though the object stays in the match.
    if (EntityCollider()) EntityCollider()->SetColliderActive(false);
    if (BushVision()) BushVision()->Clear();
    TriggerAnimator(CharacterAnimationConst::DIE_ANIMATION_NAME);
    SetBoolAnimator(CharacterAnimationConst::IS_DIED_ANIMATION_NAME, true);
    Post(CoreGameplayEventID::PlayGameSfx, PlaySfxData{.sfxId = "fall_sfx", .position = Position()});
    ClientRpcDie(suspect);
}

void ArenaCharacter::Reveal() {
    if (BushVision()) BushVision()->TemporaryRevealedAll(Const::BUSH_ACTION_REVEAL_TIME);
}

// What a client shows

void ArenaCharacter::DoClientTakeDamage(float damage) {
    // Repeats the server's event for listeners on the client.
    onUnitTakeDamage.Post(*this, damage);
    if (VfxVisualizer()) VfxVisualizer()->TriggerHitVfx();
}

void ArenaCharacter::DoClientDie(engine::Ref<ArenaEntity> suspect) {
    ActiveHeadUI(false);
    onUnitDie.Post(suspect.Get(), this);
}

// Opacity falls with the holder's height: at -0.25 the body is drawn at 0.75, and at -1 or lower
// it is switched off. Needs a `graphicHolder`; callers check that.
void ArenaCharacter::CoverSunkBody() {
    constexpr float lyingHeight = 1; // units that a body has to sink until it is gone
    const float shown = 1 + graphicHolder->GetTransform().Position().y / lyingHeight;
    if (shown <= 0) return graphicHolder->SetActive(false);
    SetBodyAlpha(shown);
}

// Does nothing while no model is loaded.
void ArenaCharacter::SetBodyAlpha(float alpha) {
    if (ObjectModel()) ObjectModel()->SetRenderAlpha(alpha);
}

// Needs `characterData`. On the server `LoadGraphic` passes the request to the clients; on a
// client it loads the model there.
void ArenaCharacter::InitializeGraphic() {
    engine::Start(LoadGraphic(characterData->modelCode, characterData->animatorCode, selectedSkinId,
                              characterData->graphicPositionOffset, characterData->graphicRotationOffset));
}

void ArenaCharacter::InitGraphic(engine::SceneObject& newModel) {
    ArenaEntity::InitGraphic(newModel);
    // Has to follow the base call, which fetches the new model's bone manager that the lookup
    // uses.
    InitHeadUIPosition();
}

void ArenaCharacter::InitHeadUIPosition() {
    const engine::SceneObject* body = FindModelBone("Body");
    if (headUI && body) headUI->SetPosition(body->GetTransform().Position());
}

void ArenaCharacter::ActiveHeadUI(bool isShown) {
    if (headUI) headUI->GetObject().SetActive(isShown);
}

// A dead character's head UI stays hidden whatever the bush says, here and in `HideBushGraphic`.
void ArenaCharacter::ShowBushGraphic(bool canSeeThrough) {
    ArenaEntity::ShowBushGraphic(canSeeThrough);
    ActiveHeadUI(canSeeThrough && !IsDead());
}

void ArenaCharacter::HideBushGraphic() {
    ArenaEntity::HideBushGraphic();
    ActiveHeadUI(!IsDead());
}

// Late joiners

void ArenaCharacter::CheckAndRequestSyncData() {
    // A character that already has its record does not ask again.
    if (!characterData) ArenaEntity::CheckAndRequestSyncData();
}

void ArenaCharacter::ServerSyncData(engine::ConnectionId connection) {
    TargetRpcSyncCharacterData(connection, CreateCharacterSyncData());
}

// Starts from the entity's part of the record. Without `characterData` the id stays empty.
CharacterSyncData ArenaCharacter::CreateCharacterSyncData() const {
    CharacterSyncData data{CreateEntitySyncData()};
    if (characterData) data.characterDataId = characterData->ID();
    data.selectedSkinId = selectedSkinId;
    data.team = team;
    WriteSpells(data);
    return data;
}

// An empty answer changes nothing. The entity's part is applied before the character's.
void ArenaCharacter::ReceiveCharacterData(std::optional<CharacterSyncData> data) {
    if (!data) return;
    ApplySyncEntityData(*data);
    ApplySyncCharacterData(*data);
}

void ArenaCharacter::ApplySyncCharacterData(const CharacterSyncData& data) {
    // Stored before `InitializeGraphic`, which passes the skin on.
    selectedSkinId = data.selectedSkinId;
    characterData = AContentProvider::Instance()->GetCharacterData(data.characterDataId);
    SetTeam(data.team);
    // The id may match no record; graphic, collider and bush vision need one, while team and
    // spells are applied regardless.
    if (characterData) {
        InitializeGraphic();
        ApplyColliderData(characterData->colliderSize.Get());
        if (BushVision()) BushVision()->SetUpBushVision(characterData->bushSightRange);
    }
    ReadSpells(data);
    engine::Start(SyncDeadStatus());
}

// Puts a character that died earlier straight into its final state, without the death event. At
// `sunkHeight` -5 the opacity comes to 1 - 5 = -4, so `CoverSunkBody` switches the body off.
engine::Task<> ArenaCharacter::SyncDeadStatus() {
    const bool isDead = co_await IsDeadAsync();
    if (!isDead) co_return;
    ActiveHeadUI(false);
    SetBoolAnimator(CharacterAnimationConst::IS_DIED_ANIMATION_NAME, true);
    if (!graphicHolder) co_return;
    graphicHolder->GetTransform().SetPosition({0, sunkHeight, 0});
    CoverSunkBody();
}

} // namespace arena
