#include "engine/sound/SoundRenderer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr float turn = 2 * std::numbers::pi_v<float>;
constexpr float rate = SoundClip::sampleRate;
constexpr float loudest = 0.8f;          // of the full range, after everything was mixed
constexpr std::size_t blockLength = 256; // samples; a kick presses the pad down a little early at most

// How players differ from a machine.
constexpr float latestNote = 0.006f; // seconds behind the beat
constexpr float unevenness = 0.08f;  // of a note's volume

// The pad makes room for each kick.
constexpr float kickRoom = 0.45f; // of its volume
constexpr float kickTime = 0.11f; // seconds until most of it is back

/// The same hiss each time, so that a short sound never changes from start to start.
float NextHiss(std::uint32_t& state) {
    state = state * 1664525u + 1013904223u;
    return static_cast<float>(static_cast<std::int32_t>(state)) / 2147483648.0f;
}

/// Rounded off, so that nothing sounds shrill.
float WaveAt(SoundWave wave, float phase) {
    const float sine = std::sin(phase * turn);
    switch (wave) {
    case SoundWave::Triangle: return 4 * std::abs(phase - std::floor(phase + 0.5f)) - 1;
    case SoundWave::Square: return std::tanh(sine * 3) * 0.7f;
    case SoundWave::Saw: return (sine + std::sin(phase * 2 * turn) / 2 + std::sin(phase * 3 * turn) / 3) * 0.55f;
    default: return sine;
    }
}

/// One period of a wave, so that no sample needs a sine.
class WaveTable {
public:
    explicit WaveTable(SoundWave wave) {
        for (std::size_t i = 0; i < values.size(); ++i) values[i] = WaveAt(wave, static_cast<float>(i) / size);
    }
    /// `phase` is 0 to 1.
    float At(float phase) const {
        const float place = phase * size;
        const auto before = static_cast<std::size_t>(place);
        return values[before] + (values[before + 1] - values[before]) * (place - static_cast<float>(before));
    }
    static const WaveTable& Of(SoundWave wave) {
        static const std::array<WaveTable, 4> all{WaveTable(SoundWave::Sine), WaveTable(SoundWave::Triangle),
                                                  WaveTable(SoundWave::Square), WaveTable(SoundWave::Saw)};
        return all[static_cast<std::size_t>(wave) % all.size()];
    }

private:
    static constexpr float size = 1024;
    std::array<float, 1026> values{};
};

/// Loud moments are pressed together instead of cut off.
std::int16_t SampleOf(float value) {
    const float x = std::clamp(value, -3.0f, 3.0f);
    const float pressed = x * (27 + x * x) / (27 + 9 * x * x); // nearly the hyperbolic tangent, and much faster
    return static_cast<std::int16_t>(pressed * loudest * 32767);
}

std::size_t SamplesOf(float seconds) {
    return static_cast<std::size_t>(std::max(0.0f, seconds) * rate);
}

float BeatsToSeconds(const SoundClip& clip, float beats) {
    return beats * 60 / std::max(clip.tempo, 1.0f);
}

} // namespace

/// A layer from its start to its end. What changes steadily is multiplied from sample to sample.
struct SoundRenderer::Sounding {
    const WaveTable* wave; // none: noise
    std::size_t wait;      // samples until it begins
    std::size_t at = 0;
    std::size_t count;
    float pitch; // as a share of the sample rate
    float glide;
    float level;
    float fade;
    float attack;  // samples
    float vibrato; // share of the pitch
    Sides sides;
    bool yieldsToKick;
    float phase = 0;
    float smooth = 0;
    std::uint32_t hiss = 1;

    float Next() {
        float value;
        if (wave) {
            const float bend = vibrato == 0 ? 1 : 1 + vibrato * std::sin(static_cast<float>(at) / rate * 6 * turn);
            phase += pitch * bend;
            phase -= std::floor(phase);
            value = wave->At(phase);
        } else {
            smooth += (NextHiss(hiss) - smooth) * std::min(1.0f, pitch * turn);
            value = smooth * 1.6f;
        }
        const float rise = std::min(1.0f, static_cast<float>(at) / attack);
        const float end = std::min(1.0f, static_cast<float>(count - at) / (0.01f * rate)); // no click where it stops
        value *= rise * end * level;
        pitch *= glide;
        level *= fade;
        ++at;
        return value;
    }
};

SoundRenderer::SoundRenderer(const SoundClip& clip)
    : echo(clip.echo), score(ScoreOf(clip)), passStart(SamplesOf(BeatsToSeconds(clip, clip.loopsFrom))),
      passEnd(SamplesOf(ScoreLength(clip))), hall(SamplesOf(0.2f)) {
    for (const SoundLayer& layer : clip.layers) StartLayer({layer}, SamplesOf(layer.start));
}

