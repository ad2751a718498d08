#include "game/hud/battle/GateLight.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/UiRect.h"
#include "engine/view/Camera.h"
#include "game/world/map/MapController.h"
#include "game/world/objects/LevelTriggers.h"

#include <algorithm>
#include <glm/geometric.hpp>

using namespace engine;

namespace game {
namespace {

constexpr float fadingTime = 0.25f; // seconds
constexpr float brightest = 0.75f;  // opacity
constexpr float whiteness = 0.6f;   // of the light at its brightest
constexpr float sourceRadius = 260; // units around the gate, when the hero enters it

} // namespace

void GateLight::OnFrame() {
    const auto& map = MapController::Instance();
    const ExitGate* gate = map ? map->ExitGate.Get() : nullptr;
    const float passed = gate ? gate->PassedShare() : 0;
    if (passed == 0 || passed == 1) {
        strength = std::max(strength - Time::UnscaledDelta() / fadingTime, 0.0f);
        return;
    }
    strength = reach = passed;
    const Camera* camera = Camera::Main();
    if (const auto seen = camera ? camera->ToCanvas(gate->GetTransform().Position()) : std::nullopt) {
        gatePlace = seen->place - GetObject().rect->CanvasArea().Center();
    }
}

void GateLight::Draw(Canvas& canvas, const Rect& area) {
    if (strength <= 0) return;
    const float radius = glm::mix(sourceRadius, 1.2f * glm::length(glm::vec2(area.width, area.height)), reach);
    const Color light = Mix(ShownColor(), Color(), whiteness * strength);
    canvas.Haze(area.Center() + gatePlace, {radius, radius}, reach * reach * reach, light.Faded(brightest * strength));
}

} // namespace game
