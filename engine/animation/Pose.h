#pragma once
#include "engine/data/Reflect.h"

#include <array>
#include <cstddef>

namespace engine {

/// What a movement can ask of a figure. Its build says which bones follow each of them, so that one movement serves
/// two legs, four or none. Angles in degrees, lengths in shares of the figure's height.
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
    Hips, // turn the steps to the right
    LeftArm,
    RightArm,
    LeftOut, // arms: away from the body
    RightOut,
    Weapon,    // in the right hand: up from pointing forwards
    WeaponOut, // and away from the body
    Twist,     // of the upper body, to the right
    Tumble,    // head over heels, about the middle of the body
    Stride,    // a full turn for every pair of steps: what rolls goes by it
    Fall,      // 1 lies on the ground
    Grow,      // -1 vanishes
    Jaw,       // opens; also a lid
    Tail,      // rises
    Squint,    // 1 shuts the eyes
    Extra,     // free for a bone of one model
    Count
};
REFLECT_NAMED_ENUM(Joint, Side, Lift, Advance, Lean, Roll, Spin, Stretch, Nod, Look, LeftLeg, RightLeg, Hips, LeftArm,
                   RightArm, LeftOut, RightOut, Weapon, WeaponOut, Twist, Tumble, Stride, Fall, Grow, Jaw, Tail, Squint,
                   Extra)

/// How a figure holds itself at one moment, as differences to standing still.
class Pose {
public:
    bool operator==(const Pose&) const = default;
    float& operator[](Joint joint) { return values[static_cast<std::size_t>(joint)]; }
    float operator[](Joint joint) const { return values[static_cast<std::size_t>(joint)]; }

    /// Comes closer to another pose: 0 stays, 1 is there.
    void Approach(const Pose& other, float share) {
        for (std::size_t i = 0; i < values.size(); ++i) values[i] += (other.values[i] - values[i]) * share;
    }
    void Add(const Pose& other, float factor) {
        for (std::size_t i = 0; i < values.size(); ++i) values[i] += other.values[i] * factor;
    }
    /// `Approach` for the arms and what they hold.
    void ApproachArms(const Pose& other, float share) {
        for (Joint joint :
             {Joint::LeftArm, Joint::RightArm, Joint::LeftOut, Joint::RightOut, Joint::Weapon, Joint::WeaponOut}) {
            (*this)[joint] += (other[joint] - (*this)[joint]) * share;
        }
    }

private:
    std::array<float, static_cast<std::size_t>(Joint::Count)> values{};
};

/// In files: {"Lean": 12, "RightArm": 80}; joints that are left out are 0.
template <>
struct FieldConverter<Pose> {
    static void Read(JsonReader& reader, Pose& pose);
    static void Write(JsonWriter& writer, const Pose& pose);
};

} // namespace engine
