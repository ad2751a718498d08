#pragma once
#include "engine/core/Component.h"
#include "engine/data/OrderedMap.h"
#include "game/content/levels/ObjectPropType.h"

#include <string>
#include <vector>

namespace game {

class RowReport;

/// What a letter of a drawing puts into the level.
struct LevelLetter {
    game::ObjectPropType PropType{};
    int GroupID = 0;
    REFLECT(LevelLetter, PropType, GroupID)
};

/// Where some monsters appear: on all cells that are drawn with one of these digits.
struct LevelDrawnArea {
    int ID = 0; // rows of `SpawningAreaConfigs` name it
    int Wave = 1;
    std::string zones;
    REFLECT(LevelDrawnArea, ID, Wave, zones)
};

/// A level drawn in letters, one for each square metre. When the level is made, this gives the `LevelSceneData` beside
/// it its size, and adds all places for props and monsters.
///
///     "LevelDrawing": {"areas": [{"ID": 11, "Wave": 1, "zones": "1"}, {"ID": 21, "Wave": 2, "zones": "12"}],
///                      "map": ["..X..",
///                              "1...2",
///                              "..E.."]}
class LevelDrawing : public engine::Component {
public:
    static constexpr char emptyCell = '.';

    std::vector<std::string> map; // the first row lies farthest away
    bool isMirrored = false;      // left and right change places, also for the objects below the level
    std::vector<LevelDrawnArea> areas;
    engine::OrderedMap<std::string, LevelLetter> letters;
    REFLECT(LevelDrawing, map, isMirrored, areas, letters)

    /// What the level itself can't tell any more: unknown letters, rows of unequal length, no exit.
    void Check(RowReport& report) const;

    void OnCreated() override;

    /// The middle of the cell that a place of the world lies in, on the ground. Cells go on beyond the drawing.
    glm::vec3 CellCenter(const glm::vec3& place) const;

private:
    template <class Visit>
    void ForEachCell(Visit visit) const;
    void MirrorObjects(float width);
    void AddPoint(const LevelLetter& letter, const glm::vec3& place);
    void AddArea(const LevelDrawnArea& area);
};

} // namespace game
