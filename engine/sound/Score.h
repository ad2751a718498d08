#pragma once
#include "engine/sound/SoundClip.h"

#include <vector>

namespace engine {

/// One note of a piece of music, or one beat of a drum.
struct ScoreNote {
    Instrument instrument = Instrument::Pluck;
    float pitch = 0;  // Hz
    float start = 0;  // seconds from the start of the piece
    float length = 0; // seconds
    float volume = 0;
};

/// A layer and the place from which it is heard: -1 is the left, 1 the right.
struct PlacedLayer {
    SoundLayer layer;
    float side = 0;
};

/// What all parts of a piece play, in the order in which it sounds.
std::vector<ScoreNote> ScoreOf(const SoundClip& music);

/// Seconds until the longest part ends.
float ScoreLength(const SoundClip& music);

/// The layers that make up one note.
std::vector<PlacedLayer> Play(const ScoreNote& note);

} // namespace engine
