#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Task.h"
#include "engine/data/Vectors.h"
#include "engine/network/NetworkComponent.h"
#include "game/arena/core/Const.h"

#include <optional>

namespace engine {
class AnimatorController;
class Collider;
class Renderer;
struct Contact;
} // namespace engine

namespace game {
class BaseBodyPartManager;
class BaseBoneManager;
class BaseGraphicPartManager;
} // namespace game

namespace arena {

class AColliderSizeData;
class AEntityAnimator;
class AEntityCollider;
class AEntityTransform;
class ArenaEntity;
class ArenaObjectModel;
class BushVisionHandler;
class CharacterVfxVisualizer;
class ColliderDetector;

/// What can be hit: characters, crates and walls. Only the server changes it.
class IArenaAttackableEntity {
public:
    engine::Event<ArenaEntity*, ArenaEntity*> onUnitDie; // the killer, who may be null, and the victim
    engine::Event<IArenaAttackableEntity&, float> onUnitTakeDamage;
    engine::Event<IArenaAttackableEntity&, float> onUnitTakeHeal;

    virtual bool IsDead() const = 0;
    /// On a client this waits until the server has told.
    virtual engine::Task<bool> IsDeadAsync() = 0;
    virtual bool CanTakeDamage() const = 0;
    virtual bool CanTakeHeal() const = 0;
    virtual bool CanDie() const = 0;
    virtual float ReduceDamage(float inputDamage) const = 0;
    virtual float AmplifyHeal(float inputHeal) const = 0;
    virtual bool EvadeHit() const = 0;
    virtual float GetMaxHp() const = 0;
    virtual float GetCurrentHp() const = 0;
    virtual float GetAttackDamage() const = 0;

    // Abilities don't call these: they post on the bus, and the game controller does.
    virtual void TakeDamage(ArenaEntity* from, float damage, bool shouldReveal) = 0;
    virtual void TakeHeal(ArenaEntity* from, float heal) = 0;
    virtual void Die(ArenaEntity* suspect) = 0;

protected:
    virtual ~IArenaAttackableEntity() = default;
};

/// What a client is told of an entity when it begins to observe it.
struct BaseArenaEntitySyncData {
    int id = 0;
    EntityTag tag = EntityTag::Undefined;
    bool isActivated = false;
    std::string name;
    REFLECT(BaseArenaEntitySyncData, id, tag, isActivated, name)
};

/// How an entity makes a step.
struct MoveOptions {
    bool playMoveAnimation = false;
    float moveAnimationSpeed = 1;
    bool force = false; // also while it can't move
};

/// Base of everything that the match server simulates and the clients mirror. It finds its components on its own
/// object. Setters act here and, on the server, tell the clients; only clients load models.
///
/// The server creates and initialises an entity, hands it to `AGameController::AddEntityToManager` and activates it.
/// From the end of that frame it has an id and is refreshed, until `SetRemoved` has it despawned.
class ArenaEntity : public engine::NetworkComponent {
public:
    engine::Ref<engine::SceneObject> graphicHolder; // the parent of the model
    REFLECT(ArenaEntity, graphicHolder)

    // Identity
    int ID() const { return id; }
    EntityTag Tag() const { return tag; }
    const std::string& Name() const { return name; }
    bool IsActivated() const { return isActivated; }
    bool ShouldRemoved() const { return shouldRemoved; }
    bool IsRemoved() const { return isRemoved; }
    /// `Undefined` for what is neither a character nor a dynamic prop.
    virtual ArenaTeam Team() const { return ArenaTeam::Undefined; }
    IArenaAttackableEntity* AsAttackable() { return engine::ComponentCast<IArenaAttackableEntity>(*this); }

    virtual void SetID(int newId) { ClientRpcSetID.Everywhere(newId); }
    virtual void SetObjectTag(EntityTag newTag) { ClientRpcSetObjectTag.Everywhere(newTag); }
    /// Clients learn it only with the record that they ask for.
    virtual void SetName(std::string newName);
    virtual void SetActivated(bool value) { ClientRpcSetActivated.Everywhere(value); }
    virtual void SetObjectLayer(int layer) { ClientRpcSetObjectLayer.Everywhere(layer); }
    /// It is no longer refreshed, and despawned after the frame's late walk.
    virtual void SetRemoved() { shouldRemoved = true; }
    /// Despawns it at once.
    virtual void Remove();

    // Components; each may be null
    AEntityTransform* Transform() const { return entityTransform; }
    AEntityCollider* EntityCollider() const { return entityCollider; }
    ColliderDetector* Detector() const;
    AEntityAnimator* Animator() const { return entityAnimator; }
    CharacterVfxVisualizer* VfxVisualizer() const { return vfxVisualizer; }
    BushVisionHandler* BushVision() const { return bushVisionHandler; }
    engine::SceneObject& GetContainer() const { return GetObject(); }

