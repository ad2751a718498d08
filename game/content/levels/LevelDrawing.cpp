#include "game/content/levels/LevelDrawing.h"

#include "engine/core/SceneObject.h"
#include "engine/view/Renderer.h"
#include "game/content/ContentCheck.h"
#include "game/content/levels/LevelSceneData.h"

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
            const std::size_t x = isMirrored ? map[row].size() - 1 - column : column;
            visit(cell, glm::vec3(x, 0, map.size() - 1 - row) + glm::vec3(0.5f, 0, 0.5f));
        }
    }
}

void LevelDrawing::OnCreated() {
    auto* level = GetComponent<LevelSceneData>();
    if (!level || map.empty()) return;
    level->Width = static_cast<int>(map.front().size());
    level->Height = static_cast<int>(map.size());
    if (level->GroundPlace) {
        glm::vec3 middle = glm::vec3(level->Width, 0, level->Height) * 0.5f;
        level->GroundPlace->GetTransform().SetLocalPosition(middle);
    }
    if (isMirrored) MirrorObjects(static_cast<float>(level->Width));
    ForEachCell([this](char cell, const glm::vec3& place) {
        auto letter = letters.find(std::string(1, cell));
        if (letter != letters.end()) AddPoint(letter->second, place);
    });
    for (const LevelDrawnArea& area : areas) AddArea(area);
}

glm::vec3 LevelDrawing::CellCenter(const glm::vec3& place) const {
    const glm::vec3 corner = glm::floor(GetTransform().ToLocal(place));
    return GetTransform().ToWorld({corner.x + 0.5f, 0, corner.z + 0.5f});
}

void LevelDrawing::MirrorObjects(float width) {
    for (engine::SceneObject* object : GetObject().Children()) {
        engine::Transform& transform = object->GetTransform();
        const glm::vec3 place = transform.LocalPosition();
        const glm::quat turn = transform.LocalRotation();
        transform.SetLocalPosition({width - place.x, place.y, place.z});
        transform.SetLocalRotation(glm::quat(turn.w, turn.x, -turn.y, -turn.z));
    }
}

void LevelDrawing::AddPoint(const LevelLetter& letter, const glm::vec3& place) {
    std::string name(engine::EnumName(letter.PropType));
    engine::SceneObject& object = engine::SceneObject::Create(std::move(name), {.parent = &GetObject()});
    object.GetTransform().SetLocalPosition(place);
    auto& point = object.AddComponent<LevelEditorObjectPoint>();
    point.PropType = letter.PropType;
    point.GroupID = letter.GroupID;
}

void LevelDrawing::AddArea(const LevelDrawnArea& drawn) {
    std::string name = fmt::format("Area {}", drawn.ID);
    engine::SceneObject& object = engine::SceneObject::Create(std::move(name), {.parent = &GetObject()});
    auto& area = object.AddComponent<LevelEditorSpawningArea>();
    area.ID = drawn.ID;
    area.Wave = drawn.Wave;
    ForEachCell([&](char cell, const glm::vec3& place) {
        if (drawn.zones.find(cell) != std::string::npos) area.Points.push_back(place);
    });
}

void LevelDrawing::Check(RowReport& report) const {
    for (const std::string& row : map) {
        if (row.size() != map.front().size()) report.Mistake(fmt::format("the drawn row '{}' is no full row", row));
    }
    int exits = 0;
    ForEachCell([&](char cell, const glm::vec3&) {
        if (IsZone(cell)) return;
        auto letter = letters.find(std::string(1, cell));
        if (letter == letters.end()) return report.Mistake(fmt::format("nothing is known of the letter '{}'", cell));
        if (letter->second.PropType == ObjectPropType::Exit) exits++;
    });
    if (exits != 1) report.Mistake(fmt::format("{} exits are drawn", exits));
}

} // namespace game
