#pragma once
#include <array>
#include <cstddef>

namespace engine {

/// What moves on a figure. Angles in degrees, lengths in shares of the figure's height.
enum class Joint {
    Side,    // of the whole body: right,
    Lift,    // up,
    Advance, // forward
    Lean,    // forwards
    Roll,    // to the right
    Spin,    // about the vertical
    Stretch, // taller and thinner; negative squashes
    Nod,     // of the head: forwards,
    Look,    // to the right
    LeftLeg, // forwards from hanging, as the arms
    RightLeg,
    LeftArm,
    RightArm,
    LeftOut, // arms: away from the body
    RightOut,
    Weapon, // in the right hand: up from pointing forwards
    Count
};

/// How a figure holds itself at one moment, as differences to standing still.
class Pose {
public:
    float& operator[](Joint joint) { return values[static_cast<std::size_t>(joint)]; }
    float operator[](Joint joint) const { return values[static_cast<std::size_t>(joint)]; }

    /// Comes closer to another pose: 0 stays, 1 is there.
    void Approach(const Pose& other, float share) {
        for (std::size_t i = 0; i < values.size(); ++i) values[i] += (other.values[i] - values[i]) * share;
    }
    /// The same for the arms and what they hold.
    void ApproachArms(const Pose& other, float share) {
        for (Joint joint : {Joint::LeftArm, Joint::RightArm, Joint::LeftOut, Joint::RightOut, Joint::Weapon}) {
            (*this)[joint] += (other[joint] - (*this)[joint]) * share;
        }
    }

private:
    std::array<float, static_cast<std::size_t>(Joint::Count)> values{};
};

} // namespace engine
