#pragma once
#include "engine/assets/Reference.h"
#include "engine/data/Vectors.h"
#include "engine/trees/Shared.h"
#include "game/arena/entities/ArenaCharacter.h"
#include "game/arena/world/bots/BaseBotScript.h"
#include "game/arena/world/bots/CharacterAISupporter.h"

namespace arena {

using engine::Shared;
using engine::TreeResult;
/// The object of an entity. A step that reads one fails when it is none or gone.
using SharedObject = Shared<engine::Ref<engine::SceneObject>>;

inline TreeResult SuccessIf(bool holds) {
    return holds ? TreeResult::Success : TreeResult::Failure;
}

/// A step of a tree that lies beside a `BaseBotScript`.
template <class Kind>
class BotTask : public Kind {
public:
    void OnAwake() override {
        if (!botScript) botScript = this->template GetComponent<BaseBotScript>();
    }

protected:
    CharacterAISupporter& Supporter() const { return *engine::Ref(botScript->Supporter()); }
    ArenaCharacter& Hero() const { return Supporter().ControllingCharacter(); }
    glm::vec3 WayTo(const engine::SceneObject& target) const {
        return target.GetTransform().Position() - Hero().Position();
    }
    bool IsWithin(const glm::vec3& position, float range) const {
        const glm::vec3 way = position - Hero().Position();
        return glm::dot(way, way) <= range * range;
    }

    engine::Ref<BaseBotScript> botScript;
};

using ArenaBaseBotAction = BotTask<engine::TreeAction>;
using ArenaBaseBotConditional = BotTask<engine::TreeCondition>;

} // namespace arena
