#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/SceneObject.h"

#include <optional>

namespace arena {

/// What bots ask of the map; an object of the arena's scene.
class BotMapHelper : public engine::Component {
public:
    std::vector<engine::Ref<engine::SceneObject>> crateAttackPositions;
    REFLECT(BotMapHelper, crateAttackPositions)

    /// The first one of the scene. Throws when there is none.
    static BotMapHelper& Instance();

    /// Of the spots within `radius` of the crate the one nearest to the actor; without any, the crate's own position.
    virtual glm::vec3 GetCrateAttackPosition(const glm::vec3& crate, const glm::vec3& actor, float radius) const;
    /// Despite its name, the first point *on* a block within three whole steps.
    virtual std::optional<glm::vec3> GetWalkablePosition(const glm::vec3& position) const;

    void OnCreated() override;
};

} // namespace arena
