/*
 * Turns the held stick directions of a hero into walking, turning and attacking, and keeps the
 * hero's weapon model in step with its body model. Setters only store the directions; Refresh acts
 * on them each frame. A temporary facing, either a fixed direction or an entity to follow,
 * overrides the turn towards the walking direction until its time runs out. On clients each new
 * model gets a fresh weapon, which then follows the body's bush look and transparency.
 */
#include "game/arena/entities/ArenaHero.h"

#include "engine/core/Loop.h"
#include "engine/tween/Tween.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/entities/components/EntityAnimator.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/Creators.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/entities/objects/ArenaEquipment.h"
#include "game/core/MathHelper.h"

using game::MathHelper;

namespace arena {

// Keeps a pointer to the weapon data, which must therefore outlive the hero.
void ArenaHero::InitializeHero(const ScriptableBaseEquipmentData& weapon, const ScriptableBaseCharacterData& data,
                               int skinId, const CharacterBaseStatData* overrideStats) {
    equippedWeaponData = &weapon; // first, since the model's animator depends on it
    InitializeCharacter(data, skinId, overrideStats);
    // The weapon's own normal attack wins when it is flagged as having one; otherwise the
    // character's is used.
    InitializeNormalAttackSpell(weapon.hasOverrideNormalAttackSpell ? weapon.overrideNormalAttackID
                                                                    : data.normalAttackSpellID);
    InitializeActiveSpells(data.activeSpellIDs);
}

// Walking and facing

void ArenaHero::SetMoving(const glm::vec3& direction) {
    StartMovement();
    moveDirection = direction;
}

void ArenaHero::SetStopMoving() {
    moveDirection.reset();
    StopMovement();
}

void ArenaHero::LetGo() {
    // Checked so that a hero who is already standing doesn't have its movement stopped again.
    if (moveDirection) SetStopMoving();
    SetStopAttacking();
}

void ArenaHero::Refresh(float delta) {
    ArenaCharacter::Refresh(delta);
    if (moveDirection) {
        // A copy, so the direction stays valid for the turn below even if moveDirection is reset
        // during the move.
        const glm::vec3 way = *moveDirection;
        MoveDirection(way);
        // While a temporary facing holds, the hero walks one way and looks another;
        // UpdateFacingDirection does the turning then.
        if (!IsFacingDirection()) Rotate(engine::Rotation::Facing(way));
    }
    if (attackDirection) Attack(*attackDirection, true);
    UpdateFacingDirection(delta);
}

// Each of these two setters clears what the other sets, so a direction and a target never hold
// together and the latest call wins.
void ArenaHero::FaceToDirectionForAWhile(const glm::vec3& direction, float time) {
    facingDirection = direction;
    facingTarget = nullptr;
    facingDirectionTime = time;
}

void ArenaHero::FaceToEntityForAWhile(ArenaEntity* entity, float time) {
    facingDirection.reset();
    facingTarget = entity;
    facingDirectionTime = time;
}

void ArenaHero::StopFacingDirection() {
    facingDirection.reset();
    facingTarget = nullptr;
    facingDirectionTime = 0;
}

bool ArenaHero::IsFacingDirection() const {
    return facingDirection || (facingTarget && !facingTarget->IsRemoved());
}

// A target's position is read anew on each call, so the hero tracks it as it moves. With no
// facing, or once the target is removed, the result is the current forward direction.
glm::vec3 ArenaHero::GetFacingDirection() const {
    if (facingDirection) return *facingDirection;
    return IsFacingDirection() ? Normalized(facingTarget->Position() - Position()) : FaceDirection();
}

void ArenaHero::UpdateFacingDirection(float delta) {
    if (facingDirectionTime == 0) return;
    // Clamping makes the exact comparison with 0 work: with 0.02 s left and a step of 0.03 s the
    // result is 0, not -0.01, and the facing ends.
    facingDirectionTime = std::max(facingDirectionTime - delta, 0.0f);
    if (facingDirectionTime == 0) StopFacingDirection();
    // When the time has just run out this aims at the current forward direction, so a turn under
    // way isn't carried on.
    Rotate(engine::Rotation::Facing(GetFacingDirection()));
}

void ArenaHero::PlayMoveAnimation(const glm::vec3& direction, float moveAnimationSpeed) {
    ArenaCharacter::PlayMoveAnimation(direction, moveAnimationSpeed);
    // The angle between look and walk, converted to radians, picks the run blend. Without a
    // temporary facing it is 0, giving X 0 and Y 1, a plain forward run; at 90 degrees X is 1 and
    // Y is 0.
    const float angle =
        IsFacingDirection() ? glm::radians(MathHelper::CalculateAngleOf2Vector(FaceDirection(), direction)) : 0;
    SetFloatAnimator(CharacterAnimationConst::RUN_DIRECTION_X, std::sin(angle));
    SetFloatAnimator(CharacterAnimationConst::RUN_DIRECTION_Y, std::cos(angle));
}

// What a client shows

void ArenaHero::InitializeGraphic() {
    // The weapon's suffix is appended to the animator code, so the same body can move differently
    // with each weapon. The load is started and not awaited: the model isn't there yet when this
    // returns.
    std::string animatorPath = characterData->animatorCode;
    if (equippedWeaponData) animatorPath += equippedWeaponData->overrideAnimationSuffix;
    engine::Start(LoadGraphic(characterData->modelCode, std::move(animatorPath), SelectedSkinId(),
                              characterData->graphicPositionOffset, characterData->graphicRotationOffset));
}

void ArenaHero::InitGraphic(engine::SceneObject& newModel) {
    ArenaCharacter::InitGraphic(newModel);
    // The first model may come before the record that names the weapon.
    if (!equippedWeaponData) return;
    // The old weapon goes first, since creating the new one overwrites the only reference to it
    // here.
    DestroyWeaponGraphic();
    CreateWeaponGraphic(*equippedWeaponData).AttachToActor(*this);
}

// Created at the origin without rotation; the caller attaches it to the hero.
ArenaEquipment& ArenaHero::CreateWeaponGraphic(const ScriptableBaseEquipmentData& weapon) {
    ArenaEquipment& equipment = ServiceLocator::GetService<ArenaEquipmentCreator>()->CreateEquipment(
        weapon.equipmentController, glm::vec3(0), glm::quat(1, 0, 0, 0));
    equippedWeapon = &equipment;
    equipment.LoadData(weapon);
    return equipment;
}

void ArenaHero::ApplyBushLook(BushLook look) {
    ArenaCharacter::ApplyBushLook(look);
    // An untold look leaves the weapon as it is. Otherwise Faded passes true, for seen through,
    // and Hidden passes false.
    if (!equippedWeapon || look == BushLook::Untold) return;
    look == BushLook::InTheOpen ? equippedWeapon->HideBushGraphic()
                                : equippedWeapon->ShowBushGraphic(look == BushLook::Faded);
}

void ArenaHero::SetBodyAlpha(float alpha) {
    ArenaCharacter::SetBodyAlpha(alpha);
    if (equippedWeapon) equippedWeapon->SetRenderAlpha(alpha);
}

void ArenaHero::DestroyWeaponGraphic() {
    if (equippedWeapon) engine::Destroy(&equippedWeapon->GetContainer());
}

void ArenaHero::OnClientStopped() {
    ArenaCharacter::OnClientStopped();
    DestroyWeaponGraphic();
}

void ArenaHero::DoClientDie(engine::Ref<ArenaEntity> suspect) {
    ArenaCharacter::DoClientDie(suspect);
    engine::Start(SinkBody());
}

engine::Task<> ArenaHero::SinkBody() {
    constexpr float lyingTime = 3, sinkingTime = 3; // seconds
    co_await engine::Delay(lyingTime);
    // The holder may have gone during the wait. Its position is read only now, so the body sinks
    // straight down from where it lies: x and z stay, and only the height changes.
    if (!graphicHolder) co_return;
    const glm::vec3 lying = graphicHolder->GetTransform().Position();
    engine::TweenPosition(*graphicHolder, {lying.x, sunkHeight, lying.z}, sinkingTime).OnStep([this] {
        CoverSunkBody();
    });
}

// Late joiners

void ArenaHero::ServerSyncData(engine::ConnectionId connection) {
    TargetRpcSyncHeroData(connection,
                          HeroSyncData{CreateCharacterSyncData(), equippedWeaponData ? equippedWeaponData->ID() : ""});
}

void ArenaHero::ReceiveHeroData(std::optional<HeroSyncData> data) {
    if (!data) return;
    ApplySyncEntityData(*data);
    ApplySyncHeroData(*data);
}

void ArenaHero::ApplySyncHeroData(const HeroSyncData& data) {
    // Set before the character data is applied, so that a model load started from there finds the
    // weapon that its animator path needs.
    equippedWeaponData = AContentProvider::Instance()->GetEquipmentData(data.equippedWeaponId);
    ApplySyncCharacterData(data);
    if (BushVision()) BushVision()->SetCanDetectOtherEntity(true);
}

} // namespace arena
