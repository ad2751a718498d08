#include "engine/sound/SoundClip.h"

#include "engine/sound/SoundRenderer.h"

#include <algorithm>

namespace engine {

static constexpr float ringOut = 0.35f; // seconds that a short sound's echo goes on

float SoundClip::Length() const {
    float length = ScoreLength(*this);
    for (const SoundLayer& layer : layers) length = std::max(length, layer.start + layer.length + ringOut);
    return length;
}

std::vector<std::int16_t> SoundClip::Render() const {
    std::vector<std::int16_t> samples = SoundRenderer(*this).Next(static_cast<std::size_t>(Length() * sampleRate));
    for (std::size_t i = 0; i < samples.size() / 2; ++i) samples[i] = samples[i * 2];
    samples.resize(samples.size() / 2);
    return samples;
}

} // namespace engine
