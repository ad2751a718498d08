#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/Reflect.h"
#include "engine/data/Vectors.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

enum class SoundWave { Sine, Triangle, Square, Saw, Noise };
enum class Instrument { Pluck, Bell, Pad, Bass, Lead, Kick, Snare, Hat };
REFLECT_NAMED_ENUM(SoundWave, Sine, Triangle, Square, Saw, Noise)
REFLECT_NAMED_ENUM(Instrument, Pluck, Bell, Pad, Bass, Lead, Kick, Snare, Hat)

/// One voice of a short sound. Where there are two numbers, the sound runs from the first to the second.
struct SoundLayer {
    SoundWave wave = SoundWave::Sine;
    glm::vec2 pitch{440, 440}; // Hz; of noise, how bright it is
    float start = 0;           // seconds
    float length = 0.2f;       // seconds
    float attack = 0.004f;     // seconds to full volume
    float fade = 5;            // how quickly it dies away; 0 holds its volume to the end
    float volume = 0.5f;       // 0 to 1
    float vibrato = 0;         // share of the pitch
    REFLECT(SoundLayer, wave, pitch, start, length, attack, fade, volume, vibrato)
};

/// One part of a piece of music, note by note: "C4 E4 G4 - . C5" with "-" to hold and "." to rest. Notes that sound
/// together are joined: "C3+G3". Drums take any letter for a beat. "|" begins a bar, whose first note is the loudest.
/// The phrases follow each other, or `order` names them by letter: "ABA.AC", where the part rests for as long as its
/// first phrase. Shorter parts repeat until the longest ends.
struct SoundTrack {
    Instrument instrument = Instrument::Pluck;
    std::vector<std::string> notes; // a phrase each
    std::string order;
    float step = 0.5f; // beats that a note lasts
    float volume = 0.4f;
    REFLECT(SoundTrack, instrument, notes, order, step, volume)
};

/// A sound or a piece of music, described instead of recorded.
class SoundClip : public DataAsset {
public:
    std::vector<SoundLayer> layers;
    std::vector<SoundTrack> tracks;
    float tempo = 100;   // beats per minute
    float loopsFrom = 0; // beats; where music goes on after its end, so that a fanfare is heard once
    float echo = 0.12f;
    REFLECT(SoundClip, layers, tracks, tempo, loopsFrom, echo)

    /// Seconds at normal pitch.
    float Length() const;

    /// One channel of 16-bit samples, for short sounds: music comes in two and bit by bit, from a `SoundRenderer`.
    std::vector<std::int16_t> Render() const;

    static constexpr int sampleRate = 32'000;
};

} // namespace engine
