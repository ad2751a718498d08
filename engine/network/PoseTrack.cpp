#include "engine/network/PoseTrack.h"

#include "engine/network/NetworkPose.h"

namespace engine {

void PoseTrack::Add(const TimedPose& pose) {
    constexpr std::size_t mostSamples = 600; // of a track that nobody plays
    if (!samples.empty() && pose.frame <= NewestFrame()) return;
    if (samples.size() == mostSamples) samples.pop_front();
    samples.push_back({pose, !samples.empty() && samples.back().position == pose.position});
}

void PoseTrack::BeginAt(const TimedPose& pose) {
    std::erase_if(samples, [&](const Sample& sample) { return sample.frame <= pose.frame; });
    samples.push_front({pose});
}

TimedPose PoseTrack::At(double frame, const NetworkPose& settings) {
    while (samples.size() > 2 && samples[1].frame <= frame) samples.pop_front();
    if (samples.size() == 1 || frame <= samples[0].frame) return samples[0];
    Sample from = samples[0];
    const Sample& to = samples[1];
    if (glm::distance(from.position, to.position) > settings.leap) return frame < to.frame ? from : to;
    // What has been resting set off just now, and how fast it goes is not known yet.
    if (from.isResting) from.frame = to.frame - std::max(settings.everyFrames, 1);
    double until = std::clamp(frame, from.frame, to.frame + (from.isResting ? 0 : longestGuess));
    auto fraction = static_cast<float>((until - from.frame) / (to.frame - from.frame));
    return {frame, from.position + (to.position - from.position) * fraction,
            glm::slerp(from.rotation, to.rotation, std::min(fraction, 1.0f))};
}

} // namespace engine
