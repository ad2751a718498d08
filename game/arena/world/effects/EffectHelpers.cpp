/*
 * Drives small visual behaviours frame by frame: a steady turn, a jittering line between two
 * objects, a delayed switch and a copy of fields into a material. The components share no state,
 * apart from a helper that writes the tiling and offset of the main texture.
 */
#include "game/arena/world/effects/EffectHelpers.h"

#include "engine/core/Random.h"
#include "engine/core/Rotation.h"
#include "engine/core/Time.h"
#include "engine/effects/ParticleSystem.h"

using namespace engine;

namespace arena {
namespace {

void PlaceMainTexture(Material& material, glm::vec2 scale, glm::vec2 offset) {
    material.Set("_MainTex_Scale", scale);
    material.Set("_MainTex_Offset", offset);
}

} // namespace

void Rotate::OnStarted() {
    angle = Rotation::ToEuler(GetTransform().Rotation());
}

void Rotate::OnFrame() {
    // The sum is kept in the field and not read back from the transform, since one rotation has
    // several Euler forms and a round trip could jump between them.
    angle += angleOverTime * Time::Delta();
    GetTransform().SetRotation(Rotation::FromEuler(angle));
}

void ElectricConnector::SetConnectors(SceneObject* a, SceneObject* b) {
    transformPointA = a;
    transformPointB = b;
    // Makes the new pair due at the next frame instead of after the rest of the old interval.
    nextUpdateTime = Time::Now();
}

void ElectricConnector::OnFrame() {
    if (!transformPointA || !transformPointB || Time::Now() < nextUpdateTime) return;
    nextUpdateTime = Time::Now() + timerTimeOut;

    const glm::vec3 a = transformPointA->GetTransform().Position();
    const glm::vec3 b = transformPointB->GetTransform().Position();
    const glm::vec3 center = GetCenter(a, b);
    // The tiling grows with the square of the distance: ends 10 units apart give 100 / 5 = 20
    // repeats.
    PlaceMainTexture(lineRenderer->OwnMaterial(), {glm::dot(b - a, b - a) / POINTS_COUNT, 1}, {Stray(), 1});

    const auto jitter = [this](const glm::vec3& point) { return point + glm::vec3{Stray(), Stray(), Stray()}; };
    // The ends stay exact so that the line touches both objects. With ends at 0 and 8 the inner
    // points lie around 2, 4 and 6.
    lineRenderer->points = {a, jitter(GetCenter(a, center)), jitter(center), jitter(GetCenter(center, b)), b};
}

float ElectricConnector::Stray() const {
    return Random::Range(-randomBoundary, randomBoundary);
}

void LightningBoltScriptController::SetConnectors(SceneObject* a, SceneObject* b) {
    boltScript->startObject = a;
    boltScript->endObject = b;
}

void RangeLemonDieVfx::OnFrame() {
    // The exact comparison works because the counter is capped at activeVfx2Time below. Only this
    // component is destroyed, so its object and the second stage live on.
    if (currentCounter == activeVfx2Time && !dieVfx2->IsActiveSelf()) {
        dieVfx2->SetActive(true);
        return Destroy(this);
    }
    currentCounter = std::min(currentCounter + Time::Delta(), activeVfx2Time);
}

void SharedMaterial::OnStarted() {
    particles = GetComponent<ParticleSystem>();
}

void SharedMaterial::OnFrame() {
    // Needs a particle system on the same object, which OnStarted has looked up.
    Material& material = particles->OwnMaterial();
    material.textures["_MainTex"] = maintex;
    material.textures["_MaskTex"] = masktex;
    material.textures["_DistortTex"] = distortex;
    material.textures["_DissolveTex"] = dissolvetex;
    PlaceMainTexture(material, {tilU, tilV}, {offU, offV});
    material.Set("_MainColor", maincl);
}

} // namespace arena
