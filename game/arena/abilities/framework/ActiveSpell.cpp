/*
 * Runs a skill through idle, cast, optional channel and cooldown. Execute settles the aim, claims
 * the owner's casting slot and enters Casting; Refresh then hands each step to the update of the
 * current state. The end of a cast or channel goes through EndExecution into Cooldown, and the end
 * of that returns to Idle. SelfBuffSpell adds a message with the server's time, from which clients
 * work out how long a buff still lasts.
 */
#include "game/arena/abilities/framework/ActiveSpell.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Rotation.h"
#include "game/arena/core/Milliseconds.h"
#include "game/arena/entities/body/EntityCollider.h"
#include "game/arena/entities/content/BuffRecord.h"
#include "game/core/time/TimeUtil.h"

namespace arena {

void BaseArenaActiveSpell::LoadSpellData(const ScriptableBaseSpellData& data) {
    TimedSpell::LoadSpellData(data);
    // Comes after the record is stored: a skill in Idle passes CanCast, and its cast reads the
    // record without a null check.
    ChangeState(BaseSpellState::Idle);
}

bool BaseArenaActiveSpell::CanCancel() const {
    return CurrentState() == BaseSpellState::Casting && spellData && spellData->ableToCancelWhileExecuting;
}

void BaseArenaActiveSpell::Execute(const glm::vec3& direction, ArenaEntity* target) {
    // The aim is settled before Casting is entered, so the entry step can already use it. CanCast
    // is not asked here; that is up to the caller.
    ProcessExecuteData(direction, target);
    GetCooldown(); // so that clients have it before the cooldown starts
    spellOwner->SetCastingSpell(this);
    ChangeState(BaseSpellState::Casting);
}

void BaseArenaActiveSpell::ChangeState(int nextState) {
    switch (nextState) {
    case BaseSpellState::Idle: ChangeToIdling(); break;
    case BaseSpellState::Casting: ChangeToCasting(); break;
    case BaseSpellState::Channeling: ChangeToChanneling(); break;
    case BaseSpellState::Cooldown: ChangeToCooldown(); break;
    default: break;
    }
    // Stored last, so an entry step that called ChangeState itself would have its state
    // overwritten here. A skill's own state has no entry step above but is stored all the same.
    SetState(nextState);
}

void BaseArenaActiveSpell::Refresh(float delta) {
    switch (CurrentState()) {
    case BaseSpellState::Idle: return IdleUpdate(delta);
    case BaseSpellState::Casting: return CastingUpdate(delta);
    case BaseSpellState::Channeling: return ChannelingUpdate(delta);
    case BaseSpellState::Cooldown: return CoolDownUpdate(delta);
    default: return;
    }
}

// Aim

void BaseArenaActiveSpell::SelectDirection(const glm::vec3& inputDirection) {
    if (Normalized(inputDirection) != glm::vec3(0)) {
        // The input keeps its length, while the direction to a target is normalised, so later code
        // can't count on a unit vector.
        selectedDirection = inputDirection;
        return;
    }
    const ArenaEntity* nearest = FindNearestEntity();
    selectedDirection =
        nearest ? Normalized(nearest->Position() - spellOwner->Position()) : spellOwner->FaceDirection();
}

void BaseArenaActiveSpell::SelectPoint(const glm::vec3& inputDirection) {
    const glm::vec3 from = spellOwner->Position();
    const float range = spellData->castRange;
    const bool isAimed = Normalized(inputDirection) != glm::vec3(0);
    const ArenaEntity* nearest = isAimed ? nullptr : FindNearestEntity();
    if (!nearest) {
        selectedDirection = isAimed ? inputDirection : spellOwner->FaceDirection();
        // With a range of 8 and the stick pushed halfway along x, (0.5, 0, 0), the point lies 4
        // units out.
        selectedPosition = from + selectedDirection * range;
        return;
    }
    const glm::vec3 to = nearest->Position();
    const glm::vec3 way = Normalized(to - from);
    // The height is dropped so that the owner turns level. The rest is not normalised again, so it
    // is shorter than 1 when the target stands higher or lower.
    selectedDirection = {way.x, 0, way.z};
    // A target within range is met at its own spot, at height 0. With a range of 8 and a target 12
    // units away, the point lies 8 units along the line to it.
    selectedPosition = glm::distance(from, to) < range ? glm::vec3(to.x, 0, to.z) : from + way * range;
}

void BaseArenaActiveSpell::FaceSelectedDirection() {
    spellOwner->SetRotation(engine::Rotation::Facing(selectedDirection));
}

glm::vec3 BaseArenaActiveSpell::LandingTowards(const glm::vec3& point) const {
    return ValidatePosition(spellOwner->Position(), point, spellOwner->EntityCollider()->GetBoundaryRadius());
}

// Cast and channel

void BaseArenaActiveSpell::ChangeToCasting() {
    BeginCast(spellData->castDuration, spellData->castTriggerFrame);
}

void BaseArenaActiveSpell::StartChannel() {
    // Goes before the state change, whose entry step takes the channel's own locks. A skill can so
    // stand still for the cast and walk during the channel.
    ReleaseCastLocks();
    ChangeState(BaseSpellState::Channeling);
}

void BaseArenaActiveSpell::ChangeToChanneling() {
    channelDuration = spellData->channelDuration;
    currentChannelTime = 0;
    CheckAndLockChannelMovement();
    CheckAndLockChannelRotation();
    PlayChannelAnimation();
}

void BaseArenaActiveSpell::ChannelingUpdate(float delta) {
    if (CurrentState() != BaseSpellState::Channeling) return; // an override's own part of the step has ended it
    currentChannelTime = CountUp(currentChannelTime, delta, channelDuration);
    // The equality relies on CountUp stopping at the limit it is given and not beyond it.
    if (currentChannelTime == channelDuration) FinishChannel();
}

void BaseArenaActiveSpell::FinishChannel() {
    if (CurrentState() == BaseSpellState::Cooldown) return;
    PlayFinishChannelAnimation();
    EndExecution();
}

void BaseArenaActiveSpell::EndExecution() {
    // Both kinds are released whichever phase has ended, since a lock that isn't held is passed
    // over.
    ReleaseCastLocks();
    ReleaseChannelLocks();
    spellOwner->ClearCastingSpell(*this);
    // A skill may have started its cooldown early. Entering it again would set the full time once
    // more and post onSpellFinished twice.
    if (CurrentState() != BaseSpellState::Cooldown) ChangeState(BaseSpellState::Cooldown);
}

// Cooldown

int BaseArenaActiveSpell::GetCooldown() const {
    return IsServer() ? ComputeCooldown(CharacterStatType::SkillCdRate) : cooldown.Get();
}

// A silent set changes only the time left. Otherwise local listeners are told, and the server also
// sends the value to clients, where DoRaiseCooldownSet posts it without touching currentCooldown.
void BaseArenaActiveSpell::SetCooldown(int value, bool silentSet) {
    currentCooldown = value;
    if (silentSet) return;
    onSpellCooldownSet.Post(value);
    if (IsServer()) ClientRpcRaiseCooldownSet(value);
}

void BaseArenaActiveSpell::DoRaiseCooldownSet(int value) {
    engine::Log::Debug("raise cooldown set: {}", value);
    onSpellCooldownSet.Post(value);
}

void BaseArenaActiveSpell::ChangeToCooldown() {
    // Listeners hear of the finish before the new cooldown is set.
    onSpellFinished.Post();
    SetCooldown(GetCooldown(), false);
}

void BaseArenaActiveSpell::CoolDownUpdate(float delta) {
    if (CountCooldown(delta)) ChangeState(BaseSpellState::Idle);
}

// Heroes' skills

void HeroActiveSpell::DoSetSpellOwner(engine::Ref<ArenaCharacter> character) {
    BaseArenaActiveSpell::DoSetSpellOwner(character);
    heroOwner = dynamic_cast<ArenaHero*>(character.Get());
}

void SelfBuffSpell::ReportSelfBuff() {
    ClientRpcRaiseApplySelfBuff(ClockTime());
}

void SelfBuffSpell::DoRaiseApplySelfBuff(std::int64_t serverTime) {
    if (!spellData) return;
    if (const std::optional<int> duration = SelfBuffDuration()) RaiseSelfBuffDuration(serverTime, *duration);
}

std::optional<int> SelfBuffSpell::DurationOfBuff(std::string_view buffId) {
    const ScriptableBaseBuffData* buff = AContentProvider::Instance()->GetBuffData(buffId);
    return buff ? std::optional(buff->duration) : std::nullopt;
}

void SelfBuffSpell::RaiseSelfBuffDuration(std::int64_t serverTime, int duration, int spent) const {
    const float total = static_cast<float>(duration) / 1000;
    const float left = static_cast<float>(duration - spent) / 1000;
    // With a duration of 5000, 1000 spent and a clock 2 seconds past serverTime, this posts 4 - 2
    // = 2 seconds left of 5. The times are subtracted as integers first, because a float can't
    // hold Unix seconds to the second. A message that comes after the buff's end gives a value
    // below zero.
    onSelfBuffDurationUpdate.Post(left - static_cast<float>(ClockTime() - serverTime), total);
}

std::int64_t SelfBuffSpell::ClockTime() {
    return game::TimeUtil::ToTimestampSeconds(engine::App::Current().GetClock().UtcNow());
}

} // namespace arena
