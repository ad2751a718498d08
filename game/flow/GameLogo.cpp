#include "game/flow/GameLogo.h"

#include "engine/core/Time.h"
#include "engine/draw/Canvas.h"

using namespace engine;

namespace game {
namespace {

struct Letter {
    std::string_view text;
    float x; // of its middle, from that of the name
    float size = 210;
};
constexpr Letter letters[]{
    {"N", -438, 240}, {"I", -326}, {"M", -200}, {"B", -25}, {"A", 122}, {"R", 272}, {"A", 441, 240},
};
constexpr float nameWidth = 1100;
constexpr float arc = 0.0002f; // how much lower a letter stands for the square of its distance from the middle
constexpr float lean = 0.02f;  // degrees by which it turns outwards for each unit

/// All letters wear each coat before the next one, so that none throws its shadow on another.
struct Coat {
    float lower;
    Color color;
    float outline;
};
constexpr Coat coats[]{
    {18, Rgb(0x0C1024, 150), 24}, {0, Rgb(0x2A1B5E), 24}, {10, Rgb(0xC9761A), 4},
    {0, Rgb(0xFFF0B0), 4},        {4, Rgb(0xFFC93C), 0},
};

constexpr float dropSeconds = 0.45f;
constexpr float dropHeight = 260;

/// From 0 to 1, with one small bounce.
float Fallen(float share) {
    if (share < 0.6f) return share * share / 0.36f;
    const float bounce = (share - 0.8f) / 0.2f;
    return 1 - 0.12f * (1 - bounce * bounce);
}

} // namespace

void GameLogo::OnEnabled() {
    begin = Time::UnscaledNow();
}

void GameLogo::Draw(Canvas& canvas, const Rect& area) {
    const auto saved = canvas.Save();
    canvas.Move(area.Center());
    canvas.Scale(area.width / nameWidth);
    const float passed = secondsPerLetter > 0 ? static_cast<float>(Time::UnscaledNow() - begin) : 1000;
    for (const Coat& coat : coats) {
        float due = 0;
        for (const Letter& letter : letters) {
            const float share = std::clamp((passed - due) / dropSeconds, 0.0f, 1.0f);
            due += secondsPerLetter;
            if (share == 0) continue;
            const auto upright = canvas.Save();
            canvas.Move({letter.x, arc * letter.x * letter.x - dropHeight * (1 - Fallen(share))});
            canvas.Turn(lean * letter.x);
            canvas.Fade(std::min(share * 3, 1.0f));
            canvas.Label({0, coat.lower}, letter.text,
                         {.face = Face::ExtraBold,
                          .size = letter.size,
                          .color = coat.color,
                          .align = TextAlign::Center,
                          .outline = coat.outline,
                          .edge = coat.color});
        }
    }
}

} // namespace game
