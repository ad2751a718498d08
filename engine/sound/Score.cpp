#include "engine/sound/Score.h"

#include <algorithm>
#include <cmath>
#include <string_view>

namespace engine {
namespace {

constexpr float loudness = 1.5f; // of all parts, so that a piece fills the range without being pressed together

// Where the players sit: -1 is the left, 1 the right.
constexpr float pluckSide = -0.45f;
constexpr float bellSide = 0.5f;
constexpr float hatSide = 0.45f;
constexpr float padSides = 0.8f; // both

/// Hz of a note such as "C4" or "F#3"; 0 for what is none.
float PitchOf(std::string_view note) {
    constexpr int semitones[]{9, 11, 0, 2, 4, 5, 7}; // A to G above C
    if (note.size() < 2 || note[0] < 'A' || note[0] > 'G') return 0;
    int step = semitones[note[0] - 'A'] + (note[1] == '#' ? 1 : 0);
    int octave = note.back() - '0';
    return 440 * std::exp2(static_cast<float>(step - 9 + (octave - 4) * 12) / 12);
}

struct ScoreStep {
    std::string_view word;
    bool beginsBar = false;
};

/// A word for each step, and "|" between bars.
void AddPhrase(std::vector<ScoreStep>& steps, std::string_view phrase, bool isSilent) {
    bool beginsBar = true;
    for (std::size_t at = 0; at < phrase.size();) {
        std::size_t end = std::min(phrase.find(' ', at), phrase.size());
        std::string_view word = phrase.substr(at, end - at);
        if (word == "|") {
            beginsBar = true;
        } else if (!word.empty()) {
            steps.push_back({isSilent ? "." : word, beginsBar});
            beginsBar = false;
        }
        at = end + 1;
    }
}

/// The whole part, from its first phrase to its last.
std::vector<ScoreStep> StepsOf(const SoundTrack& track) {
    std::vector<ScoreStep> steps;
    if (track.notes.empty()) return steps;
    if (track.order.empty()) {
        for (const std::string& phrase : track.notes) AddPhrase(steps, phrase, false);
    }
    for (char letter : track.order) {
        auto phrase = static_cast<std::size_t>(letter - 'A');
        bool isRest = phrase >= track.notes.size();
        AddPhrase(steps, track.notes[isRest ? 0 : phrase], isRest);
    }
    return steps;
}

float StepLength(const SoundTrack& track, float tempo) {
    return track.step * 60 / std::max(tempo, 1.0f);
}

/// Bars begin with weight, and what falls between two beats is light.
float AccentOf(bool beginsBar, float beat) {
    const float behind = beat - std::floor(beat + 0.01f);
    if (beginsBar) return 1.1f;
    if (behind < 0.1f) return 0.95f;
    return std::abs(behind - 0.5f) < 0.1f ? 0.8f : 0.68f;
}

void AddPart(std::vector<ScoreNote>& score, const SoundTrack& track, float tempo, float length) {
    const std::vector<ScoreStep> steps = StepsOf(track);
    const float step = StepLength(track, tempo);
    const float own = static_cast<float>(steps.size()) * step;
    for (float begin = 0; own > 0 && begin < length - step / 2; begin += own) {
        std::size_t chord = score.size(); // where the notes begin that "-" holds
        for (std::size_t i = 0; i < steps.size(); ++i) {
            const auto [word, beginsBar] = steps[i];
            const float start = begin + static_cast<float>(i) * step;
            if (word == "." || start >= length) continue;
            if (word == "-") {
                for (std::size_t held = chord; held < score.size(); ++held) {
                    score[held].length = start + step - score[held].start;
                }
                continue;
            }
            chord = score.size();
            const float accent = AccentOf(beginsBar, static_cast<float>(i) * track.step);
            for (std::size_t at = 0; at <= word.size();) {
                const std::size_t end = std::min(word.find('+', at), word.size());
                score.push_back({.instrument = track.instrument,
                                 .pitch = PitchOf(word.substr(at, end - at)),
                                 .start = start,
                                 .length = step,
                                 .volume = track.volume * accent * loudness});
                at = end + 1;
            }
        }
    }
}

} // namespace

std::vector<ScoreNote> ScoreOf(const SoundClip& music) {
    std::vector<ScoreNote> score;
    const float length = ScoreLength(music);
    for (const SoundTrack& track : music.tracks) AddPart(score, track, music.tempo, length);
    std::ranges::stable_sort(score, {}, &ScoreNote::start);
    return score;
}

float ScoreLength(const SoundClip& music) {
    float length = 0;
    for (const SoundTrack& track : music.tracks) {
        length = std::max(length, static_cast<float>(StepsOf(track).size()) * StepLength(track, music.tempo));
    }
    return length;
}

std::vector<PlacedLayer> Play(const ScoreNote& note) {
    auto layer = [&](SoundWave wave, float times, float volume, float attack, float fade, float ring) {
        return SoundLayer{.wave = wave,
                          .pitch = glm::vec2(note.pitch * times),
                          .length = note.length + ring,
                          .attack = attack,
                          .fade = fade,
                          .volume = volume * note.volume};
    };
    auto noise = [&](float from, float to, float length, float volume) {
        return SoundLayer{.wave = SoundWave::Noise,
                          .pitch = {from, to},
                          .length = length,
                          .attack = 0.001f,
                          .fade = 6,
                          .volume = volume * note.volume};
    };
    auto drum = [&](float from, float to, float length, float volume) {
        return SoundLayer{.pitch = {from, to}, .length = length, .fade = 4, .volume = volume * note.volume};
    };
    const float shine = std::min(1.0f, 800 / std::max(note.pitch, 1.0f)); // what is high already would sting
    switch (note.instrument) {
    case Instrument::Pluck:
        return {{layer(SoundWave::Triangle, 1, 0.58f, 0.003f, 5, 0.4f), pluckSide},
                {layer(SoundWave::Saw, 2, 0.4f, 0.003f, 7, 0.2f), pluckSide},
                {layer(SoundWave::Sine, 7, 0.16f * shine, 0.002f, 18, 0), pluckSide}};
    case Instrument::Bell:
        return {{layer(SoundWave::Sine, 1, 0.55f, 0.002f, 5, 0.9f), bellSide},
                {layer(SoundWave::Sine, 2.76f, 0.36f * shine, 0.002f, 7, 0.5f), bellSide},
                {layer(SoundWave::Sine, 5.4f, 0.2f * shine, 0.001f, 12, 0.2f), bellSide}};
    case Instrument::Pad:
        return {{layer(SoundWave::Triangle, 1, 0.26f, 0.3f, 0.8f, 0.3f)},
                {layer(SoundWave::Saw, 0.997f, 0.24f, 0.25f, 0.8f, 0.3f), -padSides},
                {layer(SoundWave::Saw, 1.003f, 0.24f, 0.25f, 0.8f, 0.3f), padSides},
                {layer(SoundWave::Saw, 3.996f, 0.1f, 0.4f, 0.8f, 0.3f), -padSides},
                {layer(SoundWave::Saw, 4.004f, 0.1f, 0.4f, 0.8f, 0.3f), padSides}};
    case Instrument::Bass:
        return {{layer(SoundWave::Sine, 1, 0.34f, 0.008f, 2.5f, 0.05f)},
                {layer(SoundWave::Saw, 2, 0.24f, 0.006f, 3.5f, 0.05f)},
                {layer(SoundWave::Saw, 6, 0.08f, 0.003f, 8, 0)}};
    case Instrument::Lead: {
        SoundLayer lead = layer(SoundWave::Square, 1, 0.5f, 0.015f, 1.6f, 0.08f);
        lead.vibrato = 0.006f;
        return {{lead, 0.1f}, {layer(SoundWave::Saw, 2.003f, 0.26f, 0.01f, 2, 0.08f), -0.1f}};
    }
    case Instrument::Kick: return {{drum(130, 44, 0.2f, 0.66f)}, {noise(6000, 1500, 0.014f, 0.5f)}};
    case Instrument::Snare: return {{noise(12000, 4000, 0.17f, 0.6f)}, {drum(210, 150, 0.1f, 0.3f)}};
    case Instrument::Hat: return {{noise(15000, 12000, 0.06f, 0.9f), hatSide}};
    }
    return {};
}

} // namespace engine
