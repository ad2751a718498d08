#include "game/presentation/overhead/TextFloatManager.h"

#include "engine/assets/Instantiate.h"
#include "game/core/events/APIEventManager.h"

using namespace engine;

namespace game {
namespace {

constexpr glm::vec3 floatTextLift{0, 1, 0};

std::unique_ptr<ObjectPooler> MakeTextPool(Ref<TextFloater> original, Ref<SceneObject> holder, int madeInAdvance) {
    return std::make_unique<ObjectPooler>(
        [original, holder]() -> IPoolableObject& { return Instantiate(*original, holder.Get()); },
        ObjectPooler::Options{.madeInAdvance = madeInAdvance});
}

TextFloater& PlaceText(ObjectPooler& pool, const glm::vec3& position) {
    auto& floater = pool.GetObject<TextFloater>();
    floater.Init(position, glm::identity<glm::quat>());
    return floater;
}

} // namespace

void TextFloatManager::OnCreated() {
    // Only the manager outlives the scene, not the battle whose template has brought it.
    GetObject().SetParent(nullptr);
    SingleInstance::OnCreated();
    if (IsGoing()) return;
    textPool = MakeTextPool(textFloaterPrefab, textHolder, 0);
    EventDispatcher& bus = APIEventManager::Dispatcher();
    bus.RegisterListener(EventID::TriggerFloatText, this, &TextFloatManager::EmitText);
    bus.RegisterListener(EventID::TriggerClearAllFloatText, this, &TextFloatManager::OnClearAllFloatText);
}

void TextFloatManager::EmitText(const FloatTextTriggerData& request) {
    PlaceText(*textPool, request.position + floatTextLift).SetData(request.content, request.color, request.isCritical);
}

void TextFloatManager::ClearTexts() {
    if (textPool) textPool->ClearPool();
}

void FloatTextEmitter::OnCreated() {
    textPooler = MakeTextPool(textFloaterPrefab, textHolder, numberOfTexts);
}

void FloatTextEmitter::EmitAText(std::string content, const Color& color, const glm::vec3& position) {
    PlaceText(*textPooler, position).SetData(std::move(content), color);
}

void FloatTextEmitter::EmitAText(std::string content) {
    PlaceText(*textPooler, glm::vec3(0)).SetData(std::move(content));
}

} // namespace game
