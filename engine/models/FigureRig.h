#pragma once
#include "engine/animation/Pose.h"

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

namespace engine {

struct FigureLook;
struct Projection;
enum class BodyShape;

/// The build of a body, in shares of its height.
struct Build {
    float hips;
    float chest;
    float head;      // all three above the ground
    float headAhead; // how far in front of the body it is held
    float hipsRadius;
    float chestRadius;
    float headRadius; // the whole body where there is no chest
    float shoulders;  // half their width
    float arm;
    float leg;
    float limb; // half a limb's thickness

    static const Build& Of(BodyShape shape);
};

/// Where a figure stands and looks.
struct FigurePlace {
    glm::vec3 ground{0};
    float yaw = 0;
    float scale = 1;
    glm::vec3 standing{0, 1, 0}; // see Projection::Standing
};

/// Where the parts of a figure are at one moment, in the world.
struct FigureRig {
    FigureRig(const FigureLook& look, const Pose& pose, const FigurePlace& place);

    struct Side {
        glm::vec3 shoulder;
        glm::vec3 hand;
        glm::vec3 hip;
        glm::vec3 foot;
    };
    float height = 1; // metres
    glm::vec3 root;   // between the feet
    glm::vec3 hips;
    glm::vec3 chest;
    glm::vec3 head;
    Side left;
    Side right;
    glm::quat body; // of the whole figure
    glm::quat headTurn;
    glm::quat hold; // of what the hands hold: z points along it
};

} // namespace engine
