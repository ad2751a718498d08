/*
 * Packs poses into a few bytes and sorts out what handlers throw. WritePose and ReadPose have to
 * agree on order and scale, since nothing in the bytes describes them.
 */
#include "engine/network/Messages.h"

#include "engine/core/Faults.h"

namespace engine {
namespace {

// Steps of 1/256 unit in 16 bits reach about 128 units to either side of the origin.
constexpr float poseStepsPerUnit = 256;

} // namespace

void WritePose(WireWriter& writer, const TimedPose& pose) {
    for (int axis = 0; axis < 3; ++axis) {
        long steps = std::lround(pose.position[axis] * poseStepsPerUnit);
        // Beyond the range a position sticks to its edge instead of wrapping round: 200 units are
        // 51200 steps, sent as 32767 and read as about 127.996.
        writer.Raw(static_cast<std::int16_t>(std::clamp<long>(steps, -INT16_MAX, INT16_MAX)));
    }
    writer.Rotation(pose.rotation);
}

TimedPose ReadPose(WireReader& reader, double frame) {
    TimedPose pose{frame};
    for (int axis = 0; axis < 3; ++axis) {
        pose.position[axis] = static_cast<float>(reader.Raw<std::int16_t>()) / poseStepsPerUnit;
    }
    pose.rotation = reader.Rotation();
    return pose;
}

std::uint32_t NameHash(std::string_view name) {
    std::uint32_t hash = 2166136261;
    for (unsigned char letter : name) hash = (hash ^ letter) * 16777619;
    return hash;
}

std::optional<std::string> FailureOf(const std::function<void()>& work) {
    try {
        work();
    } catch (const BadMessage&) {
        throw; // the sender's fault
    } catch (const Gone& gone) {
        gone.LogOnce("A network handler");
    } catch (const std::exception& error) {
        // A cancelled task counts as no failure.
        if (!WasCancelled(error)) return error.what();
    }
    return std::nullopt;
}

void RunNetworkHook(const char* name, const std::function<void()>& hook) {
    if (auto failure = FailureOf(hook)) Faults::Report("{} failed: {}", name, *failure);
}

} // namespace engine
