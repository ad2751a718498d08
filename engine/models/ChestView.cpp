#include "engine/models/ChestView.h"

#include "engine/core/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/models/Shades.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

// Lengths in the chest's own units; its body is 400 wide and stands on y = 0.
constexpr float halfWidth = 200;
constexpr float bodyHeight = 190;
constexpr float lidHeight = 110;
constexpr float wholeHeight = 460; // open, with its lid above it
constexpr Color white = Rgb(0xFFFFFF);

float Ramp(float share, float from, float to) {
    float way = std::clamp((share - from) / (to - from), 0.0f, 1.0f);
    return way * way * (3 - 2 * way);
}

/// How a chest holds itself at one moment of a movement.
struct ChestPose {
    float opened = 0; // 0 to 1
    float tilt = 0;   // degrees
    float squash = 0;

    static ChestPose Of(ChestMotion motion, float share) {
        float wave = std::sin(share * 2 * std::numbers::pi_v<float>);
        switch (motion) {
        case ChestMotion::Wait: return {.squash = 0.015f * wave};
        case ChestMotion::Shake: return {.tilt = 5 * std::sin(share * 60) * (1 - share), .squash = 0.03f * wave};
        case ChestMotion::Open: {
            // It trembles, crouches and bursts open.
            float trembling = Ramp(share, 0, 0.4f) * (1 - Ramp(share, 0.45f, 0.55f));
            float crouch = Ramp(share, 0.4f, 0.52f) * (1 - Ramp(share, 0.52f, 0.6f));
            float burst = Ramp(share, 0.52f, 0.68f);
            return {.opened = burst, .tilt = 4 * std::sin(share * 120) * trembling, .squash = 0.18f * crouch};
        }
        }
        return {};
    }
};

void DrawLight(Canvas& canvas, const ChestAnimation& look, float opened, float alpha) {
    if (opened <= 0) return;
    glm::vec2 inside(0, -bodyHeight);
    float time = static_cast<float>(std::fmod(Time::UnscaledNow(), 1000.0));
    for (int i = 0; i < 9; ++i) {
        float middle = static_cast<float>(i - 4) * 24 + 6 * std::sin(time + static_cast<float>(i));
        canvas.FillSector(inside, 520 * opened, middle - 6, middle + 6,
                          Paint(look.light.Faded(0.22f * alpha)).Glowing());
    }
    canvas.Glow(inside, 330 * opened, look.light.Faded(0.9f * alpha));
}

void DrawBox(Canvas& canvas, const ChestAnimation& look, float alpha) {
    Rect body{-halfWidth, -bodyHeight, 2 * halfWidth, bodyHeight};
    canvas.FillRounded(body.Inset(-8), 26, modelInk.Faded(alpha));
    canvas.FillRounded(body, 20, Paint(look.color.Faded(alpha), Dark(look.color).Faded(alpha)));
    for (float y : {-126.0f, -62.0f})
        canvas.FillRect({-halfWidth, y, 2 * halfWidth, 5}, Dark(look.color, 0.5f).Faded(0.6f * alpha));
    for (float x : {-150.0f, 150.0f}) {
        canvas.FillRect({x - 22, -bodyHeight, 44, bodyHeight},
                        Paint(Light(look.accent).Faded(alpha), Dark(look.accent, 0.2f).Faded(alpha)));
        for (float y : {-150.0f, -30.0f}) canvas.FillCircle({x, y}, 8, Dark(look.accent).Faded(alpha));
    }
}

void DrawLid(Canvas& canvas, const ChestAnimation& look, float opened, float alpha) {
    // Seen from the front an opening lid rises and shows its inside.
    float rise = 120 * opened;
    float height = lidHeight * (1 - 0.35f * opened);
    Rect lid{-halfWidth - 10, -bodyHeight - height - rise, 2 * halfWidth + 20, height + 24};
    canvas.FillRounded(lid.Inset(-8), 62, modelInk.Faded(alpha));
    canvas.FillRounded(lid, 56, Paint(Light(look.color).Faded(alpha), look.color.Faded(alpha)));
    for (float x : {-150.0f, 150.0f}) {
        canvas.FillRect({x - 22, lid.y + 8, 44, lid.height - 8},
                        Paint(Light(look.accent, 0.5f).Faded(alpha), look.accent.Faded(alpha)));
    }
    canvas.FillRounded({-60, lid.y + 16, 90, 12}, 6, white.Faded(0.4f * alpha));
    if (opened > 0.1f) {
        canvas.FillRounded({lid.x + 14, lid.Bottom() - 6, lid.width - 28, 40 * opened}, 12,
                           Paint(modelInk.Faded(alpha), Dark(look.color).Faded(alpha)));
    }

    Rect lock{-34, lid.Bottom() - 26, 68, 76};
    canvas.FillRounded(lock.Inset(-6), 20, modelInk.Faded(alpha));
    canvas.FillRounded(lock, 16, Paint(Light(look.accent).Faded(alpha), look.accent.Faded(alpha)));
    canvas.FillCircle(lock.Center() - glm::vec2(0, 6), 10, modelInk.Faded(alpha));
    canvas.FillRect({-4, lock.Center().y, 8, 20}, modelInk.Faded(alpha));
}

} // namespace

void ChestView::SetAnimation(Ref<ChestAnimation> newAnimation) {
    animation = std::move(newAnimation);
    part = -1;
    isOver = false;
}

bool ChestView::Play(std::string_view name, bool repeat) {
    if (!animation) return false;
    auto found = std::ranges::find(animation->animations, name, &ChestAnimation::Part::name);
    if (found == animation->animations.end()) return false;
    part = static_cast<int>(found - animation->animations.begin());
    moment = 0;
    loops = repeat;
    isOver = false;
    return true;
}

void ChestView::OnFrame() {
    if (!IsPlaying() || !animation) return;
    float length = std::max(animation->animations[part].length, 0.01f);
    moment += Time::UnscaledDelta();
    if (moment < length) return;
    moment = loops ? std::fmod(moment, length) : length;
    if (loops) return;
    isOver = true;
    onFinished.Post();
}

void ChestView::Draw(Canvas& canvas, const Rect& area) {
    if (!animation) return;
    ChestPose pose;
    if (part >= 0) {
        const ChestAnimation::Part& playing = animation->animations[part];
        pose = ChestPose::Of(playing.motion, moment / std::max(playing.length, 0.01f));
    }
    auto saved = canvas.Save();
    canvas.Move({area.Center().x, area.Bottom() - area.height * 0.06f});
    canvas.Scale(std::min(area.height / wholeHeight, area.width / (2.4f * halfWidth)));
    canvas.FillEllipse({0, 4}, {halfWidth * 1.15f, 26}, modelInk.Faded(0.35f * alpha));
    canvas.Turn(pose.tilt);
    canvas.Scale({1 + pose.squash, 1 - pose.squash});
    DrawLight(canvas, *animation, pose.opened, alpha);
    DrawBox(canvas, *animation, alpha);
    DrawLid(canvas, *animation, pose.opened, alpha);
}

} // namespace engine
