#pragma once
#include <optional>
#include <string>

namespace engine {
class Camera;
}
namespace game {
class LevelSceneData;
class MapController;
} // namespace game

namespace yard {

/// The map that a path such as "Levels/1101" names, if it names one.
std::optional<int> MapAt(const std::string& path);

/// Builds maps as a battle does, with its camera and lights, and stands a hero and the monsters of all waves on them.
class LevelStage {
public:
    LevelStage();
    void TakeDown();

    /// In the theme of the first floor that uses the map. The example maps of no floor end in their theme's number.
    void Build(int mapID);
    void OpenGate();
    /// Points the camera as if the hero stood at that share of the level's depth.
    engine::Camera& LookAt(float share);

private:
    void AddFighters(game::LevelSceneData& level, int spawningGroup);

    game::MapController& map;
};

} // namespace yard