    // Place and movement
    const glm::vec3& Position() const { return GetTransform().Position(); }
    const glm::quat& Rotation() const { return GetTransform().Rotation(); }
    glm::vec3 FaceDirection() const { return GetTransform().Forward(); }

    virtual void Initialize(const glm::vec3& position, const glm::quat& rotation);
    virtual void SetPosition(const glm::vec3& position);
    virtual void SetRotation(const glm::quat& rotation);
    virtual void ApplyColliderData(const AColliderSizeData* size);

    virtual bool CanBeTargeted() const { return true; }
    virtual bool CanMove() const { return false; }
    virtual bool CanRotate() const { return false; }
    virtual void MoveDirection(const glm::vec3& direction, float speed, MoveOptions options);
    void MoveToPosition(const glm::vec3& position, float speed, MoveOptions options);
    virtual void RotateTo(const glm::quat& rotation, float speed, bool force);
    virtual void StartMovement() {}
    virtual void StopMovement();
    virtual void InterruptCurrentActions() {}

    // The server's steps, in seconds
    virtual void Refresh(float delta) {}
    virtual void LateRefresh(float lateDelta) {}

    // Animation
    void TriggerAnimator(const std::string& trigger);
    void ResetTriggerAnimator(const std::string& trigger);
    void SetBoolAnimator(const std::string& flag, bool value);
    void SetFloatAnimator(const std::string& number, float value);
    void SetIntAnimator(const std::string& number, int value);

    // The model; all null or empty on the server and until it has loaded
    engine::Event<> onModelChanged; // a new one is complete; what hung on the old one goes at the end of the frame
    engine::SceneObject* Model() const { return model.Get(); }
    ArenaObjectModel* ObjectModel() const;
    engine::SceneObject* GraphicHolder() const { return graphicHolder.Get(); }
    engine::SceneObject* FindModelBone(std::string_view bone) const;
    engine::SceneObject* GetModelPart(std::string_view part) const;
    engine::Renderer* GetGraphicPart(std::string_view part) const;
    std::vector<engine::SceneObject*> GetAllModelBone() const;
    std::vector<engine::SceneObject*> GetAllModelPart() const;
    std::vector<engine::Renderer*> GetAllModelGraphicPart() const;

    /// The server asks its clients to load; a client loads. Of overlapping requests the latest wins.
    virtual engine::Task<> LoadGraphic(std::string modelPath, std::string animatorPath, int skinId,
                                       glm::vec3 graphicPositionOffset, glm::quat graphicRotationOffset);

    // The model's place in its holder and its look in a bush are remembered, and given to every model that loads.
    void SetModelLocalPosition(const glm::vec3& position) { ClientRpcSetLocalPosition.Everywhere(position); }
    void SetModelLocalRotation(const glm::quat& rotation) { ClientRpcSetLocalRotation.Everywhere(rotation); }
    void SetModelScale(float scale) { ClientRpcSetModelScale.Everywhere(scale); }
    void SetModelScale(const glm::vec3& scale) { ClientRpcSetModelScaleAxes.Everywhere(scale); }
    void ResetModelPosition() { ClientRpcResetModelPosition.Everywhere(); }
    void ResetModelRotation() { ClientRpcResetModelRotation.Everywhere(); }

    /// Whether a bush hides it from the local player.
    bool IsShowBushGraphic() const { return bushLook == BushLook::Hidden; }
    virtual void ShowBushGraphic(bool canSeeThrough);
    virtual void HideBushGraphic();

    /// An override of one of these hooks calls its base's.
    void OnCreated() override;
    void OnServerStarted() override { RegisterListeners(); }
    void OnServerStopped() override { RemoveListeners(); }
    void OnClientStarted() override { CheckAndRequestSyncData(); }
    void OnClientStopped() override;

protected:
    // A client asks for the record when its mirror starts. A class with a larger record overrides `ServerSyncData`,
    // and its receiver calls `ApplySyncEntityData` first.
    virtual void CheckAndRequestSyncData();
    virtual void ServerSyncData(engine::ConnectionId connection);
    BaseArenaEntitySyncData CreateEntitySyncData() const;
    void ApplySyncEntityData(const BaseArenaEntitySyncData& data);

    virtual void DoSetActivated(bool value) { isActivated = value; }
    virtual void PlayMoveAnimation(const glm::vec3& direction, float moveAnimationSpeed);

    virtual engine::Task<> DoLoadGraphic(std::string modelPath, std::string animatorPath, int skinId,
                                         glm::vec3 graphicPositionOffset, glm::quat graphicRotationOffset);
    /// The model's template: a character's, unless a class takes it from another list.
    virtual engine::Task<engine::Ref<engine::SceneObject>> GetGraphicObject(std::string modelPath, int skinId);
    /// Called for each new model, once it is `Model()` and has its animator.
    virtual void InitGraphic(engine::SceneObject& newModel);

