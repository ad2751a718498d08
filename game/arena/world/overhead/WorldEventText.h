#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/Pool.h"
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/world/overhead/WorldLabel.h"

#include <functional>

namespace arena {

/// One pooled number, which arcs to one side and fades. It doesn't follow its entity.
class WorldEventText : public engine::Component {
public:
    engine::Ref<WorldLabel> text;
    REFLECT(WorldEventText, text)

    void SetData(const glm::vec3& position, std::string content, const engine::Color& color, ArenaEntity* entity);
    /// Calls back when it is over, or at once when a bush hides the entity.
    void AnimationShow(std::function<void()> onComplete);
    /// Switches it off and parks it out of sight.
    void Release();

private:
    bool IsEntityHidden() const;
    void Arc();
    void Fade();

    engine::Ref<ArenaEntity> attachEntity;
};

/// Shows the damage and heal numbers that the game controller posts on a client.
class CoreGameplayEventTextService : public engine::Component {
public:
    engine::Ref<WorldEventText> textObject; // the original
    engine::Ref<engine::SceneObject> textHolder;
    engine::Color damageColor;
    engine::Color missedColor;
    engine::Color healColor;
    REFLECT(CoreGameplayEventTextService, textObject, textHolder, damageColor, missedColor, healColor)

    void OnCreated() override;

private:
    void OnShowDamageText(const WorldEventDamageTextData& data);
    void OnShowHealText(const WorldEventTextData& data);
    void ShowText(const WorldEventTextData& data, std::string content, const engine::Color& color);
    engine::SceneObject& CreateText(engine::SceneObject* parent);
    void GiveBack(WorldEventText& text);

    engine::Pool textPool{[this](engine::SceneObject* parent) -> engine::SceneObject& { return CreateText(parent); }};
};

} // namespace arena
