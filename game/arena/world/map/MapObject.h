#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Task.h"

#include <glm/vec2.hpp>

namespace arena {

class GrassBushProp;

/// Along x and z, around the origin.
inline constexpr glm::vec2 ARENA_SOLE_PVP_MAP_SIZE{60, 60};

/// Marks where the server creates a prop; both sides remove it when the level is initialised.
class PropPlaceHolder : public engine::Component {
public:
    std::string shouldReplacePropId;
    int propSkinId = 1;
    REFLECT(PropPlaceHolder, shouldReplacePropId, propSkinId)
};

/// Its prop drops one of these power-ups when it breaks.
class PowerUpDropPlaceHolder : public PropPlaceHolder {
public:
    std::vector<std::string> powerUpIdsShouldDrop;
    REFLECT_DERIVED(PowerUpDropPlaceHolder, PropPlaceHolder, powerUpIdsShouldDrop)
};

/// The root of an authored map.
class MapObjectController : public engine::Component {
public:
    std::vector<engine::Ref<engine::SceneObject>> spawnPoints;
    REFLECT(MapObjectController, spawnPoints)
};

/// On clients a wave runs through its bushes now and then, along x. Only bushes on a whole x take part.
class ArenaPvpMapObject : public MapObjectController {
public:
    int waveBushDelay = 200; // milliseconds from one column to the next
    float waveBushTime = 5;  // seconds between two attempts to start a wave
    REFLECT_DERIVED(ArenaPvpMapObject, MapObjectController, waveBushDelay, waveBushTime)

    /// Does nothing while a wave is running.
    engine::Task<> DoWaveBushes();

    void OnStarted() override;
    void OnFrame() override;

private:
    std::vector<engine::Ref<GrassBushProp>> bushProps; // by x
    float currentWaveBushTime = 0;
    bool isWaving = false;
};

} // namespace arena
