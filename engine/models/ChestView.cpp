#include "engine/models/ChestView.h"

#include "engine/core/IdleClock.h"
#include "engine/core/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/models/FigurePicture.h"
#include "engine/ui/Glow.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float wideOpen = 100; // degrees of the lid

void DrawChestLight(Canvas& canvas, glm::vec2 inside, float reach, const Color& light) {
    float time = static_cast<float>(std::fmod(idleClock->UnscaledNow(), 1000.0));
    for (int i = 0; i < 9; ++i) {
        float middle = static_cast<float>(i - 4) * 24 + 6 * std::sin(time + static_cast<float>(i));
        DrawFadingRay(canvas, inside, reach, middle - 8, middle + 8, light.Faded(0.5f));
    }
    canvas.Glow(inside, 0.65f * reach, light.Faded(0.9f));
}

} // namespace

void ChestView::SetAnimation(Ref<ChestAnimation> newAnimation) {
    animation = std::move(newAnimation);
    part = -1;
    isOver = false;
}

bool ChestView::Play(std::string_view name, bool repeat) {
    if (!animation) return false;
    auto found = std::ranges::find(animation->animations, name, &AnimationState::name);
    if (found == animation->animations.end()) return false;
    part = static_cast<int>(found - animation->animations.begin());
    moment = 0;
    loops = repeat;
    isOver = false;
    return true;
}

void ChestView::OnFrame() {
    if (!IsPlaying() || !animation) return;
    float length = animation->animations[part].Length();
    if (loops) {
        moment = idleClock->Advance(moment, Time::UnscaledDelta(), length);
        return;
    }
    moment = std::min(moment + Time::UnscaledDelta(), length);
    if (moment < length) return;
    isOver = true;
    onFinished.Post();
}

void ChestView::Draw(Canvas& canvas, const Rect& area) {
    if (!animation || !animation->model) return;
    Pose pose;
    if (const AnimationState* playing = part >= 0 ? &animation->animations[part] : nullptr; playing && playing->clip) {
        pose = playing->clip->PoseAt(moment / playing->Length(), playing->strength);
    }
    Pose open;
    open[Joint::Jaw] = wideOpen;
    float opened = std::clamp(pose[Joint::Jaw] / wideOpen, 0.0f, 1.0f);
    if (opened > 0) DrawChestLight(canvas, area.Center(), 1.1f * area.height * opened, animation->light.Faded(alpha));
    DrawModel(canvas, *animation->model, area, {.pose = pose, .fittedPose = open, .tinge = {.alpha = alpha}});
}

} // namespace engine
