#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Scenes.h"
#include "game/arena/session/core/GameController.h"
#include "game/arena/world/map/ArenaPvpMapController.h"
#include "game/arena/world/map/DeadZoneEntity.h"
#include "tests/game/arena/ArenaRig.h"

/// An `ArenaRig` on a map whose props stand and whose zone waits for `StartZone`.
///
///     ArenaMapRig rig({.rows = R"(["#.C", "..."])"});   // in the letters of the real map, around the origin
class ArenaMapRig : public ArenaRig {
public:
    struct Options {
        std::string rows; // none is the real map
        std::map<std::string, std::string> files;
        std::uint64_t seed = 1;
    };

    explicit ArenaMapRig(Options options) : ArenaRig(WithMap(std::move(options))) {
        Map().InitializeLevel();
        Frame();
        for (const auto& prop : Entities().GetEntities()) prop->SetActivated(true);
    }

    static arena::ArenaPvpMapController& Map() { return *engine::FindFirst<arena::ArenaPvpMapController>(); }
    static arena::DeadZoneEntity& Zone() { return *engine::FindFirst<arena::DeadZoneEntity>(); }

    void StartZone() {
        Controller().AddEntityToManager(Zone());
        Zone().SetActivated(true);
        Frame();
    }

private:
    static ArenaRig::Options WithMap(Options given) {
        given.files["bodies/TestMap.json"] =
            R"({"template": "ArenaPvpGameplay/Map")" +
            (given.rows.empty() ? "" : R"(, "change": {"Drawing": {"MapDrawing": {"rows": )" + given.rows + "}}}") +
            "}";
        return {.files = given.files,
                .furnish = [] { engine::Instantiate(*engine::Assets::Load<engine::SceneObject>("TestMap")); },
                .seed = given.seed};
    }
};
