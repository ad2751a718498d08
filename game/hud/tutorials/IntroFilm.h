#pragma once
#include "engine/models/Poster.h"
#include "engine/ui/Text.h"

namespace game {

/// Plays the story of the intro: a moving poster with captions and sounds.
class IntroFilm final : public engine::Graphic {
public:
    struct Caption {
        float from = 0; // seconds
        float to = 0;
        std::string text;
        REFLECT(Caption, from, to, text)
    };
    struct Cue {
        float at = 0; // seconds
        int sfxID = 0;
        float pitch = 1;
        float volume = 0.7f;
        REFLECT(Cue, at, sfxID, pitch, volume)
    };

    engine::Ref<engine::Poster> film;
    float length = 0; // seconds
    engine::Ref<engine::Text> txtCaption;
    std::vector<Caption> captions;
    std::vector<Cue> cues;
    REFLECT_DERIVED(IntroFilm, Graphic, film, length, txtCaption, captions, cues)

    /// Shows it from its beginning.
    void Play();
    float PlaybackTime() const { return time; }

    void OnFrame() override;
    void Draw(engine::Canvas& canvas, const engine::Rect& area) override;
    bool Covers() const override { return true; }

private:
    void ShowCaption();

    float time = 0;
};

} // namespace game
