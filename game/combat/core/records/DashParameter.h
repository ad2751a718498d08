#pragma once
#include "engine/core/Destroyable.h"

#include <functional>
#include <glm/vec3.hpp>
#include <memory>
#include <string>
#include <vector>

namespace game {

class InGameObject;

/// How far one dash has come.
struct DashMetaData {
    std::vector<engine::Ref<InGameObject>> ObjectsHit;
    int HitCount = 0;
    float DashedDistance = 0; // by speed and time, whatever stood in the way
    glm::vec3 Destination{0};
    float CalculatedDistance = 0; // as asked at the start
};

/// Asks for a forced movement: a spell's dash, a knock-back, the slide of a dying body.
struct DashParameter {
    using Hook = std::function<void(game::DashMetaData&)>;

    /// The length is `GetCalculatedDistance` at the start; otherwise `GetEstimateDistance`, asked anew at every step.
    bool UseCalculatedDistance = false;
    std::string Animation;
    /// The unit faces where it dashes and ignores ordinary turns meanwhile.
    bool FaceToDirection = false;
    /// The unit takes no damage meanwhile.
    bool DashVulnerable = false;
    bool DashColliding = false;
    int DashLayerIndex = 0; // the unit's layer meanwhile
    Hook OnStartDashing;
    Hook OnDashing; // after every step
    Hook OnStopDashing;
    std::shared_ptr<game::DashMetaData> DashMetaData; // none: a fresh one
    std::function<glm::vec3()> GetDirection;
    std::function<float()> GetSpeed; // units a second
    std::function<float()> GetEstimateDistance;
    std::function<float()> GetCalculatedDistance;
};

/// A movement controller's record of the running dash.
struct ForceMovementParameter {
    bool FaceToDirection = false;
    glm::vec3 StartDashPosition{0};
    bool Vulnerable = false;
    bool DashColliding = false;
    bool DashIgnoreSoftWall = false;
    std::function<glm::vec3()> GetDirection;
    std::function<float()> GetSpeed;
    std::function<float()> GetDistance;
};

/// A rotation that is held for a while against ordinary turns.
struct ForceRotationParameter {
    glm::vec3 Angles{0};              // Euler angles in degrees
    float Time = 0;                   // seconds
    bool CancelOnForceRotate = false; // a forced turn drops the hold
};

} // namespace game
