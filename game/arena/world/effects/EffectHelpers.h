#pragma once
#include "engine/assets/Reference.h"
#include "engine/effects/LightningBolt.h"
#include "engine/effects/Lines.h"

// Small components for the templates of effects.

namespace arena {

class Rotate : public engine::Component {
public:
    glm::vec3 angleOverTime{0}; // degrees a second around each axis of the world
    REFLECT(Rotate, angleOverTime)

    void OnStarted() override;
    void OnFrame() override;

private:
    glm::vec3 angle{0};
};

/// A line of five points between two objects, whose inner three jitter.
class ElectricConnector : public engine::Component {
public:
    static constexpr int POINTS_COUNT = 5;

    engine::Ref<engine::LineRenderer> lineRenderer;
    float randomBoundary = 2; // units that a point strays at most, along each axis
    engine::Ref<engine::SceneObject> transformPointA;
    engine::Ref<engine::SceneObject> transformPointB;
    float timerTimeOut = 0.05f; // seconds between two shapes
    REFLECT(ElectricConnector, lineRenderer, randomBoundary, transformPointA, transformPointB, timerTimeOut)

    void SetConnectors(engine::SceneObject* a, engine::SceneObject* b);
    static glm::vec3 GetCenter(const glm::vec3& a, const glm::vec3& b) { return (a + b) / 2.0f; }

    void OnStarted() override { lineRenderer->points.resize(POINTS_COUNT); }
    void OnFrame() override;

private:
    float Stray() const;

    double nextUpdateTime = 0;
};

class LightningBoltScriptController : public engine::Component {
public:
    engine::Ref<engine::LightningBolt> boltScript;
    REFLECT(LightningBoltScriptController, boltScript)

    void SetConnectors(engine::SceneObject* a, engine::SceneObject* b);
};

/// Fires one last bolt when it is switched off, where its base clears the line.
class LightningBoltScriptExtended : public engine::LightningBolt {
public:
    REFLECT_DERIVED(LightningBoltScriptExtended, engine::LightningBolt)

    void OnDisabled() override { Trigger(); }
};

/// Switches the second stage of a death on after a while, and is then removed.
class RangeLemonDieVfx : public engine::Component {
public:
    engine::Ref<engine::SceneObject> dieVfx2;
    float activeVfx2Time = 2; // seconds
    REFLECT(RangeLemonDieVfx, dieVfx2, activeVfx2Time)

    void OnFrame() override;

private:
    float currentCounter = 0;
};

/// Writes its fields into the material of the particles on its object in every frame, so that they can be animated.
class SharedMaterial : public engine::Component {
public:
    // Paths of pictures
    std::string maintex;
    std::string distortex;
    std::string masktex;
    std::string dissolvetex;
    std::string depthtex; // is not written
    // Tiling and offset of the main texture
    float tilU = 0;
    float tilV = 0;
    float offU = 0;
    float offV = 0;
    engine::Color maincl;
    REFLECT(SharedMaterial, maintex, distortex, masktex, dissolvetex, depthtex, tilU, tilV, offU, offV, maincl)

    void OnStarted() override;
    void OnFrame() override;

private:
    engine::Ref<engine::Renderer> particles;
};

} // namespace arena
