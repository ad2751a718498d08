#pragma once
#include "engine/network/Messages.h"

#include <deque>

namespace engine {

class NetworkPose;

/// The poses that a client has heard of one object, and the way between them.
class PoseTrack {
public:
    static constexpr double longestGuess = 6; // frames that a movement is carried on without news

    /// A pose that is older than the newest is ignored.
    void Add(const TimedPose& pose);
    /// The place of the spawn, which may be played after later poses have come.
    void BeginAt(const TimedPose& pose);
    /// Forgets what lies before this frame. The track must not be empty.
    TimedPose At(double frame, const NetworkPose& settings);
    double NewestFrame() const { return samples.back().frame; }

private:
    struct Sample : TimedPose {
        bool isResting = false; // at the same place as the one before
    };
    std::deque<Sample> samples;
};

} // namespace engine
