#pragma once
#include "engine/sound/Score.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

/// Makes the samples of a clip, as many at a time as somebody wants. Short sounds fall silent after their end; music
/// goes on for ever, and no pass is quite like the one before. Any thread may use it, on a clip that nobody changes.
///
///     SoundRenderer tune(clip);
///     std::vector<std::int16_t> second = tune.Next(SoundClip::sampleRate);
class SoundRenderer {
public:
    explicit SoundRenderer(const SoundClip& clip);
    ~SoundRenderer();
    SoundRenderer(const SoundRenderer&) = delete;

    /// So many samples for the left ear and for the right, by turns.
    std::vector<std::int16_t> Next(std::size_t frames);

private:
    struct Sounding;
    struct Sides {
        float left = 0;
        float right = 0;
    };

    void StartNotes(std::size_t until);
    void StartLayer(const PlacedLayer& placed, std::size_t wait, bool yieldsToKick = false);
    void AddSounding(std::vector<Sides>& mix);
    void AddEcho(std::vector<Sides>& mix);
    float Chance();

    const float echo;
    const std::vector<ScoreNote> score;
    const std::size_t passStart; // samples; where music goes on after its end
    const std::size_t passEnd;
    std::size_t now = 0;      // samples into the clip
    std::size_t nextNote = 0; // of the score
    std::vector<Sounding> sounding;
    Sides atWall;
    std::vector<Sides> hall; // what came back from its walls last, as a ring
    std::size_t hallEnd = 0;
    float kickWeight = 0;   // 1 when a kick begins, then less and less
    float kickPressure = 0; // the same with a soft start
    std::uint32_t chance = 1;
};

} // namespace engine