    enum class BushLook : std::uint8_t { Untold, InTheOpen, Faded, Hidden };
    /// Called for each change, and for each new model after `InitGraphic`.
    virtual void ApplyBushLook(BushLook look);

    // Contacts of its detector, on the server
    virtual void RegisterListeners();
    virtual void RemoveListeners();
    virtual void OnDetectCollisionEnter(const engine::Contact& contact, ColliderDetector& detector) {}
    virtual void OnDetectCollisionExit(const engine::Contact& contact, ColliderDetector& detector) {}
    virtual void OnDetectCollisionStay(const engine::Contact& contact, ColliderDetector& detector) {}
    virtual void OnDetectTriggerEnter(engine::Collider& other, ColliderDetector& detector) {}
    virtual void OnDetectTriggerExit(engine::Collider& other, ColliderDetector& detector) {}
    virtual void OnDetectTriggerStay(engine::Collider& other, ColliderDetector& detector) {}

    int id = 0;
    EntityTag tag = EntityTag::Undefined;
    bool isActivated = false;
    bool shouldRemoved = false;
    bool isRemoved = false;
    std::string name;
    engine::Ref<engine::SceneObject> model;

private:
    void DoSetID(int newId) { id = newId; }
    void DoSetObjectTag(EntityTag newTag) { tag = newTag; }
    void DoSetLayer(int layer);
    void ReceiveSyncData(std::optional<BaseArenaEntitySyncData> data);
    void DoResetModelPosition() { DoSetModelLocalPosition(glm::vec3(0)); }
    void DoResetModelRotation() { DoSetModelLocalRotation(glm::quat(1, 0, 0, 0)); }
    void DoSetModelLocalPosition(glm::vec3 position);
    void DoSetModelLocalRotation(glm::quat rotation);
    void DoSetModelScale(float scale) { DoSetModelScaleAxes(glm::vec3(scale)); }
    void DoSetModelScaleAxes(glm::vec3 scale);

    void ReplaceModel(const engine::SceneObject& original, engine::Ref<engine::AnimatorController> controller,
                      const glm::vec3& offset);
    void PlaceModel();

    // Components of the same object, which live as long as this one
    AEntityTransform* entityTransform = nullptr;
    AEntityCollider* entityCollider = nullptr;
    AEntityAnimator* entityAnimator = nullptr;
    CharacterVfxVisualizer* vfxVisualizer = nullptr;
    BushVisionHandler* bushVisionHandler = nullptr;

    engine::Ref<game::BaseBoneManager> boneManager;
    engine::Ref<game::BaseBodyPartManager> bodyPartManager;
    engine::Ref<game::BaseGraphicPartManager> graphicPartManager;
    int graphicRequests = 0;
    std::optional<glm::vec3> modelPosition;
    std::optional<glm::quat> modelRotation;
    std::optional<glm::vec3> modelScale;
    BushLook bushLook = BushLook::Untold;

    engine::ToObservers<&ArenaEntity::DoSetID> ClientRpcSetID{this};
    engine::ToServer<&ArenaEntity::ServerSyncData, engine::AnyClient> ServerRpcRequestSync{this};
    engine::ToOne<&ArenaEntity::ReceiveSyncData> TargetRpcSyncEntityData{this};
    engine::ToObservers<&ArenaEntity::DoLoadGraphic> ClientRpcLoadGraphic{this};
    engine::ToObservers<&ArenaEntity::DoResetModelPosition> ClientRpcResetModelPosition{this};
    engine::ToObservers<&ArenaEntity::DoResetModelRotation> ClientRpcResetModelRotation{this};
    engine::ToObservers<&ArenaEntity::DoSetActivated, engine::Kept> ClientRpcSetActivated{this};
    engine::ToObservers<&ArenaEntity::DoSetModelLocalPosition, engine::Kept> ClientRpcSetLocalPosition{this};
    engine::ToObservers<&ArenaEntity::DoSetModelLocalRotation, engine::Kept> ClientRpcSetLocalRotation{this};
    engine::ToObservers<&ArenaEntity::DoSetModelScale, engine::Kept> ClientRpcSetModelScale{this};
    engine::ToObservers<&ArenaEntity::DoSetModelScaleAxes, engine::Kept> ClientRpcSetModelScaleAxes{this};
    engine::ToObservers<&ArenaEntity::DoSetObjectTag> ClientRpcSetObjectTag{this};
    engine::ToObservers<&ArenaEntity::DoSetLayer, engine::Kept> ClientRpcSetObjectLayer{this};
};

} // namespace arena
