#pragma once
#include "game/core/Singleton.h"
#include "game/presentation/overhead/TextFloater.h"

namespace game {

/// Asks for a text that floats above a point. Posted with `EventID::TriggerFloatText`.
struct FloatTextTriggerData {
    glm::vec3 position{0};
    std::string content;
    engine::Color color;
    bool isCritical = false; // shown larger and in gold
};

/// Shows the floating texts that are asked for on the bus. The first one lives as long as the game.
class TextFloatManager : public helper::PersistentSingleton<TextFloatManager> {
public:
    engine::Ref<TextFloater> textFloaterPrefab;
    engine::Ref<engine::SceneObject> textHolder;
    REFLECT(TextFloatManager, textFloaterPrefab, textHolder)

    void EmitText(const FloatTextTriggerData& request);
    /// Destroys all its texts.
    void ClearTexts();

    void OnCreated() override;
    void OnDestroyed() override { ClearTexts(); }

private:
    void OnClearAllFloatText() { textPool->ReleaseAll(); }

    std::unique_ptr<ObjectPooler> textPool;
};

/// Floating texts for one object's own use.
class FloatTextEmitter : public engine::Component {
public:
    engine::Ref<TextFloater> textFloaterPrefab;
    engine::Ref<engine::SceneObject> textHolder;
    int numberOfTexts = 0; // made in advance
    REFLECT(FloatTextEmitter, textFloaterPrefab, textHolder, numberOfTexts)

    virtual void EmitAText(std::string content, const engine::Color& color, const glm::vec3& position);
    /// At the world's origin.
    virtual void EmitAText(std::string content);
    void ClearTexts() { textPooler->ClearPool(); }

    void OnCreated() override;

private:
    std::unique_ptr<ObjectPooler> textPooler;
};

} // namespace game
