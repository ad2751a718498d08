/*
 * Passes animator parameters from the server to the models on clients. For a character's flags and
 * numbers the server first asks ShouldSend, which drops quick repeats and records what went out; a
 * client that starts asks for that record and gets it in one message. The client stores each such
 * value before applying it, so that SetAnimator can replay the store on a new model, while a
 * trigger only waits briefly for one. Projectiles store nothing on the client and ignore calls
 * made there.
 */
#include "game/arena/entities/components/EntityAnimator.h"

#include "engine/animation/Animator.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"

namespace arena {
namespace {

constexpr double triggerPatience = 1; // seconds that a trigger waits for a visible model
/// Seconds after which an unchanged value is sent again, for clients that have joined since.
constexpr double repeatGap = 0.25;

} // namespace

void AEntityAnimator::SetAnimator(engine::Animator* newAnimator, engine::Ref<engine::AnimatorController> controller) {
    // Null is stored too, so the later checks of Animator() skip a model that is gone.
    animator = newAnimator;
    if (newAnimator && controller) newAnimator->SetController(std::move(controller));
}

bool AEntityAnimator::ShouldSend(const std::string& name, float value) {
    const double now = engine::Time::Now();
    auto [last, isFirst] = lastSent.try_emplace(name);
    if (!isFirst && last->second.value == value && now - last->second.time < repeatGap) return false;
    last->second = {.value = value, .time = now};
    return true;
}

std::map<std::string, float> AEntityAnimator::SentValues() const {
    std::map<std::string, float> values;
    for (const auto& [name, sent] : lastSent) values[name] = sent.value;
    return values;
}

void CharacterAnimator::SetAnimator(engine::Animator* newAnimator, engine::Ref<engine::AnimatorController> controller) {
    AEntityAnimator::SetAnimator(newAnimator, std::move(controller));
    // Runs after the base has set the controller, so that the values land on that controller's
    // parameters.
    if (newAnimator) ApplyKeptValues(*newAnimator);
}

// Triggers bypass both ShouldSend and the kept values: two in a row both go out, and none is
// replayed on a new model or for a client that joins later.
void CharacterAnimator::TriggerAnimator(const std::string& triggerName) {
    if (IsServer()) return ClientRpcTriggerAnimator(triggerName);
    engine::Start(DoTriggerAnimator(triggerName));
}

void CharacterAnimator::ResetTriggerAnimator(const std::string& triggerName) {
    if (IsServer()) return ClientRpcResetTriggerAnimator(triggerName);
    engine::Start(DoResetTriggerAnimator(triggerName));
}

void CharacterAnimator::SetBoolAnimator(const std::string& boolName, bool value) {
    if (!IsServer()) return DoSetBoolAnimator(boolName, value);
    if (ShouldSend(boolName, value ? 1 : 0)) ClientRpcSetBoolAnimator(boolName, value);
}

void CharacterAnimator::SetFloatAnimator(const std::string& floatName, float value) {
    if (!IsServer()) return DoSetFloatAnimator(floatName, value);
    if (ShouldSend(floatName, value)) ClientRpcSetFloat(floatName, value);
}

void CharacterAnimator::SetIntAnimator(const std::string& intName, int value) {
    if (!IsServer()) return DoSetIntAnimator(intName, value);
    if (ShouldSend(intName, static_cast<float>(value))) ClientRpcSetInt(intName, value);
}

engine::Task<bool> CharacterAnimator::WaitForAnimator() {
    const double deadline = engine::Time::Now() + triggerPatience;
    // The animator is read anew each frame, since a model may arrive during the wait. If one is
    // already active, the task ends without waiting a frame.
    while (!Animator() || !Animator()->GetObject().IsActiveSelf()) {
        co_await engine::NextFrame();
        if (engine::Time::Now() > deadline) co_return false;
    }
    co_return true;
}

// The name is taken by value because the coroutine may outlive the caller's string while it waits.
engine::Task<> CharacterAnimator::DoTriggerAnimator(std::string triggerName) {
    if (co_await WaitForAnimator()) Apply(triggerName, 1);
}

engine::Task<> CharacterAnimator::DoResetTriggerAnimator(std::string triggerName) {
    if (co_await WaitForAnimator()) Apply(triggerName, 0);
}

void CharacterAnimator::DoSetBoolAnimator(const std::string& boolName, bool value) {
    DoSetFloatAnimator(boolName, value ? 1 : 0);
}

void CharacterAnimator::DoSetIntAnimator(const std::string& intName, int value) {
    DoSetFloatAnimator(intName, static_cast<float>(value));
}

void CharacterAnimator::DoSetFloatAnimator(const std::string& floatName, float value) {
    keptValues[floatName] = value;
    Apply(floatName, value);
}

void CharacterAnimator::SendValues(engine::ConnectionId connection) {
    const std::map<std::string, float> values = SentValues();
    if (!values.empty()) TargetRpcSetValues(connection, values);
}

void CharacterAnimator::DoSetValues(const std::map<std::string, float>& values) {
    // Each value is stored as well as applied, because the answer can arrive before the model has
    // loaded.
    for (const auto& [name, value] : values) DoSetFloatAnimator(name, value);
}

void CharacterAnimator::Apply(const std::string& name, float value) {
    if (Animator()) Animator()->SetNumber(name, value);
}

void CharacterAnimator::ApplyKeptValues(engine::Animator& target) const {
    for (const auto& [name, value] : keptValues) target.SetNumber(name, value);
}

void ArthurHeroAnimator::SetCaneWeapon(engine::SceneObject* cane) {
    if (!cane) return;
    // A cane without an animator replaces the old one with null, which ends the repetition. The
    // kept values bring a new cane into step with the body.
    caneAnimator = cane->GetComponent<engine::Animator>();
    if (caneAnimator) ApplyKeptValues(*caneAnimator);
}

// Body and cane are checked separately, so either may lack an animator. Triggers still depend on
// the body alone, since WaitForAnimator looks only there.
void ArthurHeroAnimator::Apply(const std::string& name, float value) {
    CharacterAnimator::Apply(name, value);
    if (caneAnimator) caneAnimator->SetNumber(name, value);
}

void ProjectileAnimator::TriggerAnimator(const std::string& triggerName) {
    if (IsServer()) ClientRpcTriggerAnimator(triggerName);
}

void ProjectileAnimator::SetBoolAnimator(const std::string& boolName, bool value) {
    // The client does not keep the value, so one whose model loads late catches up through the
    // repeat that ShouldSend allows every 0.25 s, provided the caller goes on setting it.
    if (IsServer() && ShouldSend(boolName, value ? 1 : 0)) ClientRpcSetBoolAnimator(boolName, value);
}

void ProjectileAnimator::SetFloatAnimator(const std::string& floatName, float value) {
    if (IsServer() && ShouldSend(floatName, value)) ClientRpcSetFloat(floatName, value);
}

void ProjectileAnimator::SetIntAnimator(const std::string& intName, int value) {
    if (IsServer()) ClientRpcSetInt(intName, value);
}

void ProjectileAnimator::DoSetBool(const std::string& boolName, bool value) {
    if (Animator()) Animator()->SetFlag(boolName, value);
}

void ProjectileAnimator::DoSetFloat(const std::string& floatName, float value) {
    if (Animator()) Animator()->SetNumber(floatName, value);
}

void ProjectileAnimator::DoSetInt(const std::string& intName, int value) {
    DoSetFloat(intName, static_cast<float>(value));
}

void ProjectileAnimator::DoTrigger(const std::string& triggerName) {
    if (Animator()) Animator()->SetTrigger(triggerName);
}

} // namespace arena
