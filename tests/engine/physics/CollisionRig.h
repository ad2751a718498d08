#pragma once
#include "engine/physics/CollisionWorld.h"

/// A collision world for tests that remembers each collider's setup and writes down its reports as letters:
/// E enter, S stay, X exit of triggers; B begin, C continue, D end of contacts; - for a silent step.
class CollisionRig {
public:
    engine::CollisionWorld world;
    std::vector<engine::CollisionEvent> events;
    std::function<void(const engine::CollisionEvent&)> react;

    engine::ColliderId Add(engine::ColliderSetup setup) {
        engine::ColliderId id = world.Add(setup);
        setups.resize(std::max<size_t>(setups.size(), id.slot + 1));
        setups[id.slot] = setup;
        return id;
    }

    template <class Edit>
    void Change(engine::ColliderId id, Edit edit) {
        engine::ColliderSetup& setup = setups[id.slot];
        setup.position = world.PositionOf(id);
        edit(setup);
        world.Change(id, setup);
    }

    void Place(engine::ColliderId id, glm::vec3 position) {
        Change(id, [&](engine::ColliderSetup& setup) { setup.position = position; });
    }
    void Teleport(engine::ColliderId id, glm::vec3 position) {
        Place(id, position);
        world.ForgetWay(id);
    }

    std::string Step() {
        std::string letters;
        world.Step([&](const engine::CollisionEvent& event) {
            letters += "XESDBC"[static_cast<int>(event.kind)];
            events.push_back(event);
            if (react) react(event);
        });
        return letters.empty() ? "-" : letters;
    }

private:
    std::vector<engine::ColliderSetup> setups;
};

inline glm::quat Yaw(float degrees) {
    return glm::angleAxis(glm::radians(degrees), glm::vec3(0, 1, 0));
}
