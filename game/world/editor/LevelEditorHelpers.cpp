#include "game/world/editor/LevelEditorHelpers.h"

#include "engine/core/Log.h"
#include "engine/view/WorldCanvas.h"
#include "game/content/levels/LevelSceneData.h"

#include <utility>

namespace game {
namespace {

constexpr float pointSize = 0.25f; // metres

void DrawBox(engine::WorldCanvas& canvas, const glm::vec3& center, const glm::vec3& size, const engine::Color& color) {
    auto corner = [&](float x, float y, float z) { return center + glm::vec3(x, y, z) * size * 0.5f; };
    const engine::Color shade = Mix(color, {0, 0, 0, color.a}, 0.3f);
    for (float side : {-1.0f, 1.0f}) {
        canvas.Fill({corner(side, -1, -1), corner(side, -1, 1), corner(side, 1, 1), corner(side, 1, -1)}, shade);
    }
    canvas.Fill({corner(-1, -1, -1), corner(1, -1, -1), corner(1, 1, -1), corner(-1, 1, -1)}, shade);
    canvas.Fill({corner(-1, 1, -1), corner(1, 1, -1), corner(1, 1, 1), corner(-1, 1, 1)}, color);
}

} // namespace

void LevelEditorContentManager::OnEnabled() {
    BecomeInstanceIfNone();
    if (Instance().Get() != this) return;
    std::exchange(hasLoaded, true) ? engine::Start(ReInitializeAsync()) : ContentManager::OnStarted();
}

void LevelEditorGraphicLoader::OnCreated() {
    AddMissingLoaders();
    engine::Log::Info("graphic loader: {}", TryInstance() ? "False" : "True");
}

void LevelEditorPropManager::OnCreated() {
    if (!TryInstance()) PropsTileManager::OnCreated();
    InitializeManager(1);
}

float LevelEditorMarks::Reach() const {
    const auto* level = GetComponent<LevelSceneData>();
    return level ? static_cast<float>(level->Width + level->Height) : 0;
}

void LevelEditorMarks::Draw(engine::WorldCanvas& canvas, engine::ViewPass pass) {
    auto* level = GetComponent<LevelSceneData>();
    if (!level) return;
    for (const auto& point : level->ObjectProps()) {
        if (point) DrawBox(canvas, point->Position(), glm::abs(point->Rotation() * point->Scale()), point->debugColor);
    }
    for (const auto& wave : level->SpawnArea()) {
        for (const auto& area : wave.SpawnAreas) {
            const engine::Color color = LevelEditorSpawningArea::GetColorById(area->Wave);
            // Waves often share their places, so each stands on the one before.
            const glm::vec3 step(0, pointSize * static_cast<float>(area->Wave - 1), 0);
            for (const glm::vec3& place : area->Points) DrawBox(canvas, place + step, glm::vec3(pointSize), color);
        }
    }
}

} // namespace game
