#include "game/presentation/overhead/HeadBars.h"

#include "engine/core/Time.h"
#include "engine/data/TextFormat.h"
#include "engine/view/WorldCanvas.h"
#include "game/core/MathHelper.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

constexpr Color barInk = Rgb(0x0C1024);
constexpr Color barWhite = Rgb(0xFFFFFF);
constexpr float barEdge = 2.5f;       // canvas units of track around a fill
constexpr float lossHoldTime = 0.25f; // seconds until lost health begins to drain
constexpr float lossDrainTime = 0.3f;
constexpr int mostSegments = 12;
constexpr std::string_view shieldSprite = "<sprite=5>";
const TextStyle barTextStyle{.face = Face::ExtraBold, .size = 27, .align = TextAlign::Center, .outline = 3};

/// Draws the dark track and gives the room within it.
Rect DrawTrack(Canvas& canvas, const Rect& area) {
    canvas.FillRounded(area, area.height / 2, barInk.Faded(0.92f));
    return HeadBar::RoomIn(area);
}

float FractionOf(float value, float max) {
    return max > 0 ? std::clamp(value / max, 0.0f, 1.0f) : 0;
}

} // namespace

Rect HeadBar::RoomIn(const Rect& track) {
    const float edge = std::min(barEdge, track.height / 4);
    return Rect::Around(track.Center(), track.width - 2 * edge, track.height - 2 * edge);
}

void HeadBar::DrawFill(Canvas& canvas, const Rect& room, float from, float to, const Color& color) {
    to = std::min(to, 1.0f);
    if (to <= from) return;
    // The last bit of health still shows as a dot.
    const Rect part{room.x + room.width * from, room.y, std::max(room.width * (to - from), room.height / 2),
                    room.height};
    canvas.FillRounded(part, std::min(part.width, part.height) / 2, Paint(Mix(color, barWhite, 0.35f), color));
}

std::optional<Rect> HeadBar::Area(const WorldCanvas& canvas) const {
    const float scale = GetTransform().Scale().y;
    // Figures lean away from a steep camera, and their bars with them.
    const float height = holder->GetTransform().LocalPosition().y * scale;
    const glm::vec3 lean = canvas.GetProjection().Standing() - glm::vec3(0, 1, 0);
    const Projection::Spot spot = canvas.At(GetTransform().Position() + lean * height);
    if (spot.scale <= 0 || size.y * scale < 1) return {};
    return Rect::Around(spot.at + glm::vec2(0, drop * scale), size.x * scale, size.y * scale);
}

void HeadUIBarFiller::SetPercent(float ratio, float max) {
    fill = std::clamp(ratio, 0.0f, 1.0f);
    virtualFill = 0;
    needsNoAmmo = max <= 0;
    segments = max <= mostSegments ? static_cast<int>(max) : 0;
    constexpr float rounding = 1e-3f; // A whole number of rounds may come back from its ratio as a little less.
    if (textFormat.empty()) return;
    SetText(FormatText(textFormat, static_cast<int>(ratio * max + rounding), static_cast<int>(max)));
}

void HeadUIBarFiller::SetPercent(float value, float virtualValue, float max, float maxVirtual) {
    const float newFill = FractionOf(value, max);
    if (newFill < fill) {
        fillBeforeLoss = TrailingFill();
        lossTime = Time::Now();
    }
    fill = newFill;
    virtualFill = FractionOf(virtualValue, max);
    if (textFormat.empty()) return;
    std::string shown(virtualValue > 0 ? shieldSprite : "");
    shown += MathHelper::ConvertNumberToText(static_cast<std::int64_t>(value));
    SetText(FormatText(textFormat, shown, MathHelper::ConvertNumberToText(static_cast<std::int64_t>(max))));
}

void HeadUIBarFiller::SetText(std::string newText) {
    if (newText == text) return;
    text = std::move(newText);
    layout.reset();
}

float HeadUIBarFiller::TrailingFill() const {
    const float drained = (static_cast<float>(Time::Now() - lossTime) - lossHoldTime) / lossDrainTime;
    return std::max(fill, std::lerp(fillBeforeLoss, fill, std::clamp(drained, 0.0f, 1.0f)));
}

void HeadUIBarFiller::Draw(WorldCanvas& canvas, ViewPass pass) {
    const std::optional<Rect> area = Area(canvas);
    if (!area || needsNoAmmo || (!showsFull && fill == 1 && virtualFill == 0)) return;
    Canvas& flat = canvas.Flat();
    const Rect room = DrawTrack(flat, *area);
    if (const float trailing = TrailingFill(); trailing > fill) DrawFill(flat, room, 0, trailing, Rgb(0xFFE9B0));
    DrawFill(flat, room, 0, fill, color);
    DrawFill(flat, room, virtualStart, virtualStart + virtualFill, virtualColor);
    for (int i = 1; i < segments; ++i) {
        const float x = room.x + room.width * static_cast<float>(i) / static_cast<float>(segments);
        flat.FillRect({x - barEdge / 2, room.y, barEdge, room.height}, barInk);
    }

    if (text.empty()) return;
    if (!layout) layout.emplace(text, barTextStyle);
    flat.Text({area->Center().x, area->y - layout->Size().y + barEdge}, *layout);
}

void BlockProcessBar::SetPercent(float fraction, bool isInstant) {
    barTween.Kill();
    fraction = std::clamp(fraction, 0.0f, 1.0f);
    if (isInstant || !useTween) {
        percent = fraction;
        return;
    }
    barTween = TweenValue(*this, percent, fraction, tweenSpeed, [this](float moved) { percent = moved; });
}

void BlockProcessBar::Draw(WorldCanvas& canvas, ViewPass pass) {
    const std::optional<Rect> area = Area(canvas);
    if (!area) return;
    Canvas& flat = canvas.Flat();
    flat.FillRounded(*area, area->height / 2, barInk);
    const Rect room = DrawTrack(flat, *area);
    DrawFill(flat, room, 0, percent, color);
    const glm::vec2 knob(room.x + room.width * percent, room.Center().y);
    flat.FillCircle(knob, area->height * 0.7f, barInk);
    flat.FillCircle(knob, area->height * 0.5f, barWhite);
}

} // namespace game
