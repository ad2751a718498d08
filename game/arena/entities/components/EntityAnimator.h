#pragma once
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "engine/network/NetworkComponent.h"

#include <map>
#include <string>

namespace engine {
class Animator;
class AnimatorController;
} // namespace engine

namespace arena {

/// The parameters that every character's animator controller has.
namespace CharacterAnimationConst {
inline constexpr char RUN_DIRECTION_X[] = "move_x";
inline constexpr char RUN_DIRECTION_Y[] = "move_y";
inline constexpr char RUN_ANIMATION_NAME[] = "running";
inline constexpr char RUN_ANIMATION_SPEED_NAME[] = "running_speed";
inline constexpr char STUN_ANIMATION_NAME[] = "stun";
inline constexpr char DIE_ANIMATION_NAME[] = "die";
inline constexpr char IS_DIED_ANIMATION_NAME[] = "is_died";
} // namespace CharacterAnimationConst

/// Carries animator parameters from the server, which animates nothing, to the model on every client.
class AEntityAnimator : public engine::NetworkComponent {
public:
    REFLECT(AEntityAnimator)

    /// The model's animator; none before the model has loaded.
    engine::Animator* Animator() const { return animator.Get(); }
    /// Takes the animator of a new model. Either argument may be none.
    virtual void SetAnimator(engine::Animator* newAnimator, engine::Ref<engine::AnimatorController> controller);

    virtual void TriggerAnimator(const std::string& triggerName) = 0;
    virtual void ResetTriggerAnimator(const std::string& triggerName) = 0;
    virtual void SetBoolAnimator(const std::string& boolName, bool value) = 0;
    virtual void SetFloatAnimator(const std::string& floatName, float value) = 0;
    virtual void SetIntAnimator(const std::string& intName, int value) = 0;

protected:
    /// Whether a flag or number has to go out: every step of a walk or a flight sets the same ones again.
    bool ShouldSend(const std::string& name, float value);
    /// The latest of each that went out.
    std::map<std::string, float> SentValues() const;

private:
    struct Sent {
        float value = 0;
        double time = 0;
    };

    engine::Ref<engine::Animator> animator;
    std::map<std::string, Sent> lastSent; // on the server
};

/// Flags and numbers are kept and reach every model, hidden or not yet loaded, and clients that join later. A trigger
/// waits one second for a visible model and then lapses. A request on a client acts on that client alone.
class CharacterAnimator : public AEntityAnimator {
public:
    REFLECT_DERIVED(CharacterAnimator, AEntityAnimator)

    void SetAnimator(engine::Animator* newAnimator, engine::Ref<engine::AnimatorController> controller) override;
    void TriggerAnimator(const std::string& triggerName) override;
    void ResetTriggerAnimator(const std::string& triggerName) override;
    void SetBoolAnimator(const std::string& boolName, bool value) override;
    void SetFloatAnimator(const std::string& floatName, float value) override;
    void SetIntAnimator(const std::string& intName, int value) override;

    void OnClientStarted() override { ServerRpcRequestValues(LocalConnection()); }

protected:
    /// Sets a parameter of any kind: a raised trigger and a true flag are 1.
    virtual void Apply(const std::string& name, float value);
    void ApplyKeptValues(engine::Animator& target) const;

private:
    engine::Task<bool> WaitForAnimator();
    engine::Task<> DoResetTriggerAnimator(std::string triggerName);
    engine::Task<> DoTriggerAnimator(std::string triggerName);
    void DoSetBoolAnimator(const std::string& boolName, bool value);
    void DoSetFloatAnimator(const std::string& floatName, float value);
    void DoSetIntAnimator(const std::string& intName, int value);
    void SendValues(engine::ConnectionId connection);
    void DoSetValues(const std::map<std::string, float>& values);

    engine::ToObservers<&CharacterAnimator::DoResetTriggerAnimator> ClientRpcResetTriggerAnimator{this};
    engine::ToObservers<&CharacterAnimator::DoSetBoolAnimator> ClientRpcSetBoolAnimator{this};
    engine::ToObservers<&CharacterAnimator::DoSetFloatAnimator> ClientRpcSetFloat{this};
    engine::ToObservers<&CharacterAnimator::DoSetIntAnimator> ClientRpcSetInt{this};
    engine::ToObservers<&CharacterAnimator::DoTriggerAnimator> ClientRpcTriggerAnimator{this};
    engine::ToServer<&CharacterAnimator::SendValues, engine::AnyClient> ServerRpcRequestValues{this};
    engine::ToOne<&CharacterAnimator::DoSetValues> TargetRpcSetValues{this};

    std::map<std::string, float> keptValues; // on a client
};

/// Repeats every change on the animator of Arthur's cane.
class ArthurHeroAnimator : public CharacterAnimator {
public:
    REFLECT_DERIVED(ArthurHeroAnimator, CharacterAnimator)

    /// None leaves the present cane in place.
    void SetCaneWeapon(engine::SceneObject* cane);

protected:
    void Apply(const std::string& name, float value) override;

private:
    engine::Ref<engine::Animator> caneAnimator;
};

/// A client applies a change at once, or not at all while the model has no animator.
class ProjectileAnimator : public AEntityAnimator {
public:
    REFLECT_DERIVED(ProjectileAnimator, AEntityAnimator)

    void TriggerAnimator(const std::string& triggerName) override;
    void ResetTriggerAnimator(const std::string& triggerName) override {}
    void SetBoolAnimator(const std::string& boolName, bool value) override;
    void SetFloatAnimator(const std::string& floatName, float value) override;
    void SetIntAnimator(const std::string& intName, int value) override;

private:
    void DoSetBool(const std::string& boolName, bool value);
    void DoSetFloat(const std::string& floatName, float value);
    void DoSetInt(const std::string& intName, int value);
    void DoTrigger(const std::string& triggerName);

    engine::ToObservers<&ProjectileAnimator::DoSetBool> ClientRpcSetBoolAnimator{this};
    engine::ToObservers<&ProjectileAnimator::DoSetFloat> ClientRpcSetFloat{this};
    engine::ToObservers<&ProjectileAnimator::DoSetInt> ClientRpcSetInt{this};
    engine::ToObservers<&ProjectileAnimator::DoTrigger> ClientRpcTriggerAnimator{this};
};

} // namespace arena