SoundRenderer::~SoundRenderer() = default;

std::vector<std::int16_t> SoundRenderer::Next(std::size_t frames) {
    std::vector<std::int16_t> samples;
    samples.reserve(frames * 2);
    std::vector<Sides> mix;
    while (frames > 0) {
        std::size_t count = std::min(frames, blockLength);
        if (!score.empty()) {
            if (now >= passEnd) {
                now = passStart < passEnd ? passStart : 0;
                const auto isEarlier = [&](const ScoreNote& note) { return SamplesOf(note.start + 0.01f) < now; };
                nextNote = static_cast<std::size_t>(std::ranges::find_if_not(score, isEarlier) - score.begin());
            }
            count = std::min(count, passEnd - now);
            StartNotes(now + count);
        }
        mix.assign(count, {});
        AddSounding(mix);
        if (echo > 0) AddEcho(mix);
        for (const Sides& heard : mix) {
            samples.push_back(SampleOf(heard.left));
            samples.push_back(SampleOf(heard.right));
        }
        now += count;
        frames -= count;
    }
    return samples;
}

void SoundRenderer::StartNotes(std::size_t until) {
    for (; nextNote < score.size() && SamplesOf(score[nextNote].start) < until; ++nextNote) {
        ScoreNote note = score[nextNote];
        std::size_t wait = std::max(SamplesOf(note.start), now) - now;
        if (note.instrument == Instrument::Kick) {
            kickWeight = 1; // everybody else follows it
        } else {
            wait += SamplesOf((1 + Chance()) / 2 * latestNote);
            note.volume *= 1 + Chance() * unevenness;
        }
        for (const PlacedLayer& placed : Play(note)) StartLayer(placed, wait, note.instrument == Instrument::Pad);
    }
}

void SoundRenderer::StartLayer(const PlacedLayer& placed, std::size_t wait, bool yieldsToKick) {
    const SoundLayer& layer = placed.layer;
    const std::size_t count = SamplesOf(layer.length);
    if (count == 0) return;
    const float steps = static_cast<float>(count);
    const float glide = std::max(layer.pitch.y, 1.0f) / std::max(layer.pitch.x, 1.0f);
    sounding.push_back({.wave = layer.wave == SoundWave::Noise ? nullptr : &WaveTable::Of(layer.wave),
                        .wait = wait,
                        .count = count,
                        .pitch = layer.pitch.x / rate,
                        .glide = std::pow(glide, 1 / steps),
                        .level = layer.volume,
                        .fade = std::exp(-layer.fade / steps),
                        .attack = std::max(layer.attack, 0.001f) * rate,
                        .vibrato = layer.vibrato,
                        .sides = {std::min(1.0f, 1 - placed.side), std::min(1.0f, 1 + placed.side)},
                        .yieldsToKick = yieldsToKick,
                        .hiss = chance * 2654435761u});
}

void SoundRenderer::AddSounding(std::vector<Sides>& mix) {
    std::array<float, blockLength> room{};
    static const float passing = std::exp(-1 / (kickTime * rate));
    for (std::size_t i = 0; i < mix.size(); ++i) {
        kickWeight *= passing;
        kickPressure += (kickWeight - kickPressure) * 0.008f;
        room[i] = 1 - kickRoom * kickPressure;
    }
    for (Sounding& layer : sounding) {
        std::size_t i = std::min(layer.wait, mix.size());
        layer.wait -= i;
        for (; i < mix.size() && layer.at < layer.count; ++i) {
            const float value = layer.Next() * (layer.yieldsToKick ? room[i] : 1);
            mix[i].left += value * layer.sides.left;
            mix[i].right += value * layer.sides.right;
        }
    }
    std::erase_if(sounding, [](const Sounding& layer) { return layer.at == layer.count; });
}

/// Two soft repetitions, as in a small hall, whose walls swallow what is bright. The first comes from the other side.
void SoundRenderer::AddEcho(std::vector<Sides>& mix) {
    const std::size_t first = hall.size() - SamplesOf(0.083f);
    const std::size_t second = hall.size() - SamplesOf(0.191f);
    for (Sides& heard : mix) {
        const Sides early = hall[(hallEnd + first) % hall.size()];
        const Sides late = hall[(hallEnd + second) % hall.size()];
        atWall.left += (heard.left - atWall.left) * 0.3f;
        atWall.right += (heard.right - atWall.right) * 0.3f;
        hall[hallEnd] = atWall;
        hallEnd = (hallEnd + 1) % hall.size();
        heard.left += (early.right + late.left * 0.6f) * echo;
        heard.right += (early.left + late.right * 0.6f) * echo;
    }
}

/// -1 to 1.
float SoundRenderer::Chance() {
    return NextHiss(chance);
}

} // namespace engine
