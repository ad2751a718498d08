/*
 * Turns a map of letters and digits into child objects, and enters them in the LevelSceneData of
 * the same object. ForEachCell gives each drawn cell its place; OnCreated uses it to make a point
 * for each known letter, and AddArea to collect the cells of an area's digits. FindMistakes and
 * PropGroups read the same drawing without building anything, so they work without a
 * LevelSceneData.
 */
#include "game/content/LevelDrawing.h"

#include "engine/core/SceneObject.h"

namespace game {

namespace {

bool IsZone(char cell) {
    return cell >= '0' && cell <= '9';
}

} // namespace

/// Calls `visit(cell, place)` with the middle of each cell that isn't empty.
template <class Visit>
void LevelDrawing::ForEachCell(Visit visit) const {
    for (std::size_t row = 0; row < map.size(); row++) {
        for (std::size_t column = 0; column < map[row].size(); column++) {
            char cell = map[row][column];
            if (cell == emptyCell) continue;
            // Rows are counted from the far end, so z falls as the row rises. In a map of three
            // rows, column 2 of the first row lies at (2.5, 0, 2.5) and of the last at (2.5, 0,
            // 0.5).
            visit(cell, glm::vec3(static_cast<float>(column) + 0.5f, 0, static_cast<float>(map.size() - row) - 0.5f));
        }
    }
}

void LevelDrawing::OnCreated() {
    auto* level = GetComponent<LevelSceneData>();
    if (!level || map.empty()) return;
    // The first row sets the width for all; FindMistakes reports rows that differ from it.
    level->Width = static_cast<int>(map.front().size());
    level->Height = static_cast<int>(map.size());
    if (level->GroundPlace) {
        glm::vec3 middle(level->Width * 0.5f, 0, level->Height * 0.5f);
        level->GroundPlace->GetTransform().SetLocalPosition(middle);
    }
    ForEachCell([&](char cell, const glm::vec3& place) {
        auto letter = letters.find(std::string(1, cell));
        // Digits and unknown letters have no entry here and make no point.
        if (letter != letters.end()) AddPoint(*level, letter->second, place);
    });
    for (const LevelDrawnArea& area : areas) AddArea(*level, area);
}

void LevelDrawing::AddPoint(LevelSceneData& level, const LevelLetter& letter, const glm::vec3& place) {
    engine::SceneObject& object = engine::SceneObject::Create("Point", {.parent = &GetObject()});
    object.GetTransform().SetLocalPosition(place);
    auto& point = object.AddComponent<LevelEditorObjectPoint>();
    point.PropType = letter.PropType;
    point.GroupID = letter.GroupID;
    level.ObjectProps.push_back(&point);
}

void LevelDrawing::AddArea(LevelSceneData& level, const LevelDrawnArea& drawn) {
    engine::SceneObject& object = engine::SceneObject::Create("Area", {.parent = &GetObject()});
    auto& area = object.AddComponent<LevelEditorSpawningArea>();
    area.ID = drawn.ID;
    area.Wave = drawn.wave;
    ForEachCell([&](char cell, const glm::vec3& place) {
        // Areas may share cells: with zones "1" and "12", a cell "1" gives a point to both.
        if (drawn.zones.find(cell) != std::string::npos) area.Points.push_back(place);
    });
    // Drawn waves count from 1, the list from 0. Wave 3 extends the list to three entries and goes
    // to index 2; numbers below 1 count as the first wave.
    auto wave = static_cast<std::size_t>(std::max(drawn.wave, 1));
    if (level.SpawnArea.size() < wave) level.SpawnArea.resize(wave);
    level.SpawnArea[wave - 1].SpawnAreas.push_back(&area);
}

std::vector<std::string> LevelDrawing::FindMistakes() const {
    std::vector<std::string> mistakes;
    for (const std::string& row : map) {
        if (row.size() != map.front().size()) mistakes.push_back(fmt::format("the row '{}' is no full row", row));
    }
    std::string zones;
    int entrances = 0;
    int exits = 0;
    ForEachCell([&](char cell, const glm::vec3&) {
        if (IsZone(cell)) return zones.push_back(cell);
        auto letter = letters.find(std::string(1, cell));
        if (letter == letters.end())
            return mistakes.push_back(fmt::format("nothing is known of the letter '{}'", cell));
        if (letter->second.PropType == ObjectPropType::Entrance) entrances++;
        if (letter->second.PropType == ObjectPropType::Exit) exits++;
    });
    if (entrances != 1) mistakes.push_back(fmt::format("it has {} entrances", entrances));
    if (exits != 1) mistakes.push_back(fmt::format("it has {} exits", exits));

    int waves = 0;
    for (const LevelDrawnArea& area : areas) {
        // Waves must rise without gaps in the order of the list: 1, 1, 2 passes, while 1, 3
        // reports the 3.
        if (area.wave < 1 || area.wave > waves + 1)
            mistakes.push_back(fmt::format("a wave before {} is missing", area.wave));
        // Taking over the higher number reports a gap once: after 1, 3 a 4 is accepted.
        waves = std::max(waves, area.wave);
        if (area.zones.find_first_of(zones) == std::string::npos) {
            mistakes.push_back(fmt::format("no cell belongs to area {}", area.ID));
        }
    }
    return mistakes;
}

std::set<int> LevelDrawing::PropGroups() const {
    std::set<int> groups;
    ForEachCell([&](char cell, const glm::vec3&) {
        auto letter = letters.find(std::string(1, cell));
        if (letter != letters.end()) groups.insert(letter->second.GroupID);
    });
    return groups;
}

} // namespace game
