#pragma once
#include "game/arena/entities/objects/ArenaProjectile.h"

#include <functional>

// What the heroes' skills throw, other than straight bullets. The server moves them; clients follow their poses.

namespace arena {

/// Flies in an arc to a point, where it raises `onDie`. It doesn't age. Set the target before `Launch`.
class ParabolaProjectile : public ArenaProjectile {
public:
    float maxHeight = 2; // units; the arc rises by this and by the height of its start
    REFLECT_DERIVED(ParabolaProjectile, ArenaProjectile, maxHeight)

    void SetTargetPosition(const glm::vec3& position) { targetPosition = position; }

    void Initialize(const glm::vec3& position, const glm::quat& rotation) override;
    void SetActivated(bool value) override;
    void SetRemoved() override;
    bool CanMove() const override { return true; }
    bool CanRotate() const override { return true; }
    void Refresh(float delta) override;

protected:
    /// One frame's step along the arc. Tells whether it has landed.
    bool FlyInArc(float delta);

    glm::vec3 targetPosition{0};

private:
    glm::vec3 initPosition{0};
    float calculateMaxHeight = 0;
    std::optional<float> stepSize; // progress a second; none for a flight of no length
    float progress = 0;            // 0 to 1
};

class FireFoxSkill3Bomb : public ParabolaProjectile {
public:
    REFLECT_DERIVED(FireFoxSkill3Bomb, ParabolaProjectile)
};

class JackSkill3Fireball : public ParabolaProjectile {
public:
    REFLECT_DERIVED(JackSkill3Fireball, ParabolaProjectile)
};

class LunaSkill1Carrot : public ParabolaProjectile {
public:
    REFLECT_DERIVED(LunaSkill1Carrot, ParabolaProjectile)
};

/// Ends with its lifetime, without `onDie`.
class LunaSkill1TimeField : public ArenaProjectile {
public:
    REFLECT_DERIVED(LunaSkill1TimeField, ArenaProjectile)
};

enum class TikTikBombState { Fly, WaitForCommand, GoToTarget, GoToPosition };

/// Lands and waits for an order. Then it runs, and ends at its goal or with its lifetime.
class LunaTikTikBomb : public ParabolaProjectile {
public:
    REFLECT_DERIVED(LunaTikTikBomb, ParabolaProjectile)

    std::function<void()> onWaitForCommand;

    TikTikBombState CurrentState() const { return currentState; }
    void SetGoToTarget(ArenaEntity* entity);
    void SetGoToPosition(const glm::vec3& position);

    bool CanMove() const override { return currentState != TikTikBombState::Fly; }
    bool CanRotate() const override { return currentState != TikTikBombState::Fly; }
    void Refresh(float delta) override;

private:
    void Land();
    void Run(float delta);

    TikTikBombState currentState = TikTikBombState::Fly;
    engine::Ref<ArenaEntity> targetEntity;
};

/// Flies straight ahead for its lifetime, and never removes itself: its skill brings it back.
class ReturningProjectile : public ArenaProjectile {
public:
    /// Called in every frame after its lifetime, until the skill turns it back.
    std::function<void()> onFinishJourney;

    bool CanMove() const override { return true; }
    bool CanRotate() const override { return true; }

protected:
    void FlyOut(float delta);
};

enum class HeadState { Normal, Attaching, TurnBackToNeck };

/// Jack's thrown head, which can cling to a victim.
class JackSkill2Head : public ReturningProjectile {
public:
    REFLECT_DERIVED(JackSkill2Head, ArenaProjectile)

    HeadState CurrentState() const { return currentState; }
    /// It stays on the side from which it came.
    void AttachToTarget(ArenaEntity& target);
    void TurnBackToNeck() { currentState = HeadState::TurnBackToNeck; }

    void Refresh(float delta) override;

private:
    void DoAttachToTarget(engine::Ref<ArenaEntity> target);

    HeadState currentState = HeadState::Normal;
    engine::Ref<ArenaEntity> attachedTarget;
    glm::vec3 initAttachDirection{0};

    engine::ToObservers<&JackSkill2Head::DoAttachToTarget> ClientRpcAttachToTarget{this};
};

struct LySwordProjectileSyncData : ProjectileSyncData {
    std::string modelCode;
    REFLECT_DERIVED(LySwordProjectileSyncData, ProjectileSyncData, modelCode)
};

enum class SwordState { Normal, TurnBack };

/// Ly's thrown weapon, which wears that weapon's model instead of its record's.
class LySwordProjectile : public ReturningProjectile {
public:
    REFLECT_DERIVED(LySwordProjectile, ArenaProjectile)

    SwordState CurrentState() const { return currentState; }
    void TurnBackToHand() { currentState = SwordState::TurnBack; }
    /// The weapon's graphic code. Set it before `Launch`.
    void SetModelCode(std::string code);

    void Refresh(float delta) override;

protected:
    void InitializeGraphic() override;
    engine::Task<engine::Ref<engine::SceneObject>> GetGraphicObject(std::string modelPath, int skinId) override;
    void ServerSyncData(engine::ConnectionId connection) override;

private:
    void ReceiveSwordData(std::optional<LySwordProjectileSyncData> data);
    void DoSetModelCode(std::string code) { modelCode = std::move(code); }

    SwordState currentState = SwordState::Normal;
    std::string modelCode;

    engine::ToOne<&LySwordProjectile::ReceiveSwordData> TargetRpcLySwordSyncProjectileData{this};
    engine::ToObservers<&LySwordProjectile::DoSetModelCode> ClientRpcSetModelCode{this};
};

} // namespace arena
