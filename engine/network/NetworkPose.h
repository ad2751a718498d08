#pragma once
#include "engine/network/NetworkComponent.h"

namespace engine {

/// Mirrors the world position and rotation of its object: to 1/256 unit within 128 units of the origin, and to a
/// quarter of a degree. Without it a mirror stays where its object stood at the end of the frame of its spawn.
class NetworkPose : public NetworkComponent {
public:
    int everyFrames = 1; // 1 for whatever is steered, 3 for what flies straight
    float leap = 3;      // units between two poses from which on the move is shown as a jump
    REFLECT(NetworkPose, everyFrames, leap)
};

} // namespace engine
