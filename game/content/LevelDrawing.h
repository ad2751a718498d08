#pragma once
#include "engine/core/Component.h"
#include "engine/data/OrderedMap.h"
#include "engine/data/Reflect.h"
#include "game/content/LevelSceneData.h"

#include <set>
#include <string>
#include <vector>

namespace game {

/// What a letter of a drawing puts into the level.
struct LevelLetter {
    ObjectPropType PropType{};
    int GroupID = 0;
    REFLECT(LevelLetter, PropType, GroupID)
};

/// Where some monsters appear: on all cells that are drawn with one of the digits.
struct LevelDrawnArea {
    int ID = 0; // as spawning rows name it
    int wave = 1;
    std::string zones;
    REFLECT(LevelDrawnArea, ID, wave, zones)
};

/// A level drawn in letters, one for each square metre. When the level is made, this fills the `LevelSceneData` beside
/// it: size, ground, props and spawning areas.
///
///     "LevelDrawing": {"areas": [{"ID": 1, "wave": 1, "zones": "1"}, {"ID": 2, "wave": 2, "zones": "12"}],
///                      "map": ["..X..",
///                              "1...2",
///                              "..E.."]}
class LevelDrawing : public engine::Component {
public:
    static constexpr char emptyCell = '.';

    std::vector<std::string> map; // the first row lies farthest away
    std::vector<LevelDrawnArea> areas;
    engine::OrderedMap<std::string, LevelLetter> letters;
    REFLECT(LevelDrawing, map, areas, letters)

    /// In words, one line each: rows of unequal length, unknown letters, areas without a cell, no entrance…
    std::vector<std::string> FindMistakes() const;
    /// Of all letters that are drawn, each once.
    std::set<int> PropGroups() const;

    void OnCreated() override;

private:
    template <class Visit>
    void ForEachCell(Visit visit) const;
    void AddPoint(LevelSceneData& level, const LevelLetter& letter, const glm::vec3& place);
    void AddArea(LevelSceneData& level, const LevelDrawnArea& area);
};

} // namespace game
